/*
 * One form serves both founding a clan and renaming one, and isRenaming decides which event it
 * sends. That event carries the ClanNames to a command, which shows the price in a popup and sends
 * its request only once the player has confirmed. Founding looks at the names before the price is
 * shown, renaming after it was confirmed. On success both commands dispatch FORM_ACCEPTED with the
 * key of the event that started them, and then release themselves.
 */
#include "clans/profile/ClanFounding.h"

#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "clans/ClanRequests.h"
#include "clans/ClanRules.h"
#include "clans/ClanTexts.h"
#include "connection/server/IServer.h"
#include "connection/server/Questions.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "connection/user/WelcomeData.h"
#include "core/config/AppConfig.h"
#include "core/screens/ScreenModel.h"
#include "events/CompetitionEvent.h"
#include "events/ProfileEvent.h"
#include "events/ShopEvent.h"
#include "runtime/input/InputField.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"

namespace pino {

namespace {

// Tells the player when the names are no good.
bool CheckNames(World& world, const ClanNames& names) {
    // The name comes first: if both name and tag are bad, the player hears of the name only, and
    // of the tag on the next try.
    const char* problem = !IsClanName(names.name) ? "lang/clan/create/alphanumeric"
                          : !IsClanTag(names.tag) ? "lang/clan/create/tag_requirements"
                                                  : nullptr;
    if (problem) TellOfClan(world, IconType::NEGATIVE, {problem});
    return !problem;
}

// The caller adds its own listener to onConfirm of the popup it gets back. Without one, confirming
// would not start anything here.
MessagePopupView& AskForPrice(World& world, int cid, const char* term, int price) {
    auto& popup = AskAboutClan(world, cid, IconType::POSITIVE, {term, {price}});
    popup.SetHeadlineTerm("lang/generic/attention");
    return popup;
}

} // namespace

void ClanCreationPopupView::OnInstantiate() {
    OnClick(*this, "Button_Create_Clan", &ClanCreationPopupView::Submit);
}

void ClanCreationPopupView::UpdateListeners(bool toAdd) {
    // isRenaming picks the listeners, so it has to be set before they are added and must not
    // change until they are removed.
    const auto leaveOn = [&](EnumValue event) { dispatcher->UpdateListener(toAdd, event, this, &ClanCreationPopupView::Leave); };
    ClanDialogView::UpdateListeners(toAdd);
    if (isRenaming) {
        dispatcher->UpdateListener(toAdd, ClanEvent::DATA_CHANGED, this, &ClanCreationPopupView::OnDataChanged);
        leaveOn(ServerCommandTypes::NOT_ENOUGH_CHIPS);
    } else {
        leaveOn(ShopEvent::JUMP_TO_CATEGORY);
    }
}

// Whoever has joined a clan meanwhile founds none.
bool ClanCreationPopupView::MayAct() const { return isRenaming ? ClanDialogView::MayAct() : !user->MyClan(); }

void ClanCreationPopupView::Submit() {
    const auto read = [this](const char* field) {
        return std::string(Trimmed(RequireChild(Object(), field).Require<InputField>().GetText()));
    };
    // Kept beyond the sending, since OnDataChanged compares the clan with it later.
    sent = {read("InputField_Clan_Name"), read("InputField_Clan_Tag")};
    SendForm(*this, isRenaming ? ClanEvent::RENAME : ClanEvent::CREATION_REQUEST, sent);
}

// Without an answer, too, it may have worked: nobody pays for the same name again.
void ClanCreationPopupView::OnDataChanged(const ClanMembershipPtr& clan) {
    // Both have to match. After sending Foxes with the tag FX, news of a clan Foxes that still has
    // the tag FOX leaves the popup open.
    if (clan->clanInfo->name == sent.name && clan->clanInfo->tag == sent.tag) LeaveForGood();
}

// --- A new clan

void ClanCreationCommand::Execute() {
    // Comes before the names: an unverified player is led to the verification and sees neither a
    // complaint nor a price.
    if (!loginData->verified) return dispatcher->Dispatch(ProfileEvent::VERIFY, true);
    if (!CheckNames(*world, Data<ClanNames>())) return;
    // There is no clan yet, hence the 0 where renaming passes its cid.
    AskForPrice(*world, 0, "lang/clan/create/confirm", welcome->clans.creationCost)
        .onConfirm.AddListener(this, &ClanCreationCommand::Found);
}

void ClanCreationCommand::Found() {
    const auto& [name, tag] = Data<ClanNames>();
    // Chips are compared only after the confirmation, so the price is shown to everybody with
    // valid names. Having exactly the price is enough.
    if (user->Chips() < welcome->clans.creationCost) return dispatcher->Dispatch(ServerCommandTypes::NOT_ENOUGH_CHIPS);
    Change(ClanCreationParameters{.clanname = EncodeBase64(name), .tag = EncodeBase64(tag)});
}

void ClanCreationCommand::OnComplete(const Json& answer) {
    const int cid = ReadInt(answer, "cid");
    if (!cid) return OnError(-1); // nobody knows which clan it is
    // If the user record already holds the clan, the command can go out at once. Otherwise
    // Questions is told to wait for news with this cid.
    if (user->GetClan(cid)) server->Send(ServerCommandTypes::CLAN_CREATE_CLAN, {Int(cid)}); // the game server has told him first
    else questions->AwaitNews(ServerCommandTypes::CLAN_CREATE_CLAN, {Int(cid)});
    server->Send(ServerCommandTypes::RELOAD_MY_USER); // it has cost something
    dispatcher->Dispatch(ClanEvent::FORM_ACCEPTED, TriggeringEvent().Key());
    ShowHouse();
    Release();
}

// Whoever had to confirm his address first was led away from it. On phones it has stayed open.
void ClanCreationCommand::ShowHouse() {
    if (!config->IsMobileFlow() && screens->Screen() != AppScreen::COMPETITION) dispatcher->Dispatch(CompetitionEvent::CLANS);
}

// --- Another name

int ClanRenameCommand::Costs() const { return RenameCosts(welcome->clans, user->MyClan()->clanData.memberSlots); }

void ClanRenameCommand::Execute() {
    const auto own = user->MyClan();
    if (!own) return;
    // Remembered because the price depends on the member slots, which may change while the popup
    // is open.
    costsAsked = Costs();
    AskForPrice(*world, own->clanInfo->cid, "lang/clan/create/confirm_rename", costsAsked).onConfirm.AddListener(this, &ClanRenameCommand::Rename);
}

void ClanRenameCommand::Rename() {
    const auto own = user->MyClan();
    if (!own) return;
    // If 1000 was confirmed and it costs 1500 by now, nothing is sent: Execute asks again with
    // 1500, and confirming that leads back here.
    if (costsAsked != Costs()) return Execute(); // the clan has other places by now
    // The clan's own chips are compared here, not the player's as in founding.
    if (own->clanData.chips < Costs()) return dispatcher->Dispatch(ClanEvent::NOT_ENOUGH_CHIPS, ClanShortage{own, Costs()});
    const auto& [name, tag] = Data<ClanNames>();
    if (!CheckNames(*world, {name, tag})) return;
    Pay(ClanRenameParameters{.clanname = EncodeBase64(name), .tag = EncodeBase64(tag)}, own->clanInfo->cid);
}

void ClanRenameCommand::OnComplete(const Json&) {
    dispatcher->Dispatch(ClanEvent::FORM_ACCEPTED, TriggeringEvent().Key());
    TellOfClan(*world, IconType::POSITIVE, {"lang/clan/create/rename_success"}).SetHeadlineTerm("lang/clan/create/headline");
    Release();
}

} // namespace pino
