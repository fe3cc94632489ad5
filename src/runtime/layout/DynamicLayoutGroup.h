#pragma once
#include "runtime/layout/Groups.h"

namespace pino {

// A column on phones that are held upright, a row everywhere else.
class DynamicLayoutGroup : public LineGroup {
public:
    DynamicLayoutGroup() : LineGroup(false) {}
    void OnInstantiate() override;

private:
    void Turn();
};

} // namespace pino
