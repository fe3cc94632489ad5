#pragma once
#include "runtime/layout/Groups.h"

namespace pino {

enum class Orientation { PORTRAIT, LANDSCAPE };

// A column on phones that are held upright, a row everywhere else; or the other way round.
class DynamicLayoutGroup : public LineGroup {
public:
    DynamicLayoutGroup() : LineGroup(false) {}
    void SetVerticalWhen(Orientation orientation);
    void SetVerticalOnDesktop(bool isColumn);
    void OnInstantiate() override;

private:
    void Turn();
    Orientation verticalWhen = Orientation::PORTRAIT;
    bool isVerticalOnDesktop = false;
};

} // namespace pino
