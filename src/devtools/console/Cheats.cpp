/*
 * Lets testers change account values, call up popups and errors, and look at device data, loaded
 * avatars and content cards. The dialogs read the field or list in a button's row when it is
 * pressed and dispatch an event with that value. The commands take such a value as their data,
 * check or translate it, and then show a popup or send a request to the backend. Checks on account
 * values happen in the command, so the dialog passes on whatever was typed.
 */
#include "devtools/console/Cheats.h"

#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "connection/backend/BackendErrorType.h"
#include "connection/backend/TrackingRequests.h"
#include "connection/preferences/CookieService.h"
#include "connection/user/Device.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/ScrollableTextPopup.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/ScreenEvent.h"
#include "people/AvatarService.h"
#include "runtime/draw/Image.h"
#include "runtime/layout/LayoutElement.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"
#include "ui/inputs/KavrinDropDown.h"
#include "ui/inputs/KavrinInputField.h"

namespace pino {

namespace {

// Also "5min" or "2 days". The service has the last word.
bool IsPremiumTime(const std::string& text) {
    // Gathers the digits from the whole text, so "5min" gives 5, but "1h30m" gives 130 and is
    // refused as too large for each unit.
    std::string digits;
    std::ranges::copy_if(text, std::back_inserter(digits), [](char c) { return c >= '0' && c <= '9'; });
    const auto number = ToWhole(digits);
    if (!number) return false;
    const auto isUpTo = [&](int largest, char unit) { return *number <= largest && text.find(unit) != text.npos; };
    // Zero needs no unit. Other numbers need a unit letter somewhere in the text and must not
    // exceed that unit's limit: "29d" passes and "30d" does not.
    return *number == 0 || isUpTo(59, 's') || isUpTo(59, 'm') || isUpTo(22, 'h') || isUpTo(29, 'd');
}

} // namespace

// Premium time has its own check, and the other types need a whole number. XP may be any such
// number, even a negative one, and returns before the table is read. The table is indexed by the
// type's number, so its order must match the enum, and a new type needs an entry or an earlier
// exit.
bool CheatDatabaseData::IsValid() const {
    if (type == CheatDatabaseType::PREMIUM_TIME) return IsPremiumTime(value);
    const auto number = ToWhole(value);
    if (!number || type == CheatDatabaseType::NONE) return false;
    constexpr int largest[] = {0, 100, 50, 1, 100000};
    return type == CheatDatabaseType::XP || (*number >= 0 && *number <= largest[int(type)]);
}

// --- Popups

namespace {

// What stands in the field or list beside a button is told when it is pressed.
template <class F>
void WhenPressed(PopupView& popup, const char* name, F tell) {
    // The name is that of the row, which holds the button and usually also the input. A row
    // missing from the template is an error in the template, as the button is used unchecked.
    SceneObject& option = RequireChild(popup.Object(), name);
    option.GetInChildren<KavrinButton>()->onClick.AddListener(&popup, tell);
}

std::string TextOf(PopupView& popup, const char* name) {
    return RequireChild(popup.Object(), name).GetInChildren<KavrinInputField>()->GetText();
}

int ChoiceOf(PopupView& popup, const char* name) {
    return RequireChild(popup.Object(), name).GetInChildren<KavrinDropDown>()->Value();
}

} // namespace

void CheatDatabasePopupView::OnInstantiate() {
    PopupView::OnInstantiate();
    using enum CheatDatabaseType;
    constexpr std::pair<const char*, CheatDatabaseType> options[] = {
        {"Cheat_Option_Current_XP", XP},            {"Cheat_Option_Level", LEVEL}, {"Cheat_Option_Skill_Rating", SKILL},
        {"Cheat_Option_Policy", CONTENT_POLICY}, {"Cheat_Option_Chips", CHIPS}, {"Cheat_Option_Premium", PREMIUM_TIME}};
    // The lambda outlives this array, but it copies the type and a pointer to a string literal,
    // and both stay valid.
    for (const auto& [name, type] : options)
        WhenPressed(*this, name, [this, name = name, type = type] {
            std::string text = TextOf(*this, name);
            // Reads the number the way the user's language writes it. If that fails, the text goes
            // out as typed, and IsValid decides on it later. Premium time keeps its text because
            // the unit counts.
            const auto number = GetWorld().System<Localisation>().GetCulture().ReadNumber(text);
            if (number && type != PREMIUM_TIME) text = std::to_string(*number); // without what groups its digits
            dispatcher->Dispatch(CheatEvent::DATABASE, CheatDatabaseData{type, text});
        });
}

// Closing restarts the app even if no value was sent.
void CheatDatabasePopupView::OnClickClose() {
    PopupView::OnClickClose();
    dispatcher->Dispatch(AppEvent::RESTART);
}

void CheatPopupsPopupView::OnInstantiate() {
    PopupView::OnInstantiate();
    WhenPressed(*this, "Cheat_Option_Daily_Reward", [this] {
        dispatcher->Dispatch(ScreenEvent::SCREEN_READY, ChoiceOf(*this, "Cheat_Option_Daily_Reward"));
    });
    // The position in the list is the number that CheatStartPopupCommand receives, where 0 picks
    // no particular popup.
    WhenPressed(*this, "Cheat_Option_Start_Popups", [this] {
        dispatcher->Dispatch(CheatEvent::START_POPUP, ChoiceOf(*this, "Cheat_Option_Start_Popups"));
    });
    // Here the text is looked up under the field's own name rather than the row's.
    WhenPressed(*this, "Cheat_Option_Show_Errors", [this] {
        dispatcher->Dispatch(CheatEvent::ERROR_POPUP, TextOf(*this, "InputField_Error"));
    });
    WhenPressed(*this, "Cheat_Option_Show_Content_Cards", [this] { dispatcher->Dispatch(CheatEvent::CONTENT_CARD); });
}

// Runs for adding and for removing listeners; the token is written when they are added and is not
// refreshed while the popup stays open.
void CheatInfoPopupView::UpdateListeners(bool toAdd) {
    PopupView::UpdateListeners(toAdd);
    if (toAdd) SetLabelText(Object(), "Device_Token_Value", DeviceToken(*cookies));
}

// Shows the avatar pictures loaded at this moment, one cell of 40 by 40 for each. Pictures that
// arrive later are not added.
void AvatarAtlasPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetStretchedPopupParent(Object(), PopupContainer::APP);
    Configure(true);
    SceneObject& pictures = RequireChild(Object(), "Pictures");
    for (const SpritePtr& picture : GetWorld().System<AvatarService>().Loaded()) {
        SceneObject& cell = pictures.AddChild("Picture");
        cell.AddComponent<LayoutElement>().SetPreferred({40, 40});
        cell.AddComponent<Image>().SetSprite(picture);
    }
}

