#pragma once
#include <string>
#include <vector>

#include "runtime/draw/Graphic.h"

namespace pino {

class Text;

// Shares of a whole, clockwise from the top. Slices bear their names where these fit; the legend beside the graph has all
// of them, with their shares.
class PieGraph : public Graphic {
public:
    struct Slice {
        float value; // the shares are made from these; none below 0
        Color color;
        std::string name = {}; // may have several lines
    };

    void SetSlices(std::vector<Slice> newSlices);
    float Share(std::size_t slice) const; // 0 to 1

    void OnInstantiate() override;
    void OnRectChanged() override { Arrange(); }

protected:
    void BuildMesh(Mesh& mesh) override;

private:
    void Arrange();
    float Radius() const;

    std::vector<Slice> slices;
    std::vector<Text*> labels;
};

} // namespace pino
