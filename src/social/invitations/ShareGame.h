#pragma once
#include "integrations/social/IShareDialog.h"
#include "wiring/Command.h"

namespace pino {

class AppConfig;
class KavrinShare;
class Localisation;
class World;
struct ClientSetup;
struct Pixels;

// For ProfileEvent::SHARE: a picture of the game with an invitation, for whomever the player likes. Desktops show the
// game's page in the social network's dialog, if there is one.
class ShareGameCommand : public Command {
public:
    void Execute() override;

private:
    void OnDialogEnded(IShareDialog::Result result);
    void OnPicture(const Pixels& picture);
    Inject<AppConfig> config{this};
    Inject<IShareDialog> dialog{this}; // or none
    Inject<KavrinShare> share{this};
    Inject<ClientSetup> setup{this};
    Inject<Localisation> texts{this};
    Inject<World> world{this};
};

} // namespace pino