// --- Commands

void ShowLongText(World& world, const std::string& headline, const std::string& text) {
    auto& popup = Library::Make<ScrollableTextPopupView>(TemplateId::POPUP_SCROLLABLE_TEXT, world);
    SetPopupParent(popup.Object(), PopupContainer::APP); // there is a console at the table, too
    popup.SetHeaderText(headline);
    popup.SetContentText(text);
}

// Numbers count from 1, so 2 shows LIKE, and anything above 5 shows the last, INVITATION. Zero or
// less shows none of them. The inherited command runs afterwards in either case.
void CheatStartPopupCommand::Execute() {
    using enum StartPopup;
    constexpr StartPopup popups[] = {RATING, LIKE, DECK, MORE_GAMES, INVITATION};
    if (const int number = Data<int>(); number > 0) Show(popups[std::min(number, int(std::size(popups))) - 1]);
    CreateStartPopupCommand::Execute();
}

// Invalid data is answered with the error popup and never reaches the service. The type is sent as
// its number, so renumbering the enum would change what the service is asked to do.
void CheatDatabaseCommand::Execute() {
    auto data = Data<CheatDatabaseData>();
    if (!data.IsValid()) return Tell(false);
    // IsPremiumTime accepts a zero without a unit, so one is added here before it is sent.
    if (data.type == CheatDatabaseType::PREMIUM_TIME && data.value == "0") data.value = "0d";
    Send(CheatsDatabaseParameters{.type = int(data.type), .value = data.value});
}

void CheatDatabaseCommand::OnComplete(const Json& answer) {
    Tell(true);
    BackendRequestCommand::OnComplete(answer);
}

// Reports both outcomes: a refusal from Execute and an answer from OnComplete.
void CheatDatabaseCommand::Tell(bool isDone) {
    auto& popup = ShowMessagePopup(*world, MessagePopupMode::OKAY, isDone ? IconType::POSITIVE : IconType::NEGATIVE,
                                   isDone ? "lang/generic/info" : "lang/generic/attention",
                                   isDone ? "lang/clan/promote/success" : "lang/generic/error");
    popup.isClosable = false;
}

// Takes an error as a number, as "e" with a number, or by name: "e12" and "12" lead to the same
// term. Names may be typed in small letters.
void CheatErrorsCommand::Execute() {
    std::string text = Data<std::string>(), term;
    // The "e" goes only if nothing but digits follows, so a name such as "error_unknown" keeps its
    // first letter.
    if (text.starts_with('e') && text.find_first_not_of("0123456789", 1) == text.npos) text.erase(0, 1);
    if (const auto code = ToWhole(text))
        term = ToTerm(BackendErrorType(*code));
    else { // the terms are called like the errors
        text = ToUpper(text);
        if (text == "DEFAULT" || text == "ERROR_ACCESS_TOKEN_EXPIRED" || text == "ERROR_APP_REVOKED")
            text = "ERROR_UNKNOWN"; // but for these
        // A name without a text leaves term empty, which later selects the message that there is
        // no such error.
        if (world->System<Localisation>().Has("lang/errors/codes/" + text)) term = "lang/errors/codes/" + text;
    }
    auto& popup = ShowMessagePopup(*world, MessagePopupMode::OKAY, IconType::NEGATIVE,
                                   "lang/generic/attention", term.empty() ? "Error does not exist, noob" : term);
    popup.isClosable = false;
}

void CheatsContentCardCommand::Execute() {
    BackendRequest request = ContentCardParameters{.uid = user->Uid(), .gameId = int(AppConfig::gameId)};
    request.action.kind = BackendAction::CHANGE; // this time somebody waits for it
    Send(request);
}

// Reads the cards from both possible lists and skips one that is not an array. With no cards at
// all, the popup still opens, with an empty text.
void CheatsContentCardCommand::OnComplete(const Json& answer) {
    const std::string line = "\n" + std::string(69, '-') + "\n";
    std::string text;
    for (const char* list : {"data", "dataList"}) // services differ
        if (const Json& cards = Member(answer, list); cards.is_array())
            for (const Json& card : cards) text += line + card.dump(2) + line;
    ShowLongText(*world, "Content Cards", text);
    BackendRequestCommand::OnComplete(answer);
}

} // namespace pino
