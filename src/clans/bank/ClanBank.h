#pragma once
#include "clans/ClanDialogView.h"
#include "clans/ClanRecords.h"
#include "connection/backend/BackendRequestCommand.h"
#include "runtime/SceneObject.h"
#include "ui/lists/ItemOf.h"

namespace pino {

class AppConfig;
struct WelcomeData;

// What went into the clan's bank and out of it, and how much there was: TemplateId::POPUP_CLAN_BANKING or
// POPUP_CLAN_BANKING_DESKTOP. The bar below the graph picks a booking.
class ClanBankingPopupView : public ClanDialogView {
public:
    void Init(ClanMembershipPtr newMembership);
    void UpdateListeners(bool toAdd) override;

private:
    void SetItems(const ClanTransactionsData& newPage);
    void DrawGraph();
    void OnDataChanged();
    void ShowRole();
    void ShowParts(bool isThere);
    void Request(int number);
    void Pick(float value);
    void WriteValues(int index);
    void ShowBalance(int chips);
    bool MayAct() const override { return user->GetClan(membership->clanInfo->cid) != nullptr; } // guests may look, too

    ClanMembershipPtr membership;
    ClanTransactionsData page;
    int awaited = 0; // the page that he has turned to
    int firstPage = 0; // some services count from 1
};

class ClanTransactionItemView : public RowOf<ClanTransactionPtr> {
    void Show(const ClanTransactionPtr& booking) override;
};

class ClanBankingPopupCommand : public Command {
    void Execute() override;
    Inject<AppConfig> config{this};
    Inject<World> world{this};
};

class ClanTransactionsRequestCommand : public BackendRequestCommand {
    void Execute() override;
    void OnComplete(const Json& answer) override;
    Inject<World> world{this};
};

// One more place for a member, or one less.
class ClanMemberSlotCommand : public BackendRequestCommand {
protected:
    int Slots() const { return Data<ClanMembershipPtr>()->clanData.memberSlots; }
    void Ask(const char* term, int chips);
    void OnComplete(const Json& answer) override;
    Inject<WelcomeData> welcome{this};
    Inject<World> world{this};

private:
    void OnConfirm();
    virtual void Trade() = 0;
    virtual const char* SuccessTerm() const = 0;
    int slotsAsked = 0;
};

class ClanBuyMemberSlotCommand : public ClanMemberSlotCommand {
    void Execute() override;
    void Trade() override;
    void OnError(int errorCode) override;
    int Price() const;
    const char* SuccessTerm() const override { return "lang/clan/message/purchase_success"; }
};

class ClanSellMemberSlotCommand : public ClanMemberSlotCommand {
    void Execute() override;
    void Trade() override;
    const char* SuccessTerm() const override { return "lang/clan/message/sale_success"; }
};

} // namespace pino
