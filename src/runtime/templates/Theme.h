#pragma once
#include <map>
#include <string>

#include "runtime/World.h"
#include "runtime/templates/TemplateNode.h"

namespace pino {

// The looks of the client, from assets/theme.xml: colours by role, and styles: named bundles of attributes.
class Theme : public WorldSystem {
public:
    explicit Theme(World& world);
    void OnPhase(Phase) override {}

    // "accent", or "accent/0.5" for a transparent one. Throws when there is none of this name.
    Color GetColor(std::string_view role) const;
    // Gives the element what its style says, and it does not say itself. Without a name: what all of its kind share.
    void ApplyStyle(TemplateNode& element, const std::string& name) const;

private:
    std::map<std::string, Color, std::less<>> colors;
    std::map<std::string, TemplateNode, std::less<>> styles;
};

} // namespace pino
