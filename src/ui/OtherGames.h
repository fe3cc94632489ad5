#pragma once
#include <string>
#include <vector>

#include "runtime/Component.h"

namespace pino {

class Localisation;

// The house's other games, as the texts name them in "game/family".
std::vector<std::string> OtherGames(const Localisation& texts);

// Fills its object with them: each with its icon, and the way to it. Without any the object is not shown.
class OtherGamesView : public Component {
public:
    void OnInstantiate() override;

private:
    void Add(const std::string& game);
};

} // namespace pino
