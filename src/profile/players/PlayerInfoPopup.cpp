/*
 * Shows what is known of a player, with buttons to chat, befriend, ignore, report or invite him.
 * The command collects how the user stands to the player and hands it to the view, which decides
 * from it what is visible. Presses leave the view as signals, and the mediator turns them into
 * events. News of friends, clans and premium comes back through the mediator. The friend and
 * ignore toggles change at once, before the answer, so the mediator remembers the last press and
 * sets them back if it is refused.
 */
#include "profile/players/PlayerInfoPopup.h"

#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/TimeShown.h"
#include "core/screens/ScreenModel.h"
#include "core/text/Numbers.h"
#include "core/text/PlayerNames.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/ChatEvent.h"
#include "events/ClanEvent.h"
#include "events/PlayerEvent.h"
#include "events/ProfileEvent.h"
#include "events/StatisticEvent.h"
#include "events/TableEvents.h"
#include "events/UserEvent.h"
#include "profile/players/PlayerView.h"
#include "runtime/input/Toggle.h"
#include "runtime/templates/Theme.h"
#include "ui/AvatarView.h"
#include "ui/Labels.h"

namespace pino {

static bool IsIn(const std::vector<std::string>& uids, const std::string& uid) { return std::ranges::find(uids, uid) != uids.end(); }

void PlayerInfoPopupCommand::Execute() {
    auto player = Data<std::shared_ptr<PlayerInfo>>();
    // A free seat has nobody to show.
    if (player->IsFree()) return;
    if (user->IsMe(*player)) player = user->Info(); // lists know less of him
    auto& popup = Library::Make<PlayerInfoPopupView>(TemplateId::POPUP_PLAYER_INFO, *world);
    // Taken once, when the popup opens. Later changes come through SetMyClan and ShowRelationship.
    popup.Init(player, {.isMe = user->IsMe(*player),
                        .isFriend = IsIn(user->friends, player->uid),
                        .isIgnored = IsIn(user->ignored, player->uid),
                        .isAlone = screens->Screen() == AppScreen::TUTORIAL,
                        .myClan = user->MyClan()});
}

void StarRatingPopupCommand::Execute() {
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, *world);
    popup.SetMode(MessagePopupMode::OKAY);
    popup.SetIcon(IconType::GEM);
    popup.SetHeadlineTerm("lang/lobby/profile_popup/stars_header");
    // Rounds to two decimals: 12.3456 becomes 1235 and then 12.35. The format adds no zeros, so
    // 12.5 stays as it is.
    const double exact = std::nearbyint(static_cast<float>(user->skill) * 100) / 100.0;
    popup.SetMessageTerm("lang/lobby/profile_popup/stars_description",
                         {fmt::format("{}", exact), // 12.5 in every language
                          LeastExperienceOf(2), LeastExperienceOf(3), LeastExperienceOf(4), LeastExperienceOf(5)});
}

// --- The popup

SceneObject& PlayerInfoPopupView::Connect(std::string_view button, const std::function<void()>& onClick) {
    SceneObject& found = RequireChild(Object(), button);
    found.Require<Button>().onClick.AddListener(this, onClick);
    return found;
}

void PlayerInfoPopupView::Init(const std::shared_ptr<PlayerInfo>& player, const Acquaintance& acquaintance) {
    SetPopupParent(Object(), PopupContainer::APP);
    // Comes before the buttons are connected and shown, as both use these two.
    playerInfo = player, known = acquaintance;
    Connect("Button_Stars", [this] { onStarsClicked.Dispatch(); }).SetActive(known.isMe);
    Connect("Button_Chat", [this] {
        onChatButtonClicked.Dispatch(playerInfo);
        // Destroyed after the signal, which still needs playerInfo. Chat and clan lead elsewhere
        // and close the popup; statistics, report and invitation leave it open.
        Object().Destroy();
    });
    Connect("Button_Statistics", [this] { onStatisticsButtonClicked.Dispatch(playerInfo); });
    Connect("Button_Report", [this] { onReportPlayer.Dispatch(playerInfo->uid); });
    Connect("Button_Clan", [this] {
        onClanButton.Dispatch(playerInfo->clan);
        Object().Destroy();
    });
    // The invited member is made now, but the clan is read at the press, so a change through
    // SetMyClan counts.
    Connect("Button_Invite", [this, invited = ClanMember::Make(playerInfo, ClanRole::MEMBER)] {
        onInvite.Dispatch({invited, ClanMemberAction::INVITE_MEMBER, known.myClan});
    });
    // An on toggle offers the action, an off one its undoing. For a stranger "Button_Add_Friend"
    // is on; the press turns it off, and !on sends true, which means add. The next press sends
    // false, which means remove.
    const auto connect = [this](std::string_view name, bool isOn, Signal<bool, const std::string&>& signal) {
        auto& toggle = RequireChild(Object(), name).Require<Toggle>();
        auto& time = toggle.Object().AddComponent<TimeShown>();
        // Silently and before the listener is added, so that the initial state sends no request.
        toggle.SetOnSilently(isOn);
        toggle.onValueChanged.AddListener(this, [this, &signal, &time](bool on) {
            time.Restart(); // who presses twice does not undo it
            signal.Dispatch(!on, playerInfo->uid);
            ShowButtons();
        });
        return &toggle;
    };
    // Both toggles have to be there before ShowButtons, which reads each to decide on the other.
    addFriend = connect("Button_Add_Friend", !known.isFriend, onChangeFriend);
    ignore = connect("Button_Ignore", !known.isIgnored, onChangeIgnore);
    ShowClan();
    ShowButtons();
}

