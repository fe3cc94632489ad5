/*
 * Turns a refused login into a text for the player and shows it, either as a plain error or as the
 * popup for a ban. LoginRefusal::Read splits the service's message into numbers, and Term picks
 * the localisation key from them. ShowLoginError also switches the stored login type to manual.
 * BannedPopupView counts down the remaining time and reports clicks by signals, which
 * BannedPopupMediator passes on as logout or support events.
 */
#include "login/LoginErrors.h"

#include <cmath>

#include "connection/preferences/CookieService.h"
#include "connection/user/LoginData.h"
#include "core/assets/Library.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/MessagePopupView.h"
#include "core/text/Times.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/ProfileEvent.h"
#include "login/ServerLogin.h"
#include "people/PlayerInfo.h"
#include "protocol/ServerErrors.h"
#include "runtime/World.h"
#include "runtime/text/Localisation.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/players/ShowPlayer.h"

namespace pino {

// --- Why

LoginRefusal LoginRefusal::Read(std::string_view message) {
    // Splits at commas and keeps one entry for each part, with nullopt for what is no whole
    // number. "4,x,60" gives 4, nullopt and 60; an empty message gives a single nullopt.
    std::vector<std::optional<int>> parts;
    for (std::string_view rest = message;;) {
        const std::size_t comma = rest.find(',');
        const std::string part(rest.substr(0, comma));
        char* end = nullptr;
        const long number = std::strtol(part.c_str(), &end, 10);
        // The test for an empty part is needed because strtol leaves `end` at the terminating zero
        // there, which would pass as the number 0. Text after the digits, as in "12a", makes the
        // part no number.
        const bool isNumber = !part.empty() && *end == 0;
        parts.push_back(isNumber ? std::optional(int(number)) : std::nullopt);
        if (comma == rest.npos) break;
        rest.remove_prefix(comma + 1);
    }
    // A single part is a bare kind, and NONE if it is not a number. Three parts fill the fields in
    // their order, with 0 for an unreadable one, so "4,x,60" becomes 4, 0, 60. Any other count,
    // such as "4,60", gives a refusal with default values.
    if (parts.size() == 1) return {.kind = parts[0].value_or(NONE)};
    if (parts.size() != 3) return {};
    return {parts[0].value_or(0), parts[1].value_or(0), parts[2].value_or(0)};
}

// The refusal's kind decides first; `errorCode` counts only when the kind is none of those named
// here.
std::string LoginRefusal::Term(int errorCode) const {
    switch (kind) {
        case BANNED:
            // There are texts for the reasons 0 to 5. Any other falls back to 1, so reason 7 gives
            // "banned_1" rather than a key without a text.
            return "lang/message/banned/banned_" + std::to_string(reason >= 0 && reason <= 5 ? reason : 1);
        case WRONG_ZONE:
            return "lang/errors/wrong_login_zone";
        case WRONG_BACKEND:
            return "lang/errors/codes/ERROR_LOGIN_REQUIRED";
        case USER_DATA_ERROR:
            return "lang/errors/user_data_error";
        default: // also what later services may name
            return errorCode == int(ServerInternalErrorType::IP_ADDRESS_BANNED)
                       ? ToTerm(ServerInternalErrorType::IP_ADDRESS_BANNED)
                       : "lang/login/login_popup/error";
    }
}

// --- Popups

MessagePopupView& ShowLoginError(World& world, CookieService& cookies, const std::string& messageTerm) {
    // LoginPopupMediator::Init reads this value again: with MANUAL, the box for the automatic
    // login is ticked only for a first login without a stored choice or if AUTO_LOGIN is set.
    cookies.SetInt(CookieType::LOGIN_TYPE, int(AutoLoginType::MANUAL));
    auto& popup = ShowError(world, messageTerm);
    popup.Object().SetName("POPUP_LOGIN_ERROR");
    popup.isLoginError = true;
    return popup;
}

void ShowBan(World& world, const std::shared_ptr<PlayerInfo>& player, const std::string& reasonTerm,
             int secondsLeft) {
    Library::Make<BannedPopupView>(TemplateId::POPUP_BANNED, world).Init(player, reasonTerm, secondsLeft);
}

void BannedPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::APP);
    OnClick(*this, "Button_Return", &BannedPopupView::OnClickClose);
    RequireChild(Object(), "Button_Contact_Support")
        .Require<KavrinButton>()
        .onLinkClick.AddListener(this, &BannedPopupView::OnContact);
}

