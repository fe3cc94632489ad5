/*
 * Declares the popups for a clan's rules and its status text, with the commands that open them and
 * those that send the changes. ClanSettingsData links the two sides: the popup edits it as a
 * draft, and the command sends it and later copies it into the clan.
 */
#pragma once
#include <array>
#include <optional>

#include "clans/ClanDialogView.h"
#include "clans/ClanRecords.h"
#include "connection/backend/BackendRequestCommand.h"

namespace pino {

class KavrinUser;
class Questions;

// ClanEvent::SETTINGS_CHANGED: who may do what from now on.
struct ClanSettingsData {
    // Tells the command whose record to update once the backend has accepted the roles.
    ClanMembershipPtr membership;
    ClanRole roleSetting, roleInviteMembers, roleInviteGuests, roleInviteOfficers;
};

// TemplateId::POPUP_CLAN_SETTINGS
class ClanSettingsPopupView : public BaseView {
public:
    void Init(ClanMembershipPtr membership);
    void UpdateListeners(bool toAdd) override;

private:
    using Rules = std::array<ClanRole, 5>; // the own role, and who may do what
    void UpdateData();
    void ShowRules(const ClanData& clan, bool areUsable);
    // The dropdown writes into value later on, so it has to be a field of this view.
    void ShowRole(const char* dropdown, ClanRole& value, int options, bool isUsable);
    void ShowButton(const char* button, const char* term, bool isUsable);
    void OnDataChanged(const ClanMembershipPtr& changed);
    void OnClansChanged();
    void OnLeague();
    void Save() { SendForm(*this, ClanEvent::SETTINGS_CHANGED, data); }

    // The player's draft. Its roles may differ from the clan's until they are saved.
    ClanSettingsData data;
    // Empty until UpdateData first runs, which makes that first run fill the dropdowns.
    std::optional<Rules> rules; // as they are shown
    Inject<KavrinUser> user{this};
};

class ClanSettingsPopupCommand : public Command {
    void Execute() override;
    Inject<World> world{this};
};

class ClanSettingsChangedCommand : public BackendRequestCommand {
    void Execute() override;
    void OnComplete(const Json& answer) override;
    Inject<Questions> questions{this};
};

// What the clan wants to say today: TemplateId::POPUP_CHANGE_CLAN_STATUS.
class ClanChangeStatusPopupView : public ClanDialogView {
public:
    void Init(const std::string& status);
    void OnInstantiate() override;
};

class ClanChangeStatusPopupCommand : public Command {
    void Execute() override;
    Inject<World> world{this};
};

class ClanChangeStatusCommand : public BackendRequestCommand {
    void Execute() override;
    void OnComplete(const Json& answer) override;
    Inject<Questions> questions{this};
    Inject<KavrinUser> user{this};
};

} // namespace pino
