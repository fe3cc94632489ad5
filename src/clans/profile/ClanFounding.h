/*
 * Declares the popup that asks for a clan's name and tag, and the two commands that found or
 * rename a clan with them. The popup only collects and sends the names, while prices, checks and
 * requests are the commands' part.
 */
#pragma once
#include "clans/ClanDialogView.h"
#include "clans/ClanRecords.h"
#include "connection/backend/BackendRequestCommand.h"
#include "connection/backend/MembershipCommand.h"
#include "events/ClanEvent.h"
#include "runtime/SceneObject.h"

namespace pino {

class AppConfig;
class IServer;
class KavrinUser;
class Questions;
class ScreenModel;
struct WelcomeData;

// Asks for a clan's name and tag: TemplateId::POPUP_CLAN_CREATION for a new clan, POPUP_CLAN_RENAME for the own one.
class ClanCreationPopupView : public ClanDialogView {
public:
    // Whoever makes the popup sets it before listeners are added, as UpdateListeners, MayAct and
    // Submit all go by it.
    bool isRenaming = false;
    void OnInstantiate() override;
    void UpdateListeners(bool toAdd) override;

private:
    bool MayAct() const override;
    void Submit();
    void OnDataChanged(const ClanMembershipPtr& clan);
    // What was last submitted, trimmed. It tells whether a changed clan already bears the wanted
    // names.
    ClanNames sent;
};

class ClanCreationCommand : public MembershipCommand {
    void Execute() override;
    void Found();
    void OnComplete(const Json& answer) override;
    void ShowHouse();
    Inject<AppConfig> config{this};
    Inject<ScreenModel> screens{this};
    Inject<Questions> questions{this};
    Inject<IServer> server{this};
    Inject<KavrinUser> user{this};
    Inject<WelcomeData> welcome{this};
};

class ClanRenameCommand : public BackendRequestCommand {
    void Execute() override;
    void Rename();
    void OnComplete(const Json& answer) override;
    int Costs() const;
    // The price the player was last shown. Rename goes on only while it still equals Costs().
    int costsAsked = 0;
    Inject<KavrinUser> user{this};
    Inject<WelcomeData> welcome{this};
    Inject<World> world{this};
};

} // namespace pino
