#pragma once
#include "wiring/Command.h"

namespace pino {

class KavrinShare;
class Localisation;
class World;
struct Pixels;

// For ProfileEvent::SHARE: a picture of the game with an invitation, for whomever the player likes.
class ShareGameCommand : public Command {
public:
    void Execute() override;

private:
    void OnPicture(const Pixels& picture);
    Inject<KavrinShare> share{this};
    Inject<Localisation> texts{this};
    Inject<World> world{this};
};

} // namespace pino
