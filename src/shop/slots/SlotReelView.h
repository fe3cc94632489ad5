#pragma once
#include "runtime/draw/SpritePtr.h"
#include "runtime/layout/RecyclingList.h"
#include "shop/slots/SlotMachineData.h"

namespace pino {

// One reel: a list of pictures, of which three are in sight. A spin scrolls through the whole strip, a little beyond its
// end, and springs back. Longer strips run longer.
class SlotReelView : public Component, public IListSource {
public:
    float factor = 0.5961f; // how long spins take

    void OnInstantiate() override;
    // Shows the strip at rest, or spins through it.
    void Reload(const std::vector<SlotMachineIcon>& icons, bool init, bool autoplay);
    bool IsSpinning() const { return list->IsGliding(); }
    static double SpinSeconds(int count, bool autoplay, double factor);

    // --- Above the strip lies another picture, which is seen for a moment when the reel swings too far.
    int CellCount() override { return static_cast<int>(data.size()) + 1; }
    float CellSize(int) override { return 75; }
    std::string CellTemplate(int) override;
    void FillCell(SceneObject& cell, int index) override;

private:
    void OnStrip();

    RecyclingList* list = nullptr;
    std::vector<SpritePtr> iconSprites, data;
};

} // namespace pino
