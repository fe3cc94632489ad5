#pragma once
#include <string>

#include "runtime/Component.h"
#include "runtime/SceneObject.h"

namespace pino {

// Phones that lie are so low that each row counts. There its object leaves its own row and stands in another one: the nearest
// above it in the tree that bears the name.
class BesideRow : public Component {
public:
    std::string row = "Beside_Headline";
    std::string hides; // the name of what is not there while it is away, such as the line to the next row

    void OnInstantiate() override;
    void OnShown() override { Place(); }

private:
    void Place();
    void ShowHidden(bool isShown);
    Ref<SceneObject> gap; // while it is away: keeps its place
};

} // namespace pino
