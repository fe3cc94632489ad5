#pragma once
#include "runtime/Component.h"

namespace pino::devtools {

// Brings the template test/gallery to life, which shows all widgets.
class Gallery : public Component {
public:
    void OnInstantiate() override;

private:
    void ConnectPages();
    void FillPlayers();
    void FillPickers();
    void FillLists();
    void FillGraphs();
    int chips = 20;
};

} // namespace pino::devtools
