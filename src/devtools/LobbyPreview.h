#pragma once
#include "lobby/tables/GamelistEntry.h"
#include "runtime/Component.h"

namespace pino::devtools {

// Fills the lobby's views below it with tables, for looking at them without a server.
class LobbyPreview : public Component {
public:
    void OnFirstShown() override;

private:
    std::vector<GamelistEntryPtr> entries;
};

} // namespace pino::devtools
