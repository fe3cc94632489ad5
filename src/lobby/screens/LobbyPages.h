#pragma once
#include <string_view>
#include <vector>

#include "core/assets/AssetIds.h"
#include "events/ScreenEvent.h"

namespace pino {

class PopupModel;
class ScreenModel;
class World;

// One screen of the lobby.
struct LobbyPage {
    AppScreen screen;
    TemplateId mobile, desktop; // the same when there is only one
    std::string_view tab;       // the button in the lobby's frame that leads to it
    std::string_view badge;     // the text on it that tells what is new
};

// Those that are there, from the left: a page is offered as soon as its template exists.
std::vector<LobbyPage> OfferedPages(World& world);

bool HasPage(World& world, AppScreen screen);

// Neither a table nor a popup covers the whole lobby.
bool IsLobbyVisible(const ScreenModel& screens, const PopupModel& popups);

} // namespace pino