// Needs the reading user, whom the view does not know; the mediator brings him in.
void PlayerInfoPopupView::ShowFacts(const KavrinUser& reader) { ShowPlayerInfo(Object(), playerInfo, reader); }

void PlayerInfoPopupView::SetMyClan(ClanMembershipPtr clan) {
    // Only the invitation depends on the user's own clan, so the other buttons need no update.
    known.myClan = std::move(clan);
    ShowClan();
}

void PlayerInfoPopupView::ShowClan() {
    const bool areThere = GetWorld().System<AppConfig>().hasClans, hasClan = playerInfo->clan && areThere;
    // An invitation needs a clan of one's own and a real other player without one. Where clans are
    // switched off, both clan buttons are hidden.
    RequireChild(Object(), "Button_Invite").SetActive(areThere && !hasClan && known.myClan && !playerInfo->IsBot() && !known.isMe);
    SceneObject& place = RequireChild(Object(), "Button_Clan");
    place.SetActive(hasClan);
    if (!hasClan) return;
    place.GetInChildren<AvatarView>()->Init(playerInfo->clan);
    SetLabelText(place, "Text_Clan_Name", ShortClanName(*playerInfo->clan));
}

void PlayerInfoPopupView::ShowRelationship(bool isFriend, bool isIgnored) {
    // Silently again: otherwise news from the server would be sent back as a request. Both values
    // are negated, as on means not yet a friend or not ignored.
    addFriend->SetOnSilently(!isFriend);
    ignore->SetOnSilently(!isIgnored);
    ShowButtons();
}

void PlayerInfoPopupView::ShowButtons() {
    // Bots, the user himself and anybody in the tutorial get no buttons of acquaintance.
    const bool isSomebody = !playerInfo->IsBot() && !known.isMe && !known.isAlone;
    // Friend and ignore exclude each other. A stranger shows both; once he is a friend,
    // "Button_Ignore" disappears until the friendship is ended, and the other way round. Chat and
    // report share their place by isReportable in the same manner.
    const std::pair<const char*, bool> buttons[]{
        {"Button_Add_Friend", isSomebody && ignore->IsOn()},
        {"Button_Ignore", isSomebody && addFriend->IsOn()},
        {"Button_Statistics", !playerInfo->IsBot() && !known.isAlone},
        {"Button_Chat", isSomebody && !playerInfo->isReportable},
        {"Button_Report", isSomebody && playerInfo->isReportable}};
    for (const auto& [name, isShown] : buttons) RequireChild(Object(), name).SetActive(isShown);
    for (const char* name : {"Container_Talk", "Container_Relationship"}) {
        SceneObject& row = RequireChild(Object(), name);
        // A row without a visible button is hidden as a whole. This has to follow the loop above,
        // because it reads what that has set.
        row.SetActive(std::ranges::any_of(row.Children(), &SceneObject::IsActive));
    }
    // Follows the toggle and not the list, so the block appears with the press. The user himself
    // is never shown as blocked.
    const bool isBlocked = !ignore->IsOn() && !known.isMe;
    RequireChild(Object(), "Block").SetActive(isBlocked);
    RequireChild(Object(), "Image_Avatar").Require<AvatarView>().SetTint(GetWorld().System<Theme>().GetColor(isBlocked ? "line" : "white"));
}

// A phone's list of tables is laid out anew beneath it.
void PlayerInfoPopupView::OnResize() {
    if (GetWorld().System<AppConfig>().IsMobileFlow() && GetWorld().Find(InfoOf(TemplateId::POPUP_GAMELIST).name)) Object().Destroy();
}

void PlayerInfoPopupView::UpdateListeners(bool toAdd) {
    GetWorld().System<Screen>().onResize.UpdateListener(toAdd, this, &PlayerInfoPopupView::OnResize);
}

// --- Mediator

void PlayerInfoPopupMediator::OnRegister() {
    // Where nothing answers the event the clan is still shown, but cannot be pressed.
    RequireChild(Object(), "Button_Clan").Require<Button>().SetInteractable(dispatcher->IsAnswered(ClanEvent::INFO));
    // Also fills in the facts for the first time, as Init leaves them out.
    OnPremium();
}