// Fills the popup for a known or unknown player. Without one, the medal takes the player's place
// and the container of the user ID is hidden, because the ID stays empty.
void BannedPopupView::Init(const std::shared_ptr<PlayerInfo>& player, const std::string& reasonTerm,
                           int secondsLeft) {
    auto& localisation = GetWorld().System<Localisation>();
    const std::string mail = localisation.Translate("game/links/email");
    SetLabelTerm(Object(), "Text_Message", reasonTerm,
                 {Markup("<link=\"mailto:" + mail + "\"><b>" + mail + "</b></link>")});
    if (player) ShowPlayer(Object(), player);
    RequireChild(Object(), "Player").SetActive(bool(player));
    RequireChild(Object(), "Medal").SetActive(!player);
    std::string shownId = player ? player->uid : "";
    // An ID that reads as a number is written in the culture's way; any other is shown as it is.
    if (const auto number = localisation.GetCulture().ReadNumber(shownId))
        shownId = localisation.GetCulture().Number(*number);
    SetLabelText(Object(), "Text_User_ID", shownId);
    RequireChild(Object(), "Container_User_ID").SetActive(!shownId.empty());
    RequireChild(Object(), "Container_Remaining_Time").SetActive(secondsLeft >= 0); // the service need not say
    // Must be set before OnShown, whose countdown measures against it. Keeping the moment of the
    // end rather than the seconds left means that late ticks do not add up.
    end = GetWorld().GetClock().RealTime() + secondsLeft;
    OnShown();
}

void BannedPopupView::OnShown() { StartRoutine(CountDown()); }

// Writes the time at once and then each second, working it out anew from the clock: with the end
// at 100.0 and the clock at 97.6, 2.4 is rounded to 2. The routine ends after it has shown 0; the
// popup stays open until the player closes it.
Routine BannedPopupView::CountDown() {
    for (;; co_await Seconds(1)) {
        const Term left = ToTimeLeft(std::round(end - GetWorld().GetClock().RealTime()));
        SetLabelTerm(Object(), "Text_Remaining_Time", left.key, {*left.number});
        if (*left.number == 0) co_return;
    }
}

void BannedPopupView::OnClickClose() {
    // A second click or the back key during the removal would otherwise send a second logout.
    if (Object().IsDying()) return;
    onLogout.Dispatch();
    Object().Destroy();
}

void BannedPopupView::OnContact() { onContact.Dispatch(); }

void BannedPopupMediator::UpdateListeners(bool toAdd) {
    view->onLogout.UpdateListener(toAdd, this, &BannedPopupMediator::OnLogout);
    view->onContact.UpdateListener(toAdd, this, &BannedPopupMediator::OnContact);
    dispatcher->UpdateListener(toAdd, AppEvent::RESTARTED_AUTO_LOGIN, this, &BannedPopupMediator::Leave); // which tells anew
}

// Behind the letter it waits: at a table nothing else would lead on.
void BannedPopupMediator::OnContact() {
    // Lowered from the CONNECTION set in OnInstantiate, and before the dispatch, so that the
    // letter's popup already meets the lower priority. Nothing here raises it again.
    priority = PopupPriority::NORMAL;
    dispatcher->Dispatch(LobbyButtonEvent::USER_REPORTING_POPUP);
}
void BannedPopupMediator::OnLogout() { dispatcher->Dispatch(ProfileEvent::LOGOUT); }

} // namespace pino
