#pragma once
#include <string>

#include "runtime/text/GlyphGraphic.h"

namespace pino {

// A sign of the icon font, as large as its object's rectangle allows, in the colour of the tint.
class Icon : public GlyphGraphic {
public:
    // Such as "times", "cog" or "user"; empty for none. Throws when there is no such sign.
    void SetIcon(const std::string& newName);
    const std::string& GetIcon() const { return name; }

protected:
    void BuildGlyphs(Mesh& mesh) override;

private:
    std::string name;
    Fonts::Shape shape{};
};

} // namespace pino
