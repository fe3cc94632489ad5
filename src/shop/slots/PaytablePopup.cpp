/*
 * Writes into the blocks of the paytable what the slot machine's pictures pay at the current
 * stake. The mediator hands over the table and the bet once, when it is registered, and the view
 * spreads the lines over the text fields.
 */
#include "shop/slots/PaytablePopup.h"

#include "core/text/Icons.h"
#include "core/views/PopupContainer.h"
#include "runtime/World.h"
#include "ui/Labels.h"

namespace pino {

void PaytablePopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::LOBBY);
}

void PaytablePopupView::Init(const PaytableData& paytable, int bet) {
    using enum SlotMachineIcon;
    int number = 0;
    // The order is that of the blocks in the layout: CHERRY fills Paytable_Item_1, BAR
    // Paytable_Item_9.
    for (const SlotMachineIcon icon : {CHERRY, SEVEN, BONUS, WATERMELON, DIAMOND, LIME, BANANA, DOLLAR, BAR})
        SetTextfields(RequireChild(Object(), "Paytable_Item_" + std::to_string(++number)), paytable.GetDataByIcon(icon), bet);
}

void PaytablePopupView::SetTextfields(SceneObject& block, const std::vector<PaytableBlock>& lines, int bet) {
    static const std::vector<std::vector<const char*>> places{
        {}, {"Text_Count_Min"}, {"Text_Count_Min", "Text_Count_Max"}, {"Text_Count_Min", "Text_Count_Mid", "Text_Count_Max"}};
    // The number of lines picks the fields, two lines taking the outer ones. Four or more have no
    // places, and the block stays as it is.
    if (lines.size() >= places.size()) return;
    const auto& texts = GetWorld().System<Localisation>();
    const std::string gap(lines.size() == 1 && lines[0].payout ? 1 : 2, ' ');
    for (std::size_t i = 0; i < lines.size(); ++i) {
        const auto& [count, payout, icon] = lines[i];
        const std::string start = "x" + std::to_string(count) + gap;
        SceneObject* text = block.FindDeepChild(places[lines.size()][i]);
        if (!text) continue;
        text->SetActive(true);
        // A payout of 0 means the bonus only if it stands alone. Otherwise 50 at a bet of 200
        // gives 10000, multiplied in 64 bits so that high stakes do not overflow.
        if (payout || lines.size() > 1)
            SetLabelText(*text, start + texts.GetCulture().Number(std::int64_t(payout) * bet) + " " + Icon(TextIcon::CHIPSPILE));
        else
            SetLabelText(*text, start + texts.GetCulture().Upper(texts.Translate("lang/generic/bonus")));
    }
}

} // namespace pino
