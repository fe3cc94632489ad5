#pragma once
#include "runtime/input/Toggle.h"

namespace pino {

// The client's toggle, with its sounds: the elements `toggle`, `checkbox` and `tab`.
class KavrinToggle : public Toggle {
public:
    void OnPointerEnter(const PointerEvent& event) override;

protected:
    void Use() override;
};

} // namespace pino
