/*
 * Lets the declarer pick a game by toggle, with giving up as a second, separate toggle, and in a
 * later popup asks whether to give up after all. The selected game is kept without the give-up;
 * Choice() joins the two when the result is needed. Changes of the toggles reach the mediator
 * through onSelectedAnounce and are stored as the proposal, from which the popup starts when it is
 * registered. The button destroys the popup and sends the final choice.
 */
#include "table/phases/AnouncePopup.h"

#include "core/popups/TimeShown.h"
#include "game/round/Anouncing.h"
#include "game/round/Bidding.h"
#include "game/rules/Scores.h"
#include "protocol/ServerCommandTypes.h"
#include "runtime/World.h"
#include "runtime/input/Toggle.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"

namespace pino {

namespace {

std::string NameOf(PinoGameType type) {
    using enum PinoGameType;
    switch (type) {
        case DIAMONDS: return "diamonds";
        case HEARTS: return "hearts";
        case SPADES: return "spades";
        case CLUBS: return "clubs";
        case DURCH: return "durch";
        // Also catches given-up types, so callers have to pass the plain game to get its own name.
        default: return "bettel";
    }
}

} // namespace

void AnouncePopupView::OnInstantiate() {
    TablePopupView::OnInstantiate();
    Connect("Button_Anounce", onClicked);
    onClicked.AddListener(this, &AnouncePopupView::OnAnounceClicked);
    giveUpToggle = &RequireChild(Object(), "Give_Up_Toggle").Require<Toggle>();
    giveUpToggle->onValueChanged.AddListener(this, &AnouncePopupView::OnGiveUpToggle);

    anounceToggles = Object().GetAllInChildren<AnounceToggleView>(false);
    for (AnounceToggleView* choice : anounceToggles) {
        choice->Object().Require<Toggle>().onClick.AddListener(this, &AnouncePopupView::LightButton);
        choice->Object().Require<Toggle>().onValueChanged.AddListener(this, [this, choice](bool isOn) {
            if (isOn) SetToggleActive(choice->gameType);
        });
    }
    // Needs at least one toggle, else at() throws. The description is filled with lostSpecialGame
    // still at 0; Init() brings the real number.
    SetToggleActive(anounceToggles.at(0)->gameType);
}

AnounceToggleView& AnouncePopupView::ToggleOf(const char* name) const {
    return RequireChild(Object(), name).Require<AnounceToggleView>();
}

void AnouncePopupView::Init(const rules::TableForm& form) {
    const bool hasDurch = form.rules.Has(PinoRule::DURCH), hasBettel = form.rules.Has(PinoRule::UNTENDURCH);
    ToggleOf("Toggle_Durch").Object().SetActive(hasDurch);
    ToggleOf("Toggle_Bettel").Object().SetActive(hasBettel);
    RequireChild(Object(), "Container_Special").SetActive(hasDurch || hasBettel);
    giveUpToggle->Object().SetActive(!form.HasLateGiveUp());
    // Has to come before SetToggleActive(), which puts this number into the description. The game
    // selected there is the same as before; the call is made for the new text.
    lostSpecialGame = rules::RoundScore({PinoGameType::DURCH}, {}, true, form);
    SetToggleActive(selectedGameType);
}

// For hearts as well as for given-up hearts the hearts toggle goes on, and the give-up toggle then
// tells the two apart. The game must belong to one of the toggles, since the search result is used
// directly. The game goes first because OnGiveUpToggle() looks at the selected one.
void AnouncePopupView::Choose(PinoGameType game) {
    const auto isIt = [=](const AnounceToggleView* choice) { return choice->gameType == game || rules::GivenUp(choice->gameType) == game; };
    (*std::ranges::find_if(anounceToggles, isIt))->Object().Require<Toggle>().SetOn(true);
    giveUpToggle->SetOn(rules::IsGiveUp(game));
}

// The first suit is a proposal. Only what the player has chosen himself invites him to go on.
void AnouncePopupView::LightButton() { RequireChild(Object(), "Button_Anounce").Require<KavrinButton>().ShowStyle("primary"); }

// Hides just the button outside ANOUNCING; the toggles are left as they are, so a choice can still
// be changed and proposed.
void AnouncePopupView::SetPhase(GamePhase phase) {
    RequireChild(Object(), "Button_Anounce").SetActive(phase == GamePhase::ANOUNCING);
}

// HEARTS, for example, leads to the terms "game/popups/anounce/game_types/hearts_header" and
// "..._description". The signal carries the game without the give-up; a listener that needs both
// asks Choice().
void AnouncePopupView::SetToggleActive(PinoGameType gameType) {
    selectedGameType = gameType;
    const std::string name = "game/popups/anounce/game_types/" + NameOf(gameType);
    SetLabelTerm(Object(), "Game_Type_Header", name + "_header");
    SetLabelTerm(Object(), "Game_Type_Description", name + "_description", {lostSpecialGame});
    onSelectedAnounce.Dispatch(gameType);
}

// Only a game with trump can be given up.
void AnouncePopupView::OnGiveUpToggle(bool isOn) {
    // Leaves a special game before its toggle is locked below, so that Choice() gives up a game
    // with trump. This relies on the first toggle standing for one.
    if (isOn && rules::IsSpecialGame(selectedGameType)) anounceToggles[0]->Object().Require<Toggle>().SetOn(true);
    for (const char* name : {"Toggle_Durch", "Toggle_Bettel"})
        ToggleOf(name).Object().Require<Toggle>().SetInteractable(!isOn);
    SetLabelTerm(RequireChild(Object(), "Button_Anounce"), "Text", isOn ? "game/popups/anounce/give_up_yes" : "game/popups/anounce/play");
    // The game may be the same as before, but Choice() has changed, and the mediator reads it
    // again on this signal.
    onSelectedAnounce.Dispatch(selectedGameType);
}

PinoGameType AnouncePopupView::Choice() const {
    return giveUpToggle->IsOn() ? rules::GivenUp(selectedGameType) : selectedGameType;
}

// A second click while the popup is already going is ignored, so the choice is sent once.
void AnouncePopupView::OnAnounceClicked() {
    if (Object().IsDying()) return;
    Object().Destroy();
    onAnounce.Dispatch(Choice());
}

// ---

void AnouncePopupMediator::OnRegister() {
    view->Choose(anouncing->proposed);
    view->Init(table->Form());
    // The price is the bid with its sign turned: a bid of 200 is shown as -200.
    SetLabelTerm(Object(), "Give_Up_Toggle", "game/popups/anounce/give_up_price", {-bidding->Value()});
}

void AnouncePopupMediator::UpdateListeners(bool toAdd) {
    TurnPopupMediator::UpdateListeners(toAdd);
    dispatcher->UpdateListener(toAdd, PinoEvent::PHASE_CHANGED, view, &AnouncePopupView::SetPhase);
    dispatcher->UpdateListener(toAdd, ServerCommandTypes::PINO_ANNOUNCEMENT, this, &AnouncePopupMediator::End);
    view->onSelectedAnounce.UpdateListener(toAdd, this, &AnouncePopupMediator::OnSelectedAnounce);
    view->onAnounce.UpdateListener(toAdd, this, &AnouncePopupMediator::OnAnounce);
}

// The event gets the plain game, the proposal the one with the give-up included. Choose() can take
// the latter apart again.
void AnouncePopupMediator::OnSelectedAnounce(PinoGameType type) {
    dispatcher->Dispatch(PinoEvent::ANOUNCE_SELECTED, type);
    anouncing->proposed = view->Choice();
}

void AnouncePopupMediator::OnAnounce(PinoGameType type) { dispatcher->Dispatch(PinoEvent::ANOUNCE_SEND, type); }

// --- Later

void GiveUpPopupView::OnInstantiate() {
    TablePopupView::OnInstantiate();
    Connect("Button_Give_Up", onGiveUp);
    Connect("Button_Play", onPlay);
    TimeShown::GiveTimeToRead(Object());
}

void GiveUpPopupMediator::OnRegister() {
    SetLabelTerm(Object(), "Text_Question", "game/popups/anounce/give_up_question", {bidding->Value()});
}

void GiveUpPopupMediator::UpdateListeners(bool toAdd) {
    TurnPopupMediator::UpdateListeners(toAdd);
    view->onGiveUp.UpdateListener(toAdd, this, &GiveUpPopupMediator::OnGiveUp);
    view->onPlay.UpdateListener(toAdd, this, &GiveUpPopupMediator::OnPlay);
}

// Both buttons end here. Whichever comes first destroys the popup, and a later click finds it
// dying and sends nothing.
void GiveUpPopupMediator::Answer(bool givesUp) {
    if (Object().IsDying()) return;
    Object().Destroy();
    dispatcher->Dispatch(PinoEvent::GIVE_UP_ANSWERED, givesUp);
}

} // namespace pino
