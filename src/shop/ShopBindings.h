#pragma once

namespace pino {

class BaseContext;
class ComponentTypes;

void MapShop(BaseContext& context);       // what sells, in every scene
void MapShopScreen(BaseContext& context); // what is seen of it in the lobby
void RegisterShopTypes(ComponentTypes& types);

} // namespace pino
