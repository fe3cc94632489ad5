/*
 * Gives the components of the table the names by which templates can use them: five helpers add
 * whole groups, then the views of the game, its interface and its seats follow one by one. No
 * popup view is named here directly.
 */
#include "table/TableTypes.h"

#include "table/Alignment.h"
#include "table/GameUserInterface.h"
#include "table/GameView.h"
#include "table/Placement.h"
#include "table/seats/ActiveIndicatorView.h"
#include "table/seats/BetTextView.h"
#include "table/seats/BiddingReachedView.h"
#include "table/seats/BubbleView.h"
#include "table/seats/PlayersView.h"

namespace pino {

void RegisterTableTypes(ComponentTypes& types) {
    RegisterAlignmentTypes(types);
    RegisterPlacementTypes(types);
    RegisterCardTypes(types);
    RegisterStackModeTypes(types);
    RegisterStackTypes(types);
    types.Register<GameView>("GameView");
    types.Register<GameUserInterfaceView>("GameUserInterfaceView");
    types.Register<PlayersView>("PlayersView");
    types.Register<SeatPlayerView>("SeatPlayerView");
    // The only view here with attributes of its own: templates may set both tints, which go into
    // the members through these pointers.
    types.Register<ActiveIndicatorView>("ActiveIndicatorView")
        .Attribute("hurryTint", &ActiveIndicatorView::hurryTint)
        .Attribute("pausedTint", &ActiveIndicatorView::pausedTint);
    types.Register<BiddingReachedView>("BiddingReachedView");
    types.Register<BubbleView>("BubbleView");
    types.Register<BetTextView>("BetTextView");
}

} // namespace pino
