/*
 * Declares the popups for a clan's details and for its past, with the commands that open them,
 * fetch their data and send an application.
 */
#pragma once
#include "clans/ClanRecords.h"
#include "connection/backend/BackendRequestCommand.h"
#include "ui/lists/ItemOf.h"

namespace pino {

class IServer;
class KavrinUser;
class Questions;
class ScreenModel;

// What everybody may know of a clan: TemplateId::POPUP_CLAN_INFO.
class ClanInfoPopupView : public BaseView {
public:
    // Before this call membership is null: UpdateListeners then registers its listeners but asks
    // for nothing.
    void Init(ClanMembershipPtr clan);
    void UpdateListeners(bool toAdd) override;

private:
    void OnDetails(const ClanMembershipPtr& details);
    void OfferToApply();
    void Apply();
    Inject<ScreenModel> screens{this};
    Inject<KavrinUser> user{this};
    // May be the user's own record, in which case the values OnDetails writes are seen outside the
    // popup too.
    ClanMembershipPtr membership;
};

// The leagues it has played: TemplateId::POPUP_CLAN_HISTORY.
class ClanHistoryPopupView : public BaseView {
public:
    void Init(ClanInfoPtr newClan);
    void UpdateListeners(bool toAdd) override;

private:
    void OnReceived(const ClanHistory& history);
    // Null until Init. Its cid decides which history is accepted.
    ClanInfoPtr clan;
};

class ClanHistoryItemView : public RowOf<ClanHistoryItem> {
    void Show(const ClanHistoryItem& item) override;
};

// --- Opening them

class ClanInfoPopupCommand : public Command {
    void Execute() override;
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
};

class ClanHistoryPopupCommand : public Command {
    void Execute() override;
    Inject<World> world{this};
};

// --- Asking for what they show

class ClanRequestDetailsCommand : public Command {
    void Execute() override;
    // Gets the answer to the question put by Execute, and still reads the event data for the
    // clanInfo.
    void OnDetails(const TypedArray& answer);
    Inject<Questions> questions{this};
};

class ClanRequestHistoryCommand : public BackendRequestCommand {
    void Execute() override;
    void OnComplete(const Json& answer) override;
};

class ClanSendApplicationCommand : public BackendRequestCommand {
    void Execute() override;
    void OnComplete(const Json& answer) override;
    // Used in OnComplete only, so a failed application is not announced to it.
    Inject<IServer> server{this};
    Inject<World> world{this};
};

} // namespace pino