// A click on somebody else opens his popup in this one's place: that one hears events from the next frame on.
void PlayerInfoPopupMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, PlayerEvent::PLAYER_CLICKED, this, &PlayerInfoPopupMediator::Leave);
    dispatcher->UpdateListener(toAdd, ClanEvent::APPLICATION_SENT, this, &PlayerInfoPopupMediator::Leave);
    dispatcher->UpdateListener(toAdd, GameEvent::CLOSE, this, &PlayerInfoPopupMediator::Leave); // he sat at that table
    dispatcher->UpdateListener(toAdd, UserEvent::PREMIUM_CHANGED, this, &PlayerInfoPopupMediator::OnPremium);
    dispatcher->UpdateListener(toAdd, ClanEvent::CLANS_CHANGED, this, &PlayerInfoPopupMediator::OnClans);
    dispatcher->UpdateListener(toAdd, AppEvent::REQUEST_FAILED, this, &PlayerInfoPopupMediator::OnRequestFailed);
    // Either list leads to the same handler, which looks at both.
    for (const PlayerEvent news : {PlayerEvent::FRIEND_PLAYERS_UPDATED, PlayerEvent::IGNORED_PLAYERS_UPDATED})
        dispatcher->UpdateListener(toAdd, news, this, &PlayerInfoPopupMediator::OnRelationships);
    view->onStarsClicked.UpdateListener(toAdd, this, &PlayerInfoPopupMediator::ExplainStars);
    view->onChatButtonClicked.UpdateListener(toAdd, this, &PlayerInfoPopupMediator::Chat);
    view->onStatisticsButtonClicked.UpdateListener(toAdd, this, &PlayerInfoPopupMediator::ShowStatistics);
    view->onChangeFriend.UpdateListener(toAdd, this, &PlayerInfoPopupMediator::ChangeFriend);
    view->onChangeIgnore.UpdateListener(toAdd, this, &PlayerInfoPopupMediator::ChangeIgnore);
    view->onReportPlayer.UpdateListener(toAdd, this, &PlayerInfoPopupMediator::Report);
    view->onClanButton.UpdateListener(toAdd, this, &PlayerInfoPopupMediator::ShowClan);
    view->onInvite.UpdateListener(toAdd, this, &PlayerInfoPopupMediator::Invite);
}

void PlayerInfoPopupMediator::ExplainStars() { dispatcher->Dispatch(ProfileEvent::STAR_RATING); }
void PlayerInfoPopupMediator::Chat(const std::shared_ptr<PlayerInfo>& player) { dispatcher->Dispatch(ChatEvent::CHAT, player); }
void PlayerInfoPopupMediator::ShowStatistics(const std::shared_ptr<PlayerInfo>& player) {
    dispatcher->Dispatch(StatisticEvent::STATISTICS, player);
}
void PlayerInfoPopupMediator::ChangeFriend(bool toAdd, const std::string& player) {
    // The event serves twice: as the request, and as the mark by which a refusal is recognised.
    Change(toAdd ? PlayerEvent::ADD_FRIEND : PlayerEvent::REMOVE_FRIEND, player);
}
void PlayerInfoPopupMediator::ChangeIgnore(bool toAdd, const std::string& player) {
    Change(toAdd ? PlayerEvent::ADD_IGNORE : PlayerEvent::REMOVE_IGNORE, player);
}
void PlayerInfoPopupMediator::Change(PlayerEvent event, const std::string& player) {
    // Noted before the dispatch, so that an answer arriving during it already finds the press. A
    // second press replaces the first.
    change = event;
    dispatcher->Dispatch(event, player);
}
// Premium may change what the facts show to this reader, so they are written anew.
void PlayerInfoPopupMediator::OnPremium() { view->ShowFacts(*user); }
void PlayerInfoPopupMediator::OnClans() { view->SetMyClan(user->MyClan()); }
// What he pressed has changed at once.
void PlayerInfoPopupMediator::OnRequestFailed(const EnumValue& request) {
    // Also leaves when nothing was pressed here, since an empty change equals no request.
    if (request != change) return;
    change.reset(); // if somebody else's was refused, this one is still on its way
    // With change empty the toggles go back to the user's lists: a refused friend is offered for
    // adding again.
    OnRelationships();
}
// He may have pressed it in an earlier popup, and opened this one before the answer.
void PlayerInfoPopupMediator::OnRelationships() {
    const std::string& player = view->Player().uid;
    // After a press the toggles may be ahead of the lists. If he has just been added and news of
    // the ignored players comes first, the old friend list would turn the button back.
    if (!change) view->ShowRelationship(IsIn(user->friends, player), IsIn(user->ignored, player));
}
void PlayerInfoPopupMediator::Report(const std::string& uid) {
    dispatcher->Dispatch(PlayerEvent::PLAYER_REPORT_POPUP_REQUESTED, uid);
}
void PlayerInfoPopupMediator::Invite(const ClanMemberRoleData& invitation) { dispatcher->Dispatch(ClanEvent::MEMBER_ROLE_CHANGE, invitation); }
// The clan goes along as the view had it; what opens is up to the listener whose presence
// OnRegister has checked.
void PlayerInfoPopupMediator::ShowClan(const std::shared_ptr<ClanInfo>& clan) { dispatcher->Dispatch(ClanEvent::INFO, clan); }

} // namespace pino
