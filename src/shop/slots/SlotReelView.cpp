/*
 * Fills a recycling list with one strip's pictures, then either jumps to the resting place or
 * glides there from the far end. Reload stores the sprites before the list reloads, because the
 * list asks for them through FillCell. OnInstantiate has to come first, as it fetches both sprites
 * and list.
 */
#include "shop/slots/SlotReelView.h"

#include "core/assets/Library.h"
#include "core/sound/SoundService.h"
#include "runtime/draw/Image.h"
#include "runtime/layout/Screen.h"
#include "ui/Labels.h"

namespace pino {

namespace {

constexpr int win = 1; // where the strip rests
constexpr ListAim inTheMiddle{0.5f, 0.5f, true};

// Cell 0 is the extra picture, so strip position 1 lies in cell 2.
int CellOf(int position) { return position + 1; }

} // namespace

void SlotReelView::OnInstantiate() {
    iconSprites = Library::GetSprites(DataAssetId::SLOTMACHINE_ICONS, GetWorld());
    list = &Object().Require<RecyclingList>();
    list->SetSource(*this);
}

double SlotReelView::SpinSeconds(int count, bool autoplay, double factor) {
    // With 22 pictures, no auto play and a factor of 0.5961 this gives 0.5961 * 0.08 * 22 * 1.31,
    // about 1.37 seconds.
    const double length = count >= 22 ? 1.31 : count >= 16 ? 1.2 : 1;
    return factor * (autoplay ? 0.07 : 0.08) * count * length;
}

void SlotReelView::Reload(const std::vector<SlotMachineIcon>& icons, bool init, bool autoplay) {
    data.clear();
    for (const SlotMachineIcon icon : icons) data.push_back(iconSprites.at(std::size_t(icon)));
    list->Reload();
    if (!Object().IsRunning()) return;
    const int count = static_cast<int>(data.size());
    if (init) return list->JumpTo(CellOf(win), inTheMiddle);
    // With 20 pictures the glide runs from cell 19 to cell 3, and OnStrip then goes back to cell
    // 2.
    list->JumpTo(CellOf(count - 2), inTheMiddle);
    const float beyond = GetWorld().System<Screen>().IsPortrait() ? 1.15f : 1.05f;
    list->GlideTo(CellOf(win + 1), SpinSeconds(count, autoplay, factor), {beyond, 0.5f, true}).Then(this, &SlotReelView::OnStrip);
}

void SlotReelView::OnStrip() {
    GetWorld().System<SoundService>().Play(Sounds::REELSTOPSOUND);
    list->GlideTo(CellOf(win), 0.1, inTheMiddle).With(Ease::IN_OUT_BOUNCE);
}

std::string SlotReelView::CellTemplate(int) { return std::string(InfoOf(TemplateId::SLOTMACHINE_CELLVIEW).path); }

void SlotReelView::FillCell(SceneObject& cell, int index) {
    // Cell 0 borrows the picture in the middle of the strip. An empty strip gives position 0,
    // which is not below its size, so the cell gets no sprite.
    const std::size_t position = std::size_t(index > 0 ? index - 1 : data.size() / 2);
    auto& image = RequireChild(cell, "Image_Slot").Require<Image>();
    image.SetSprite(position < data.size() ? data[position] : nullptr);
}

} // namespace pino
