#include "table/phases/MeldingPopups.h"

#include "core/assets/Library.h"
#include "game/cards/CardNames.h"
#include "runtime/World.h"
#include "runtime/draw/Image.h"
#include "runtime/input/Toggle.h"
#include "runtime/layout/LayoutElement.h"
#include "runtime/text/Localisation.h"
#include "runtime/text/Text.h"

namespace pino {

namespace {

// Such as "Four aces", "Run ♥".
std::string NameOf(MeldingType type, const Localisation& texts) {
    const std::string value = MeldValueTerm(type);
    return value.empty() ? texts.Translate(MeldTerm(type)) : texts.Translate(MeldTerm(type), {texts.Translate(value)});
}

} // namespace

void SelectMeldingPopupView::OnInstantiate() {
    TablePopupView::OnInstantiate();
    best = &Connect("Button_Best", onBest);
    Connect("Button_OK", onOk);
}

void SelectMeldingPopupView::Show(const std::vector<Row>& rows, int points, bool isBest) {
    SceneObject& list = *Object().FindDeepChild("Content");
    for (SceneObject* old : list.Children()) old->Destroy();
    const auto& texts = GetWorld().System<Localisation>();
    for (const Row& row : rows) {
        SceneObject* made = Library::Instantiate(TemplateId::TOGGLE_MELDING, list);
        if (!made) return;
        made->FindDeepChild("Text")->Require<Text>().SetText(NameOf(row.type, texts));
        made->FindDeepChild("Text_Points")->Require<Text>().SetText(std::to_string(row.points));
        auto& toggle = made->Require<Toggle>();
        toggle.SetOnSilently(row.isChosen);
        toggle.onClick.AddListener(this, [this, type = row.type, &toggle] { onToggled.Dispatch(type, toggle.IsOn()); });
    }
    Object().FindDeepChild("Text_NoMelds")->SetActive(rows.empty());
    Label("Text_Sum").SetText(std::to_string(points));
    best->Object().SetActive(!isBest);
}

void SelectMeldingPopupMediator::UpdateListeners(bool toAdd) {
    TablePopupMediator::UpdateListeners(toAdd);
    dispatcher->UpdateListener(toAdd, PinoEvent::MELDINGS_CHANGED, this, &SelectMeldingPopupMediator::Refresh);
    view->onToggled.UpdateListener(toAdd, this, &SelectMeldingPopupMediator::OnToggled);
    view->onBest.UpdateListener(toAdd, this, &SelectMeldingPopupMediator::OnBest);
    view->onOk.UpdateListener(toAdd, this, &SelectMeldingPopupMediator::OnOk);
}

void SelectMeldingPopupMediator::Refresh() {
    std::vector<SelectMeldingPopupView::Row> rows;
    for (const MeldingType type : melding->Selected()) rows.push_back({type, melding->GetPoints(type), true});
    for (const MeldingMatch& match : melding->FindMatches()) rows.push_back({match.type, match.value, false});
    view->Show(rows, melding->CurrentPoints(), melding->IsBestSelection());
}

void SelectMeldingPopupMediator::OnToggled(MeldingType type, bool isChosen) {
    dispatcher->Dispatch(isChosen ? PinoEvent::MELDING_SELECTED : PinoEvent::MELDING_UNSELECTED, type);
}

void SelectMeldingPopupMediator::OnOk() {
    End();
    dispatcher->Dispatch(PinoEvent::MELDING_SEND);
}

void ShowMeldsPopupView::OnInstantiate() {
    TablePopupView::OnInstantiate();
    Connect("Button_OK", onSeen);
}

void ShowMeldsPopupView::Show(const CardAtlas& atlas) {
    Label("Text_Popup_Headline").SetText(melds.player->info->name);
    Label("Text_Sum").SetText(std::to_string(melds.points));
    Object().FindDeepChild("Text_NoMelds")->SetActive(melds.cards.empty());
    SceneObject& row = *Object().FindDeepChild("Cards");
    for (const CardPtr& card : melds.cards) {
        SceneObject& picture = row.AddChild("Card");
        picture.AddComponent<LayoutElement>().SetPreferred({29, 46});
        picture.AddComponent<Image>().SetSprite(atlas.GetSmallCard(card->Face()));
    }
}

void ShowMeldsPopupMediator::OnRegister() {
    view->Show(Object().GetWorld().System<CardAtlas>());
    StartRoutine(SeeByItself());
}

void ShowMeldsPopupMediator::UpdateListeners(bool toAdd) {
    TablePopupMediator::UpdateListeners(toAdd);
    view->onSeen.UpdateListener(toAdd, this, &ShowMeldsPopupMediator::OnSeen);
}

Routine ShowMeldsPopupMediator::SeeByItself() {
    co_await Seconds(10);
    OnSeen();
}

void ShowMeldsPopupMediator::OnSeen() {
    End();
    if (!view->melds.player->isMe) dispatcher->Dispatch(PinoEvent::MELDING_SEND_SEEN);
}

} // namespace pino
