#include "table/phases/MeldingPopups.h"

#include "core/assets/Library.h"
#include "protocol/ServerCommandTypes.h"
#include "runtime/World.h"
#include "runtime/draw/Canvas.h"
#include "runtime/input/Toggle.h"
#include "runtime/layout/LayoutElement.h"
#include "runtime/text/Text.h"
#include "table/cards/CardViews.h"
#include "ui/Appear.h"
#include "ui/Labels.h"
#include "ui/Timers.h"

namespace pino {

namespace {

constexpr double patience = 10; // seconds; then melds count as seen

} // namespace

void SelectMeldingPopupView::OnInstantiate() {
    TablePopupView::OnInstantiate();
    Connect("Button_Ok", onOk);
    mostPointsToggle = &RequireChild(Object(), "Most_Points_Toggle").Require<Toggle>();
    mostPointsToggle->onClick.AddListener(this, [this] {
        if (mostPointsToggle->IsOn()) onSelectBest.Dispatch();
    });
}

void SelectMeldingPopupView::Init(const std::vector<MeldingMatch>& matches) {
    SceneObject& list = RequireChild(Object(), "Meld_Content");
    for (const MeldingMatch& match : matches) {
        auto& choice = Library::Make<MeldingToggleView>(TemplateId::TOGGLE_MELDING, list);
        choice.Init(match.type, match.value);
        auto& toggle = choice.Object().Require<Toggle>();
        toggle.onClick.AddListener(this, [this, &toggle, type = match.type] {
            (toggle.IsOn() ? onSelectMelding : onUnselectMelding).Dispatch(type);
        });
        toggles.push_back(&choice);
    }
    RequireChild(Object(), "Text_Nomeldings").SetActive(matches.empty());
    RequireChild(Object(), "Meld_List").SetActive(!matches.empty());
    mostPointsToggle->Object().SetActive(!matches.empty());
    if (matches.empty()) SetLabelTerm(Object(), "Button_Ok", "game/popups/result/continue");
}

void SelectMeldingPopupView::SetSelectedMeldings(const std::vector<MeldingType>& chosen, int points, bool isBest) {
    for (const MeldingToggleView* choice : toggles)
        choice->Object().Require<Toggle>().SetOnSilently(std::ranges::find(chosen, choice->Type()) != chosen.end());
    SetLabelNumber(Object(), "Value_Text", points);
    mostPointsToggle->SetOnSilently(isBest);
    mostPointsToggle->SetInteractable(!isBest);
}

void SelectMeldingPopupMediator::UpdateListeners(bool toAdd) {
    using Self = SelectMeldingPopupMediator;
    TurnPopupMediator::UpdateListeners(toAdd);
    dispatcher->UpdateListener(toAdd, PinoEvent::MELDINGS_CHANGED, this, &Self::Refresh);
    dispatcher->UpdateListener(toAdd, PinoEvent::PHASE_CHANGED, this, &Self::OnPhaseChanged);
    dispatcher->UpdateListener(toAdd, ServerCommandTypes::PINO_MELD, this, &Self::End);
    view->onSelectBest.UpdateListener(toAdd, this, &Self::OnSelectBest);
    view->onSelectMelding.UpdateListener(toAdd, this, &Self::OnSelectMelding);
    view->onUnselectMelding.UpdateListener(toAdd, this, &Self::OnUnselectMelding);
    view->onOk.UpdateListener(toAdd, this, &Self::OnOk);
}

// A meld whose cards went to another one does not count, and is not shown as chosen.
void SelectMeldingPopupMediator::Refresh() {
    view->SetSelectedMeldings(melding->Counted(), melding->CurrentPoints(), melding->IsBestSelection());
}

void SelectMeldingPopupMediator::OnPhaseChanged() {
    if (table->Phase() != GamePhase::MELDING) End();
}

void SelectMeldingPopupMediator::OnOk() {
    End();
    dispatcher->Dispatch(PinoEvent::MELDING_SEND);
}

// --- Melds of anybody

void ShowMeldPopupView::OnInstantiate() {
    TablePopupView::OnInstantiate();
    Connect("Button_Ok", onClicked);
    onClicked.AddListener(this, &ShowMeldPopupView::OnOkClicked);
    timer = &RequireChild(Object(), "Timer").Require<TimerView>();
    timer->totalTime = patience;
    timer->onTimeOver.AddListener(this, &ShowMeldPopupView::OnOkClicked);
}

void ShowMeldPopupView::SetPaused(bool isPaused) {
    coming.Cancel();
    TablePopupView::SetPaused(isPaused);
    isPaused ? timer->StopTimer() : timer->StartTimer();
}

// Also for the next one's melds: "OK" comes where the cross of the last ones was.
void ShowMeldPopupView::Init(const ShownMelds& melds, int totalPlayers) {
    TimeShown::Of(Object()).Restart();
    if (coming.IsRunning()) Come(); // these are worth a look
    ShowPlayer(*melds.player);
    for (const char* former : {"Meld_Content", "Card_Content"})
        for (SceneObject* child : RequireChild(Object(), former).Children()) child->Destroy();
    SceneObject& list = RequireChild(Object(), "Meld_Content");
    for (const MeldingType type : melds.melds) Library::Make<MeldingView>(TemplateId::MELDING_VIEW, list).Init(type);
    list.SetActive(!melds.melds.empty());
    SceneObject& cards = RequireChild(Object(), "Card_Content");
    // Up to fourteen lie in one row on phones: two would take the room of the buttons.
    const float width = std::clamp(243 / float(std::max<std::size_t>(melds.cards.size(), 1)) - 3, 14.0f, 25.0f);
    for (const CardPtr& card : melds.cards) {
        auto& picture = Library::Make<CardViewSmall>(TemplateId::CARD_SMALL, cards);
        picture.Init(card);
        picture.Object().AddComponent<LayoutElement>().SetPreferred({width, width * 1.6f});
    }
    if (melds.melds.empty()) Library::Instantiate(TemplateId::NO_MELDS, cards);
    SetLabelNumber(Object(), "Value_Text", melds.points);
    SetMeldSeen(1, totalPlayers);
    hasAnswered = false;
    if (Object().Require<Group>().IsInteractable()) timer->StartTimer(); // else after the pause
    RequireChild(Object(), "Button_Ok").SetActive(true);
    RequireChild(Object(), "Button_Please_Wait").SetActive(false);
    if (melds.player->isMe) Wait(); // who melds need not confirm
    isKnown = melds.player->isMe && melds.melds.empty();
}

// Where there is nothing to see, the game often goes on at once: it would flash up. Until then the table is free, as in a pause.
void ShowMeldPopupView::AppearLater() {
    AppearAtOnce(Object());
    Object().Require<Group>().SetAlpha(0);
    TablePopupView::SetPaused(true);
    coming = Tweens(Object()).Fade(0, 1);
    coming.Then(this, &ShowMeldPopupView::Come);
}

void ShowMeldPopupView::Come() {
    coming.Cancel();
    TablePopupView::SetPaused(false);
}

void ShowMeldPopupView::SetMeldSeen(int seen, int players) {
    const int count = seen == 0 ? players : seen;
    SetLabelTerm(Object(), "Seen_Text", "game/popups/melding/seen", {count, players});
    const bool isSeenByAll = count == players;
    closeButton->Object().SetActive(isSeenByAll);
    RequireChild(Object(), "Clock").SetActive(!isSeenByAll);
    if (isSeenByAll) RequireChild(Object(), "Button_Please_Wait").SetActive(false);
}

void ShowMeldPopupView::OnOkClicked() {
    if (hasAnswered) return;
    Wait();
    onOk.Dispatch();
}

// The clock runs on: the others have as long.
void ShowMeldPopupView::Wait() {
    hasAnswered = true;
    RequireChild(Object(), "Button_Ok").SetActive(false);
    SceneObject& words = RequireChild(Object(), "Button_Please_Wait");
    if (words.IsActive()) return;
    words.SetActive(true);
    Tweens(words).Cancel();
    words.Require<Text>().SetAlpha(0); // often he is the last, or the others need but a moment
    Tweens(words).Fade(1, 0.3).After(1.5);
}

// Whoever comes back to the table hears with them who has seen them.
void ShowMeldPopupMediator::OnRegister() {
    if (view->isKnown && !table->paused) view->AppearLater();
    if (!melding->SeenMeld().empty()) OnMeldSeen();
}

void ShowMeldPopupMediator::UpdateListeners(bool toAdd) {
    TurnPopupMediator::UpdateListeners(toAdd);
    dispatcher->UpdateListener(toAdd, ServerCommandTypes::PINO_MELD_SEEN, this, &ShowMeldPopupMediator::OnMeldSeen);
    dispatcher->UpdateListener(toAdd, PinoEvent::MELDING_NEXT, this, &ShowMeldPopupMediator::OnNext);
    dispatcher->UpdateListener(toAdd, ShowEvent::MELDS, this, &ShowMeldPopupMediator::OnMelds);
    dispatcher->UpdateListener(toAdd, PinoEvent::PHASE_CHANGED, this, &ShowMeldPopupMediator::End);
    dispatcher->UpdateListener(toAdd, ShowEvent::GIVE_UP, this, &ShowMeldPopupMediator::End);
    view->onOk.UpdateListener(toAdd, this, &ShowMeldPopupMediator::OnOk);
}

void ShowMeldPopupMediator::OnMeldSeen() {
    const std::vector<int>& seen = melding->SeenMeld();
    const bool isCounted = seen.empty() || std::ranges::find(seen, table->localPlayers[0]->seat) != seen.end();
    if (isCounted) view->Wait(); // another answer would count for the next melds
    view->SetMeldSeen(static_cast<int>(seen.size()), table->playerNum);
    if (seen.empty()) SetBlocker(false); // the next one may think for long
}

// The next player's, in the same dialog.
void ShowMeldPopupMediator::OnMelds() {
    if (hasBlocker || !Object().IsRunning()) return;
    SetBlocker(true);
    if (!table->paused) dispatcher->Dispatch<IPopup*>(PopupEvent::SHOW, this);
}

// The user melds next, in a dialog of his own.
void ShowMeldPopupMediator::OnNext() {
    if (melding->ActivePlayer() && melding->ActivePlayer()->isMe) End();
}

} // namespace pino
