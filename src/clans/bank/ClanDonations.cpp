/*
 * Brings chips into a clan's bank and carries the clan's demands for them. The popups only gather
 * an amount and dispatch the request; commands check it, pay through the backend and answer with
 * DONATION_SETTLED, which names the request's id. Demands read from the login answer wait in the
 * shared ClanDonationRequests, and the lobby command offers them one by one as news. Settling a
 * demand erases it from that list and closes the popup that bears its id. Refusing a compulsory
 * one takes a detour through a question and ends with leaving the clan.
 */
#include "clans/bank/ClanDonations.h"

#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "base/Log.h"
#include "clans/ClanRequests.h"
#include "clans/ClanRules.h"
#include "clans/ClanTexts.h"
#include "clans/inbox/ClanInbox.h"
#include "connection/preferences/CookieService.h"
#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/WelcomeData.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/popups/NewsService.h"
#include "core/popups/TimeShown.h"
#include "core/screens/OtherPlaces.h"
#include "core/screens/ScreenModel.h"
#include "events/ClanEvent.h"
#include "events/UserEvent.h"
#include "runtime/input/InputField.h"
#include "runtime/input/Toggle.h"
#include "runtime/motion/Animator.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/pickers/StepperView.h"
#include "ui/players/ShowPlayer.h"

