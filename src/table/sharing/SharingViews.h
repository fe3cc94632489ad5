#pragma once
#include "game/round/RoundEndData.h"
#include "runtime/Component.h"

namespace pino {

// Fill the pictures that players send to others, and draw them two seconds later: by then there are the avatars. See
// CanvasToPngView.
class SharingGameResultView : public Component {
public:
    // The best first; `ownRank` is the user's index.
    void Init(const CardPlayers& players, int ownRank);
};

class SharingRoundResultView : public Component {
public:
    void Init(const std::vector<RoundEndPlayerData>& teams);
};

} // namespace pino
