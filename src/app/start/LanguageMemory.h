#pragma once
#include <string>

#include "wiring/Inject.h"

namespace pino {

class IPreferenceStore;
class Localisation;
struct ClientSetup;

// Keeps the language that the player has chosen.
class LanguageMemory : public Injectable {
public:
    // For this start: as asked for, or chosen once, or the device's, or the game's own.
    std::string Choose() const;
    // Changes count as the player's choice from now on.
    void Follow();

private:
    void OnLanguageChanged();

    Inject<ClientSetup> setup{this};
    Inject<IPreferenceStore> preferences{this};
    Inject<Localisation> localisation{this};
};

} // namespace pino
