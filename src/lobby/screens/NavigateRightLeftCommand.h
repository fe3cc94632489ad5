/*
 * Finds the current screen among the pages on offer and requests the one beside it. A screen that
 * is no page has no neighbour, so nothing is dispatched.
 */
#pragma once
#include "core/screens/ScreenModel.h"
#include "lobby/screens/LobbyPages.h"
#include "wiring/Command.h"

namespace pino {

// One page on, for keys and arrows.
class NavigateRightLeftCommand : public Command {
    void Execute() override {
        const auto pages = OfferedPages(*world);
        const auto here = std::ranges::find(pages, screens->Screen(), &LobbyPage::screen);
        if (here == pages.end()) return;
        const auto target = here - pages.begin() + (Data<Direction>() == Direction::LEFT ? -1 : 1);
        // No wrapping: with three pages LEFT from the first gives -1 and RIGHT from the last gives
        // 3; both end here.
        if (target < 0 || target >= std::ssize(pages)) return;
        dispatcher->Dispatch(ScreenEvent::SCREEN_REQUEST, pages[target].screen);
    }
    Inject<ScreenModel> screens{this};
    Inject<World> world{this};
};

} // namespace pino
