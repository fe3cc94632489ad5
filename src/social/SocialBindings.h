#pragma once

namespace pino {

class BaseContext;
class ComponentTypes;

// Friends, clans and chat.
void MapSocial(BaseContext& context);
void MapFriends(BaseContext& context); // the lobby's screen
void MapTableChat(BaseContext& context);
void RegisterSocialTypes(ComponentTypes& types);

} // namespace pino
