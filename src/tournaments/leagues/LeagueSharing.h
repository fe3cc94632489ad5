#pragma once
#include "people/League.h"
#include "runtime/Component.h"
#include "wiring/Command.h"

namespace pino {

class KavrinShare;
class KavrinUser;
class Localisation;
class World;
struct Pixels;

// Fills the picture of a player's or a clan's place in a ranking, and draws it.
class SharingLeagueResultView : public Component {
public:
    void Init(const LeagueSharingData& place);
};

// LobbyButtonEvent::SHARE_LEAGUE and ClanEvent::SHARE_LEAGUE. One picture of a kind at a time.
class SharingLeagueResultCommand : public Command {
    void Execute() override;
    void OnPicture(const Pixels& picture);
    std::string Message() const;

    Inject<KavrinShare> share{this};
    Inject<KavrinUser> user{this};
    Inject<Localisation> texts{this};
    Inject<World> world{this};
    LeagueSharingData place;
};

} // namespace pino
