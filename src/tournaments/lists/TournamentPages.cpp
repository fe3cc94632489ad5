#include "tournaments/lists/TournamentPages.h"

#include "core/assets/Library.h"
#include "core/text/Icons.h"
#include "core/views/PopupContainer.h"
#include "events/CompetitionEvent.h"
#include "events/PageEvents.h"
#include "events/ShopEvent.h"
#include "events/TournamentEvent.h"
#include "game/table/ShowRule.h"
#include "runtime/draw/Image.h"
#include "runtime/text/Text.h"
#include "ui/ImageView.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/lists/Waiting.h"
#include "ui/pickers/Pager.h"

namespace pino {

namespace {

enum class TournamentSection { ALL };

} // namespace

void ShowRuleIcons(SceneObject& container, const std::vector<int>& rules) {
    ShowRules(container, rules, "Application_Templates/Game_Rule_Icon");
}

void ShowTrophy(SceneObject& image, int imageId) {
    image.Require<Image>().SetSprite(Library::GetSprite(DataAssetId::TOURNAMENT_ICONS, imageId, image.GetWorld()));
}

// --- A row

void TournamentItemView::OnInstantiate() {
    button = &RequireChild(Object(), "Button_Enter").Require<KavrinButton>();
    button->onClick.AddListener(this, &TournamentItemView::UseButton);
    OnClick(*this, "Part_Rules", [this] { onRules.Dispatch(tournament); });
}

void TournamentItemView::SetData(DataItemPtr item) {
    Follow(std::dynamic_pointer_cast<const TournamentDetailData>(item));
    UpdateValues();
}

void TournamentItemView::Follow(TournamentDetailPtr newTournament) {
    if (tournament) tournament->onChanged.RemoveListener(this, &TournamentItemView::UpdateValues);
    tournament = std::move(newTournament);
    if (tournament) tournament->onChanged.AddListener(this, &TournamentItemView::UpdateValues);
}

void TournamentItemView::UpdateValues() {
    const auto& texts = GetWorld().System<Localisation>();
    const Culture& culture = texts.GetCulture();
    const TournamentDetailData& data = *tournament;
    SetLabelText(Object(), "Text_Tournament_Name", data.title.Write(texts));
    SetLabelText(Object(), "Text_Date", culture.Date(data.startsAt, DateFormat::DATE_TIME));
    SetLabelText(Object(), "Text_Input_Value", culture.Number(data.chips));
    SetLabelText(RequireChild(Object(), "Text_Up_To_Value"), Markup(culture.Number(data.Jackpot()) + " ") + Icon(TextIcon::CHIP));
    SetLabelText(Object(), "Text_Duration_Value", WriteTournamentSize(data.numMatches, data.numRounds, data.playersPerTable));
    RequireChild(Object(), "Text_Max_Players_Value").Require<Text>().SetText(
        texts.TranslateMarkup("lang/tournaments/tournaments_main/most_players", {data.maxPlayers}), culture.Number(data.maxPlayers));
    RequireChild(Object(), "Text_Up_To").SetActive(!data.HasFixedPot());
    RequireChild(Object(), "Text_Pot").SetActive(data.HasFixedPot());
    RequireChild(Object(), "Text_Standard_Rules").SetActive(data.rules.empty());
    ShowRuleIcons(RequireChild(Object(), "Container_Rules"), data.rules);
    SceneObject& picture = RequireChild(Object(), "Image_Tournament");
    ShowTrophy(picture, data.imageId);
    picture.Require<ImageView>().Init(data.imageUrl);
    ShowButton();
}

TournamentItemView::ButtonState TournamentItemView::StateOf(const TournamentDetailData& tournament, Clock::WallTime now) {
    using enum ButtonState;
    const double left = tournament.TimeToStart(now);
    if (tournament.isOver) return RESULTS;
    if (!tournament.iAmRegistered) return left <= 0 ? RUNNING : ENROLL;
    return left < tournament_times::CANCELLATION ? ENTER : CANCEL;
}

void TournamentItemView::ShowButton() {
    static constexpr const char* terms[]{
        "lang/tournaments/tournaments_main/entry_enroll", "lang/tournaments/tournaments_main/entry_enter",
        "lang/tournaments/tournaments_main/entry_cancel", "lang/tournaments/tournaments_main/results",
        "lang/tournaments/tournaments_main/entry_running"};
    state = StateOf(*tournament, GetWorld().GetClock().Now());
    button->SetTerm(terms[int(state)]);
    button->SetInteractable(state != ButtonState::RUNNING);
    button->ShowStyle(state == ButtonState::ENTER ? "primary" : "row"); // he looks for his own among many
}

// The list may stay open while a tournament begins.
Routine TournamentItemView::WatchTime() {
    for (;; co_await Seconds(1))
        if (tournament && StateOf(*tournament, GetWorld().GetClock().Now()) != state) ShowButton();
}

void TournamentItemView::UseButton() {
    Signal<TournamentDetailPtr>* const signals[]{&onEnroll, &onEnter, &onCancel, &onResults};
    if (state != ButtonState::RUNNING) signals[int(state)]->Dispatch(tournament);
}

void TournamentItemMediator::UpdateListeners(bool toAdd) {
    view->onRules.UpdateListener(toAdd, this, &TournamentItemMediator::OnRules);
    view->onEnroll.UpdateListener(toAdd, this, &TournamentItemMediator::OnEnroll);
    view->onEnter.UpdateListener(toAdd, this, &TournamentItemMediator::OnEnter);
    view->onCancel.UpdateListener(toAdd, this, &TournamentItemMediator::OnCancel);
    view->onResults.UpdateListener(toAdd, this, &TournamentItemMediator::OnResults);
}

void TournamentItemMediator::OnRules(const TournamentDetailPtr& tournament) {
    dispatcher->Dispatch(TournamentEvent::GAME_RULES, tournament->rules);
}
void TournamentItemMediator::OnEnroll(const TournamentDetailPtr& tournament) {
    dispatcher->Dispatch(TournamentEvent::ENROLL, tournament);
}
void TournamentItemMediator::OnEnter(const TournamentDetailPtr& tournament) {
    dispatcher->Dispatch(TournamentEvent::ENTER, tournament->id);
}
void TournamentItemMediator::OnCancel(const TournamentDetailPtr& tournament) {
    dispatcher->Dispatch(TournamentEvent::CANCEL, tournament);
}
void TournamentItemMediator::OnResults(const TournamentDetailPtr& tournament) {
    dispatcher->Dispatch(TournamentEvent::RESULTS, tournament);
}

// --- The lists

void TournamentListView::OnInstantiate() {
    useFoldouts = false;
    keepsPosition = true; // they are asked for again and again
    placeholderTemplate = TemplateId::TOURNAMENT_ITEM_PLACEHOLDER;
    Init({TournamentSection::ALL});
}

void TournamentListView::Show(const std::vector<std::shared_ptr<TournamentDetailData>>& tournaments) {
    SetFoldOut(TournamentSection::ALL,
               {.items = {tournaments.begin(), tournaments.end()}, .itemTemplate = TemplateId::TOURNAMENT_ITEM_MOBILE});
}

Routine TournamentUpcomingView::KeepAsking() {
    for (;; co_await RealSeconds(60)) onShown.Dispatch(); // at once when the machine has slept
}

// What was known the last time is there until the answer is.
void TournamentUpcomingMediator::OnRegister() {
    if (!model->upcoming.empty()) OnReceived();
    Request();
}

void TournamentUpcomingMediator::UpdateListeners(bool toAdd) {
    view->onShown.UpdateListener(toAdd, this, &TournamentUpcomingMediator::Request);
    dispatcher->UpdateListener(toAdd, TournamentEvent::RECEIVED_UPCOMING, this, &TournamentUpcomingMediator::OnReceived);
    dispatcher->UpdateListener(toAdd, TournamentEvent::DATA_UPDATE, this, &TournamentUpcomingMediator::Request); // a new login
}

void TournamentUpcomingMediator::Request() { AskForList(Object(), *dispatcher, Event(TournamentEvent::REQUEST_UPCOMING)); }

void TournamentFinishedMediator::OnRegister() {
    if (!model->finished.empty()) OnReceived();
    Request();
}

void TournamentFinishedMediator::UpdateListeners(bool toAdd) {
    view->onShown.UpdateListener(toAdd, this, &TournamentFinishedMediator::Request);
    dispatcher->UpdateListener(toAdd, TournamentEvent::RECEIVED_FINISHED, this, &TournamentFinishedMediator::OnReceived);
}

void TournamentFinishedMediator::Request() { AskForList(Object(), *dispatcher, Event(TournamentEvent::REQUEST_FINISHED)); }

// --- Both of them

void TournamentMainPopupView::OnInstantiate() {
    TabPopupView::OnInstantiate();
    SetStretchedPopupParent(Object(), PopupContainer::LOBBY_PAGE);
    Init({TemplateId::TOURNAMENT_UPCOMING, TemplateId::TOURNAMENT_FINISHED});
}

void TournamentMainPopupMediator::OnInstantiate() {
    hasBlocker = isExclusive = false;
    isFullScreen = true;
}

void TournamentMainPopupMediator::UpdateListeners(bool toAdd) {
    view->onClose.UpdateListener(toAdd, this, &TournamentMainPopupMediator::OnClose);
    view->onSetPage.UpdateListener(toAdd, this, &TournamentMainPopupMediator::OnSetPage);
    dispatcher->UpdateListener(toAdd, ShopEvent::JUMP_TO_CATEGORY, this, &TournamentMainPopupMediator::Close);
}

void TournamentMainPopupMediator::OnClose() { dispatcher->Dispatch(CompetitionEvent::MAIN); }

// One may have begun or ended while he read the other list.
void TournamentMainPopupMediator::OnSetPage(TabPageData page) {
    dispatcher->Dispatch(page.current == 1 ? TournamentEvent::REQUEST_FINISHED : TournamentEvent::REQUEST_UPCOMING);
}

void TournamentMainMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, TournamentPageEvent::UPCOMING, this, &TournamentMainMediator::ShowUpcoming);
    dispatcher->UpdateListener(toAdd, TournamentPageEvent::FINISHED, this, &TournamentMainMediator::ShowFinished);
}

void TournamentMainMediator::ShowUpcoming() { Object().Require<Pager>().SetPage(0); }
void TournamentMainMediator::ShowFinished() { Object().Require<Pager>().SetPage(1); }

} // namespace pino
