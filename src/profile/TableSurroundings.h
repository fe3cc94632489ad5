/*
 * Implements the table's interface with injected services, so that table code depends on
 * ITableSurroundings alone.
 */
#pragma once
#include "game/table/TableSurroundings.h"
#include "wiring/Inject.h"

namespace pino {

class AppConfig;
class CookieService;
class IServer;
class KavrinUser;

class TableSurroundings : public ITableSurroundings, public Injectable {
public:
    std::string UserId() const override;
    void CountRound() override;
    void ResetMessageCounter() override;
    float ChipsTribute() const override;
    CardSortMode SortMode() const override;

private:
    // Forward declarations suffice for these members here; the source file includes the full
    // types.
    Inject<AppConfig> config{this};
    Inject<CookieService> cookies{this};
    Inject<IServer> server{this};
    Inject<KavrinUser> user{this};
};

} // namespace pino
