#pragma once
#include "clans/ClanRecords.h"
#include "connection/backend/BackendRequestCommand.h"
#include "core/views/IClanView.h"
#include "ui/lists/ItemOf.h"

namespace pino {

// Finds clans by name or tag; at first it lists all. Beside it in the template are a `search-bar` and the results, a
// PageItemScrollerView. On phones and desktops alike, and as a popup.
class ClanSearchView : public BaseView, public IClanView {
public:
    int slots = 0; // rows that are always there

    void OnInstantiate() override;
    void UpdateListeners(bool toAdd) override;
    void SetMembership(ClanMembershipPtr) override {} // it shows all clans

private:
    void Search(const std::string& text);
    void SetClans(const FoundClans& found);
    std::string search; // the last one
};

class ClanItemView : public RowOf<ClanMembershipPtr> {
public:
    void OnInstantiate() override;

private:
    void Show(const ClanMembershipPtr& clan) override;
};

class ClanSearchCommand : public BackendRequestCommand {
    void Execute() override;
    void OnComplete(const Json& answer) override;
    Inject<World> world{this};
};

} // namespace pino
