#pragma once
#include "runtime/Component.h"

namespace pino {

// How well somebody plays: as many of the icons below it shine as he has stars. The element `stars`.
class SkillRatingView : public Component {
public:
    void SetStars(int count);
    void OnInstantiate() override { SetStars(0); } // nobody shines before it is known
};

} // namespace pino
