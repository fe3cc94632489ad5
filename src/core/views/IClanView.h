#pragma once
#include "people/Clan.h"

namespace pino {

// A page of the clan area: house, league, search, inbox. Whoever shows it tells it right after making it, and again when
// the player turns to another of his clans, which one it is about.
class IClanView {
public:
    virtual void SetMembership(ClanMembershipPtr membership) = 0; // or none

protected:
    ~IClanView() = default;
};

} // namespace pino