namespace pino {

namespace {

// A gift without a named sum starts at 10. The plea has the lower ceiling: members can be asked
// for 500 at most, though anybody may give up to 9999.
constexpr int usuallyGiven = 10, mostGiven = 9999, mostWanted = 500;

// The listener outlives this call, so it holds its own copy of the least amount; the stepper it
// refers to is also named as its owner.
void SetAmounts(const SceneObject& popup, int least, int most, int amount) {
    auto& stepper = *popup.GetInChildren<StepperView>();
    stepper.CreateValueList(least, most);
    // A wanted sum outside the range is moved to its nearer end: with 1 to 9999, 0 starts at 1 and
    // 20000 at 9999. The clamp needs least to be no more than most, which both callers keep.
    stepper.SetValue(std::clamp(amount, least, most));
    // Nothing is the least.
    stepper.Object().GetInChildren<InputField>()->onEndEdit.AddListener(&stepper, [&stepper, least](const std::string& text) {
        // A field left empty, or with only signs and letters in it, falls back to the least
        // amount. As soon as there is one digit, this listener leaves the text alone.
        if (text.find_first_of("0123456789") == text.npos) stepper.SetValue(least);
    });
}

int AmountOf(const SceneObject& popup) { return popup.GetInChildren<StepperView>()->Value(); }

} // namespace

// --- Giving

void ClanDonationPopupView::Init(ClanDonationRequest newRequest) {
    // Stored first, because the reference below points into the member and Send later works on the
    // same request.
    request = std::move(newRequest);
    const ClanDonationData& wanted = request.donationData;
    ShowClan(Object(), "Text_Clan", request.clanInfo);
    // A compulsory sum is the floor, a voluntary one just a suggestion. A compulsory 200 allows
    // 200 to 9999; a voluntary 200 starts there too but allows 1 to 9999. Clamping the floor keeps
    // it within the range: a compulsory 12000 makes both ends 9999.
    SetAmounts(Object(), wanted.compulsory ? std::clamp(wanted.amount, 1, mostGiven) : 1, mostGiven, wanted.amount);
    OnClick(*this, "Button_Send", &ClanDonationPopupView::Send);
    TimeShown::GiveTimeToRead(RequireChild(Object(), "Button_Send"));
}

void ClanDonationPopupView::UpdateListeners(bool toAdd) {
    PopupView::UpdateListeners(toAdd);
    dispatcher->UpdateListener(toAdd, ClanEvent::DONATION_SETTLED, this, &ClanDonationPopupView::OnSettled);
    dispatcher->UpdateListener(toAdd, ClanEvent::CLANS_CHANGED, this, &ClanDonationPopupView::OnClansChanged);
    dispatcher->UpdateListener(toAdd, UserEvent::CHIPS_CHANGED, this, &ClanDonationPopupView::ShowOwned);
    // Going elsewhere closes the popup without settling anything, so a demand remains in the
    // pending list.
    for (const EnumValue place : otherPlaces) dispatcher->UpdateListener(toAdd, place, this, &ClanDonationPopupView::Leave);
    // CHIPS_CHANGED tells only of later changes, so the balance is filled in once at the start.
    if (toAdd) ShowOwned();
}

// A phone's pages hide the balance.
void ClanDonationPopupView::ShowOwned() { SetLabelTerm(Object(), "Text_Owned", "lang/clan/donate_chips/owned", {user->Chips()}); }

// What was refused stays, to be mended.
void ClanDonationPopupView::Send() {
    if (HasCorrectedNumber(Object())) return;
    // Only the sum is replaced; clan and id stay as they came, so that the command can pay for the
    // right clan and settle the right demand. The popup remains open until OnSettled hears its id.
    request.donationData.amount = AmountOf(Object());
    dispatcher->Dispatch(ClanEvent::DONATION_SEND, request);
}

void ClanDonationPopupView::OnSettled(const std::string& requestId) {
    if (requestId == request.donationData.requestId) Leave();
}

// Whoever has left the clan owes nothing.
void ClanDonationPopupView::OnClansChanged() {
    if (!user->GetClan(request.clanInfo->cid)) Leave();
}

void ClanCreateDonationPopupCommand::Execute() {
    // Only the amount is filled in. Nobody has asked for this gift, so it has no id and no
    // message.
    Library::Make<ClanDonationPopupView>(TemplateId::POPUP_CLAN_DONATION, *world)
        .Init({Data<ClanMembershipPtr>()->clanInfo, user->Info(), {.amount = usuallyGiven}});
}

void ClanDonationCommand::Execute() {
    const auto& request = Data<ClanDonationRequest>();
    // Checked before anything goes to the backend. The whole balance may be given: with 50 chips,
    // 50 passes and 51 does not. Nothing is settled here, so the popup and any demand behind it
    // stay.
    if (user->Chips() < request.donationData.amount) return dispatcher->Dispatch(ServerCommandTypes::NOT_ENOUGH_CHIPS);
    Pay(ClanDonationParameters{.cid = request.clanInfo->cid,
                               .amount = request.donationData.amount,
                               .requestId = request.donationData.requestId},
        request.clanInfo->cid);
}

void ClanDonationCommand::OnComplete(const Json&) {
    // The balance is not reduced here; the user is loaded again instead.
    server->Send(ServerCommandTypes::RELOAD_MY_USER);
    TellOfClan(*world, IconType::POSITIVE, {"lang/clan/donate_chips/success"});
    dispatcher->Dispatch(ClanEvent::DONATION_SETTLED, Data<ClanDonationRequest>().donationData.requestId);
    Release();
}

// Nobody pays twice for want of an answer: the next login asks again if it must.
void ClanDonationCommand::OnError(int errorCode) {
    // With -1 the outcome is unknown, so the request is settled as if paid and its popup closes,
    // which prevents a second press. Any other code leaves the popup open for another try.
    if (errorCode == -1) dispatcher->Dispatch(ClanEvent::DONATION_SETTLED, Data<ClanDonationRequest>().donationData.requestId);
    BackendRequestCommand::OnError(errorCode);
}

void ClanNotEnoughChipsCommand::Execute() {
    auto& popup = AskAboutClan(*world, Data<ClanShortage>().clan->clanInfo->cid, IconType::CHIP, {"lang/clan/message/not_enough_chips"});
    popup.SetHeadlineTerm("lang/message/misc/not_enough_chips_headline");
    popup.SetButtonTerm("lang/clan/donate_chips/headline");
    popup.SetNoButtonTerm("lang/generic/cancel");
    popup.onConfirm.AddListener(this, &ClanNotEnoughChipsCommand::Donate);
}

void ClanNotEnoughChipsCommand::Donate() {
    const auto& [clan, price] = Data<ClanShortage>();
    // Offers what is missing, but no less than the usual gift. A price of 500 with 320 in the bank
    // suggests 180; with 495 in the bank only 5 are missing and 10 are suggested. A gap beyond
    // 9999 is cut down by SetAmounts.
    Library::Make<ClanDonationPopupView>(TemplateId::POPUP_CLAN_DONATION, *world)
        .Init({clan->clanInfo, user->Info(), {.amount = std::max(usuallyGiven, price - clan->clanData.chips)}});
}

// --- Asking

void ClanDonationPleaPopupView::Init(const std::string& message) {
    SetAmounts(Object(), 1, mostWanted, 1);
    RequireChild(Object(), "Inputfield_Purpose").Require<InputField>().SetText(message);
    RequireChild(Object(), "Button_Checkbox_Compulsory").Require<Toggle>().onValueChanged.AddListener(this, &ClanDonationPleaPopupView::OnCompulsory);
    OnClick(*this, "Button_Send", &ClanDonationPleaPopupView::Send);
}

void ClanDonationPleaPopupView::UpdateListeners(bool toAdd) {
    ClanDialogView::UpdateListeners(toAdd);
    dispatcher->UpdateListener(toAdd, ClanEvent::COMPULSORY_CONFIRMED, this, &ClanDonationPleaPopupView::ConfirmCompulsory);
}

// Ticked only once he knows what it means.
void ClanDonationPleaPopupView::OnCompulsory(bool on) {
    if (!on) {
        // Taking the tick away also takes back the consent, so the next tick asks again.
        compulsoryConfirmed = false;
    } else if (!compulsoryConfirmed) {
        // The tick is withdrawn until the question is answered. If the user declines, nothing more
        // has to be undone.
        RequireChild(Object(), "Button_Checkbox_Compulsory").Require<Toggle>().SetOnSilently(false);
        dispatcher->Dispatch(ClanEvent::COMPULSORY_SELECTED);
    }
}

void ClanDonationPleaPopupView::ConfirmCompulsory() {
    // Must come before the tick is set: OnCompulsory would otherwise find no consent, remove the
    // tick and ask once more.
    compulsoryConfirmed = true;
    RequireChild(Object(), "Button_Checkbox_Compulsory").Require<Toggle>().SetOn(true);
}

void ClanDonationPleaPopupView::Send() {
    auto& purpose = RequireChild(Object(), "Inputfield_Purpose").Require<InputField>();
    // A plea needs a reason. Without one the animation plays and nothing is sent.
    if (purpose.IsEmpty()) return Object().Require<Animator>().Play("ClanDonationMessageFlashAnimation");
    if (HasCorrectedNumber(Object())) return;
    // Whether it is compulsory comes from the given consent, not from the toggle, so an open
    // question never counts as a yes.
    SendForm(*this, ClanEvent::DONATION_REQUEST_SEND,
             ClanDonationData{.amount = AmountOf(Object()),
                              .message = purpose.GetText(),
                              .recurring = RequireChild(Object(), "Button_Checkbox_Monthly").Require<Toggle>().IsOn(),
                              .compulsory = compulsoryConfirmed});
}

void ClanDonationPleaPopupCommand::Execute() {
    // The form opens with the message of the last plea, which ClanDonationRequestCommand stored.
    Library::Make<ClanDonationPleaPopupView>(TemplateId::POPUP_CLAN_DONATION_PLEA, *world).Init(cookies->GetString(CookieType::DONATION_MESSAGE));
}

void ClanCompulsorySelectedCommand::Execute() {
    const auto own = user->MyClan();
    if (!own) return;
    auto& popup = AskAboutClan(*world, own->clanInfo->cid, IconType::POSITIVE, {"lang/clan/donate_request_create/compulsory_hint"});
    popup.SetHeadlineTerm("lang/generic/attention");
    // Only a yes goes back to the form, where ConfirmCompulsory sets the tick.
    popup.onConfirm.AddListener(this, &ClanCompulsorySelectedCommand::Confirm);
}

void ClanCompulsorySelectedCommand::Confirm() { dispatcher->Dispatch(ClanEvent::COMPULSORY_CONFIRMED); }

void ClanDonationRequestCommand::Execute() {
    const auto& donation = Data<ClanDonationData>();
    // Stored before the request goes out, so the text is not lost if that fails.
    cookies->SetString(CookieType::DONATION_MESSAGE, donation.message);
    const auto own = user->MyClan();
    Pay(ClanDonationRequestParameters{.message = EncodeBase64(donation.message), // others pay: nobody is asked twice unawares
                                      .amount = donation.amount,
                                      .compulsory = donation.compulsory ? "1" : "0",
                                      .recurring = donation.recurring ? "1" : "0"},
        own ? own->clanInfo->cid : 0);
}

void ClanDonationRequestCommand::OnComplete(const Json&) {
    // Carries the key of the event that started this command, which tells the forms whose data was
    // accepted.
    dispatcher->Dispatch(ClanEvent::FORM_ACCEPTED, TriggeringEvent().Key());
    TellOfClan(*world, IconType::POSITIVE, {"lang/clan/donate_request_create/success"});
    Release();
}

void ClanDonationEndCommand::Execute() {
    const auto own = user->MyClan();
    // Without a clan or a monthly plea there is nothing to end, and the lines below read both.
    if (!own || !own->clanData.recurringDonation) return;
    const ClanDonationData& donation = *own->clanData.recurringDonation;
    // The text takes the sum, the next date and yes or no for compulsory. Without a next date its
    // place stays empty.
    AskAboutClan(*world, own->clanInfo->cid, IconType::CHIP,
                 {"lang/clan/message/recurring_donation_status_compulsory",
                  {donation.amount,
                   donation.nextOccurrence ? Culture::OfDevice().Date(*donation.nextOccurrence, DateFormat::DATE) : "",
                   Term{donation.compulsory ? "lang/generic/yes" : "lang/generic/no"}}})
        .onConfirm.AddListener(this, &ClanDonationEndCommand::End);
}

void ClanDonationEndCommand::End() {
    // Looked up again, because the user may have left the clan while the question was open.
    if (const auto own = user->MyClan()) Pay(ClanDonationEndParameters{.cid = own->clanInfo->cid}, own->clanInfo->cid);
}

void ClanDonationEndCommand::OnComplete(const Json&) {
    TellOfClan(*world, IconType::POSITIVE, {"lang/clan/message/recurring_donation_removed"});
    Release();
}

// --- Being asked

void ReadClanWelcomeCommand::Execute() {
    // A missing setting or one of another kind than a JSON object leaves the clans switched off.
    config->hasClans = Data<WelcomeAnswer>().Config("clans").is_object();
    // A new login replaces the list. Demands settled or put off earlier return only if the answer
    // still names them.
    pending->requests.clear();
    for (const Json& node : Data<WelcomeAnswer>().At("clan_donation_requests")) {
        // Each entry is guarded by itself, not the list as a whole.
        Guarded("a clan's request", [&] {
            const auto clan = ClanInfo::ReadOfPlayer(node, true);
            // An entry without a clan is dropped here, since later code reads clanInfo without
            // asking.
            if (clan) pending->requests.push_back({clan, PlayerInfo::Read(node, true), ClanDonationData::Read(node)});
        });
    }
}

namespace {

// The demand is sought by its id at the moment of showing, as the list may have been changed or
// refilled since the news was queued. The popup gets its own copy and can outlast the entry. Null
// means there is nothing to show.
SceneObject* AskToGive(const ClanDonationRequests& pending, const KavrinUser& user, World& world, const std::string& id) {
    const auto request = std::ranges::find(pending.requests, id, [](const auto& one) { return one.donationData.requestId; });
    if (request == pending.requests.end() || !user.GetClan(request->clanInfo->cid)) return nullptr; // settled meanwhile
    auto& popup = Library::Make<ClanDonationRequestedPopupView>(TemplateId::POPUP_CLAN_DONATION_REQUESTED, world);
    popup.Init(*request);
    return &popup.Object();
}

} // namespace

void ClanDonationRequestedCommand::Execute() {
    for (const ClanDonationRequest& request : pending->requests) {
        const std::string& id = request.donationData.requestId;
        // Once at each visit: whoever has gone to the shop for the chips finds no question in front of it.
        news->Tell([&pending = *pending, &screens = *screens, &user = *user, &world = *world, id, wasAsked = false]() mutable {
            // The exchange returns the old value: the first call gets false and may ask, each
            // later one gets true and shows nothing. It stands before the test for the shop, so a
            // call made there uses up the turn as well.
            const bool isInTheWay = std::exchange(wasAsked, true) || screens.Screen() == AppScreen::SHOP;
            return isInTheWay ? nullptr : AskToGive(pending, user, world, id);
        }, "donation " + id);
    }
    const auto own = user->MyClan();
    // Open applications are mentioned only to somebody who can deal with them, and not while the
    // inbox is in view. The test for a clan must come first, as the others read it.
    if (!own || own->clanData.numApplications == 0 || !MayInviteMembers(*own) || IsInboxShown(*screens, *world)) return;
    TellOfInbox(*world, {"lang/clan/message/open_applications", {ShortName(own->clanInfo->name)}})
        .onConfirm.AddListener(this, &ClanDonationRequestedCommand::Show);
}

void ClanDonationSettledCommand::Execute() {
    // Only the list is cleaned here; an open popup hears the same event and closes itself. An
    // unknown id removes nothing.
    std::erase_if(pending->requests, [this](const auto& one) { return one.donationData.requestId == Data<std::string>(); });
}

void ClanDonationRequestedCommand::Show() {
    reminders->hasSeenInbox = true;
    dispatcher->Dispatch(ClanEvent::APPLICATIONS, user->MyClan());
    dispatcher->Dispatch(ClanEvent::INBOX);
}

void ClanDonationRequestedPopupView::Init(const ClanDonationRequest& newRequest) {
    // Goes first: it fills the request that the lines below read.
    ClanDonationPopupView::Init(newRequest);
    const ClanDonationData& wanted = request.donationData;
    SetLabelText(Object(), "Text_Reason", wanted.message);
    // Exactly one of the two sublines is visible.
    RequireChild(Object(), "Text_Subline_Compulsory").SetActive(wanted.compulsory);
    RequireChild(Object(), "Text_Subline_Request").SetActive(!wanted.compulsory);
    if (wanted.compulsory) SetLabelTerm(Object(), "Text_Popup_Headline", "lang/clan/donate_request_create/headline_compulsory");
}

void ClanDonationRequestedPopupView::OnClickClose() {
    // Closing a compulsory demand only raises the question; this popup stays open behind it. A
    // voluntary one counts as settled at once, without a word to the backend.
    if (request.donationData.compulsory) dispatcher->Dispatch(ClanEvent::DONATION_DENIED, request);
    else dispatcher->Dispatch(ClanEvent::DONATION_SETTLED, request.donationData.requestId);
}

void ClanDonationDeniedPopupCommand::Execute() {
    auto& question = AskAboutClan(*world, Cid(), IconType::NEGATIVE, {"lang/clan/donate_request_create/compulsory_hint_receive"});
    question.SetRisky();
    question.onConfirm.AddListener(this, &ClanDonationDeniedPopupCommand::Refuse);
}

void ClanDonationDeniedPopupCommand::Refuse() {
    const auto membership = user->GetClan(Cid());
    if (!membership) return; // he was dismissed while he thought about it
    if (LeadsOthers(*membership)) {
        PutOff(); // he can do what he reads only without the demand in front of it
        return void(TellOfClan(*world, IconType::NEGATIVE, {"lang/clan/message/leader_cannot_leave"}));
    }
    // The backend gets the demand's id alone. Its success is taken in OnComplete as having left
    // the clan.
    Change(ClanDonationRemoveParameters{.requestId = Data<ClanDonationRequest>().donationData.requestId});
}

void ClanDonationDeniedPopupCommand::OnComplete(const Json&) {
    dispatcher->Dispatch(ClanEvent::DONATION_SETTLED, Data<ClanDonationRequest>().donationData.requestId);
    TellOfClan(*world, IconType::POSITIVE, {"lang/clan/leave_clan/success"});
    // The backend has agreed already; now the server is told, and then the clan is taken from the
    // user's own list.
    server->Send(ServerCommandTypes::CLAN_LEAVE_CLAN, {Int(Cid())});
    user->RemoveClan(Cid());
    Release();
}

// The next login brings the demand back.
void ClanDonationDeniedPopupCommand::PutOff() {
    dispatcher->Dispatch(ClanEvent::DONATION_SETTLED, Data<ClanDonationRequest>().donationData.requestId);
}

// Nobody is held by a demand while the service takes neither his chips nor his refusal.
void ClanDonationDeniedPopupCommand::OnError(int errorCode) {
    // Done for every code, unlike in ClanDonationCommand, where only -1 settles the request.
    PutOff();
    MembershipCommand::OnError(errorCode);
}

} // namespace pino
