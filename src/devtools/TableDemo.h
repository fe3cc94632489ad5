#pragma once
#include "runtime/SceneObject.h"
#include "runtime/templates/ComponentTypes.h"

namespace pino::devtools {

// A table in the middle of a round, without a server, for looking at it: deals, reveals the dabb and plays, up to the
// moment that the template names.
class TableDemo : public Component {
public:
    enum class Moment { DEALING, BIDDING, DABB, TRICK, WON };

    int players = 4;
    int cards = 11; // in the own hand; all other cards are dealt too
    Moment moment = Moment::TRICK;
    std::string dialog; // opened then; see DialogDemo.h

    void OnInstantiate() override;
    void OnDestroyed() override;

private:
    Ref<SceneObject> table;
};

void RegisterTableDemo(ComponentTypes& types);

} // namespace pino::devtools
