#pragma once
#include "runtime/draw/Graphic.h"

namespace pino {

// Takes the pointer without showing anything: for blockers and for objects without a picture of their own.
class PointerArea : public Graphic {
public:
    PointerArea() { SetTakesPointer(true); }

protected:
    void BuildMesh(Mesh&) override {}
};

} // namespace pino
