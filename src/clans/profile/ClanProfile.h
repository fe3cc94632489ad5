#pragma once
#include "clans/ClanDialogView.h"
#include "clans/ClanRecords.h"
#include "connection/backend/BackendRequestCommand.h"
#include "runtime/SceneObject.h"
#include "runtime/draw/Pixels.h"

namespace pino {

class AppConfig;
class ImageUploadService;
class Questions;

// ClanEvent::SAVE_PROFILE
struct ClanProfilData {
    ClanInfoPtr clanInfo;
    ClanFocus focus = ClanFocus::FUN;
    std::string biography;
    std::shared_ptr<const Pixels> clanAvatar; // none: the clan keeps its picture
};

// How the clan presents itself: TemplateId::POPUP_CLAN_PROFILE or POPUP_CLAN_PROFILE_DESKTOP.
class ClanProfilePopupView : public ClanDialogView {
public:
    void Init(ClanMembershipPtr newMembership);
    void UpdateListeners(bool toAdd) override;
    void SetPicture(const Pixels& picked);

private:
    void Refresh();
    void OnDataChanged(const ClanMembershipPtr& changed);
    void TurnFocus(int places);
    void TurnMask(int places);
    void PaintPicture();
    void Save();

    ClanMembershipPtr membership;
    ClanFocus focus = ClanFocus::FUN;
    Pixels picked;
    std::shared_ptr<const Pixels> painted;
    int maskIndex = 0;
    bool isFocusChosen = false;
    std::string biography; // as it was filled in
    Inject<ImageUploadService> files{this};
};

class ClanProfilePopupCommand : public Command {
    void Execute() override;
    Inject<AppConfig> config{this};
    Inject<World> world{this};
};

class ClanProfilSaveCommand : public BackendRequestCommand {
    void Execute() override;
    void SendDetails();
    void OnComplete(const Json& answer) override;
    Inject<Questions> questions{this};
};

// A clan's picture: the middle of what was picked, cut out by the mask, with the overlay's colours on top.
Pixels PaintClanPicture(const Pixels& picked, const Pixels& mask, const Pixels& overlay);

} // namespace pino
