#pragma once

namespace pino {

class BaseContext;

void MapStart(BaseContext& context);        // from the start of the program to the login
void MapVersionCheck(BaseContext& context); // ... a step of it, as soon as there is a backend
void MapEntry(BaseContext& context);        // from a session to the first screen
void MapScenes(BaseContext& context);       // which there are, and which room on the game server leads to which
void MapArrival(BaseContext& context);      // ... and what waits for the player in the lobby
void MapNavigation(BaseContext& context);   // from screen to screen, back, and out

} // namespace pino
