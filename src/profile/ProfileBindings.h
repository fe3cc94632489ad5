#pragma once

namespace pino {

class BaseContext;
class ComponentTypes;

void MapProfile(BaseContext& context);  // what the player is and has, for all scenes
void MapLevelBar(BaseContext& context); // for each context that has one
void MapLevelUp(BaseContext& context);  // shown where the player comes to rest
void MapDecksView(BaseContext& context); // for each context that shows them
void MapItems(BaseContext& context);      // what levels unlock, and the choice of it, in the lobby
void MapOwnProfile(BaseContext& context); // the player's page and his account, in the lobby
void RegisterProfileTypes(ComponentTypes& types);

} // namespace pino
