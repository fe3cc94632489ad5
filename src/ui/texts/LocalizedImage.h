#pragma once
#include <string>

#include "runtime/Component.h"

namespace pino {

// Shows the player's language in the Image on the same object: "logos/title" is the picture logos/title_de,
// or logos/title_en where there is none of the language.
class LocalizedImage : public Component {
public:
    void SetSprite(std::string newName);

    void OnInstantiate() override;
    void OnDestroyed() override;

private:
    void Refresh();
    std::string name;
};

} // namespace pino
