#pragma once
#include "runtime/Component.h"
#include "runtime/Routine.h"
#include "runtime/layout/RecyclingList.h"

namespace pino::devtools {

// Everything the runtime can do on one screen: a form, cards in flight and a long list. It serves for looking at the
// theme and for measuring.
class ProofScreen : public Component, public IListSource {
public:
    void OnInstantiate() override;
    void OnShown() override;

    int CellCount() override { return 10'000; }
    float CellSize(int) override { return 40; }
    std::string CellTemplate(int) override { return "test/proof_row"; }
    void FillCell(SceneObject& cell, int index) override;

private:
    Routine Fly();
    Vec2 PlaceOf(int card) const;

    std::vector<SceneObject*> cards; // live as long as this object
};

} // namespace pino::devtools
