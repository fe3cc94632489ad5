#pragma once
#include "clans/ClanRecords.h"
#include "runtime/SceneObject.h"
#include "ui/lists/FoldOutPage.h"
#include "ui/lists/ItemOf.h"
#include "wiring/Command.h"

namespace pino {

class AppConfig;
class ClanUpdateService;
class KavrinUser;

// The people of a clan by their roles, with the number of places on top. TemplateId::POPUP_CLAN_MEMBERS or
// POPUP_CLAN_MEMBERS_DESKTOP.
class ClanMembersView : public FoldOutPage {
public:
    void Init(ClanMembershipPtr newMembership);
    void UpdateListeners(bool toAdd) override;
    void FillCell(SceneObject& cell, int index) override;

protected:
    std::vector<Cell> Cells() const override;

private:
    void Build();
    void OnClansChanged();
    ClanMembershipPtr membership;
    Inject<KavrinUser> user{this};
};

// The headline of a role, with what the user may do about it.
class ClanFriendsFoldoutView : public BaseView {
public:
    void Init(ClanMembershipPtr membership, ClanRole role);
    void OnInstantiate() override;

private:
    ClanRoleChangeData toAdd, toRemove;
};

class ClanFriendView : public RowOf<ClanMemberPtr> {
public:
    ~ClanFriendView() override;

private:
    void Show(const ClanMemberPtr& newMember) override;
    void ShowMember();
    ClanMemberPtr member;
};

// How many places the clan has: officers buy and sell some.
class ClanMemberSlotsView : public RowOf<ClanMembershipPtr> {
public:
    void OnInstantiate() override;
    void UpdateListeners(bool toAdd) override;

private:
    void Show(const ClanMembershipPtr&) override { OnChanged(); }
    void OnChanged();
};

class ClanMembersPopupCommand : public Command {
    void Execute() override;
    Inject<AppConfig> config{this};
    Inject<ClanUpdateService> updates{this};
    Inject<World> world{this};
};

} // namespace pino
