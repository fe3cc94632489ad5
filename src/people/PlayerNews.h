#pragma once
#include <string>
#include <unordered_map>

#include "people/PlayerInfo.h"
#include "runtime/World.h"

namespace pino {

// Who has got another name or picture since the login, and what the user's clans are called now. Lists that were read
// before know nothing of it: whoever shows somebody asks here.
class PlayerNews : public WorldSystem {
public:
    using WorldSystem::WorldSystem;
    void OnPhase(Phase) override {}

    void Add(const PlayerInfo& newest);
    void Add(const ClanInfoPtr& newest);
    void Forget(int cid) { clans.erase(cid); } // nobody tells of this clan any more
    // The player at this device: his clan and his premium time are known here first.
    void SetUser(std::shared_ptr<PlayerInfo> newUser);
    void Forget(); // what is read from now on is newer
    // Grows with each of them.
    int Count() const { return count; }
    // For pictures of the game that may be published: all people but this one bear invented names, and letters as pictures.
    // Empty: those who are read from now on are themselves again.
    void Disguise(std::string exceptUid);
    void ApplyTo(PlayerInfo& player) const;
    void ApplyTo(ClanInfo& clan) const;

private:
    struct Look {
        std::string name, avatarUrl;
    };
    std::unordered_map<std::string, Look> looks; // by uid
    std::unordered_map<int, ClanInfoPtr> clans;  // by cid
    std::shared_ptr<PlayerInfo> user;
    int count = 0;
    std::string undisguised; // empty: all
};

} // namespace pino
