#pragma once
#include <span>

#include "runtime/layout/RecyclingList.h"
#include "tournaments/leagues/LeagueRequests.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class KavrinButton;
class KavrinDropDown;
struct LeagueEloScoreData;

// A ranking to choose, with the terms that explain it.
struct LeagueKind {
    LeagueMode mode;
    const char* toggle;
    const char* name;
    const char* about; // what counts; none where the name says it
    const char* value; // the headlines of its columns
    const char* place;
};

// Rankings to choose from, and the chosen one page by page. Desktops have a toggle for each, phones "Dropdown_Category".
class LeagueView : public BaseView, public IListSource {
public:
    Signal<LeagueRequestData> onPageRequest;
    Signal<LeagueSharingData> onShareLeague;
    Signal<LeagueMode> onNotRanked;
    Signal<> onShown;

    void OnInstantiate() override;
    void OnShown() override;
    void OnRectChanged() override;
    void OnModeChanged(int index); // among those that are offered
    // Whatever comes too late, for a ranking that is no longer the chosen one, is left out.
    virtual void SetData(std::shared_ptr<const LeagueData> page);
    void OnRequestFailed(const LeagueRequestData& failed);

    void SetFriendsCount(int count); // the ranking among them follows

    int CellCount() override { return data ? int(data->items.size()) : 0; }
    float CellSize(int) override { return 45; }
    std::string CellTemplate(int index) override;
    void FillCell(SceneObject& cell, int index) override;

protected:
    virtual std::span<const LeagueKind> Kinds() const;
    virtual int Cid() const { return 0; }
    void Offer(std::vector<const LeagueKind*> kinds);
    void ChooseAgain(); // the same ranking, or the first one when it is no longer offered
    LeagueMode Mode() const { return mode; }

private:
    void Choose(const LeagueKind& kind);
    void Request(int page);
    void KeepPage();
    void Clear();
    void OnClickMyRank();
    void OnShareLeague();
    void ShowPageButtons();
    bool IsMine(const LeagueItem& item) const; // where clans are ranked: of the one that the page shows
    int MyRow() const;                         // -1: none
    bool IsInSight(int row) const;
    void GoToMyRow(int row);
    Routine OfferButtons();
    void OnCellShown(SceneObject& cell, int row);

    bool isMobile = false, isWide = false; // as many columns as there is room for
    int friendsCount = 0;
    LeagueMode mode = LeagueMode::NONE;
    std::vector<const LeagueKind*> offered;
    std::shared_ptr<const LeagueData> data;
    int currentPage = 0, totalPages = 0;
    std::optional<LeagueRequestData> awaited;
    RecyclingList* list = nullptr;
    KavrinButton *leftButton = nullptr, *rightButton = nullptr, *myRankButton = nullptr, *shareButton = nullptr;
    KavrinDropDown* categories = nullptr; // on phones
    RoutineHandle offering;
};

class LeagueMediator : public BaseMediator<LeagueView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnPageRequest(const LeagueRequestData& request);
    void OnShareLeague(const LeagueSharingData& place);
    void OnNotRanked(LeagueMode mode);
    void OnRating(const LeagueEloScoreData& rating);
    void RequestRating();
    void CountFriends();
    void OnShop();

    Inject<KavrinUser> user{this};
};

// One place in a ranking, of a player or a clan.
class LeagueItemView : public Component {
public:
    void Init(const LeagueItem& item, bool isMine);
};

// "Text_Elo_Value" and "Text_Points_Value" below `place`, and whether they have risen since the player began today.
void ShowRating(const SceneObject& place, const LeagueEloScoreData& rating, int decimalsOfPoints);

} // namespace pino
