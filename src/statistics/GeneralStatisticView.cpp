/*
 * Shows the rounds of a page twice, as a list and as three curves over the same data, and keeps
 * the two in step. SetData stores the rounds, fills list and graphs, and puts the scrollbar at its
 * right end. Moving the scrollbar picks a round, and from there the list jumps to it, its row is
 * marked, and marker and figures follow. Rounds are counted from the newest, which is 0, while the
 * graphs run from old to new, so each crossing between them turns the order round.
 */
#include "statistics/GeneralStatisticView.h"

#include "events/StatisticEvent.h"
#include "runtime/World.h"
#include "runtime/layout/ScrollBar.h"
#include "runtime/templates/Theme.h"
#include "runtime/text/Localisation.h"
#include "statistics/RoundViews.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"
#include "ui/graphs/LineGraph.h"
#include "ui/lists/DataItem.h"
#include "ui/players/ShowPlayer.h"

namespace pino {

// A single round stands at the right, too, where the newest is.
static Vec2 RangeOf(std::size_t rounds) { return {rounds > 1 ? 1.f : 0.f, std::max(1.f, float(rounds))}; }

void GeneralStatisticView::OnInstantiate() {
    const auto graph = [&](const char* name) { return RequireChild(Object(), name).GetInChildren<LineGraph>(); };
    experience = graph("Graph_Experience");
    chips = graph("Graph_Chips");
    league = graph("Graph_League");
    marker = graph("Graph_Marker");
    scroller = Object().GetInChildren<RecyclingList>();
    graphScrollbar = &RequireChild(Object(), "Graph_Scrollbar").Require<ScrollBar>();
    graphScrollbar->onValueChanged.AddListener(this, &GeneralStatisticView::OnGraphScrolled);
}

void GeneralStatisticView::Init(const std::shared_ptr<PlayerInfo>& player) { ShowPlayer(Object(), player); }

// The data has to be stored before the list reloads, because the list asks this view for its
// cells. No row is marked until the scrollbar picks one.
void GeneralStatisticView::SetData(const StatisticDataPtr& newData) {
    data = newData;
    selected = -1;
    scroller->SetSource(*this);
    scroller->Reload();

    // The newest round is the first of the list and stands at the right.
    const auto& items = data->items;
    const auto draw = [&](LineGraph& graph, const char* role, auto value) {
        LineGraph::Line line{.color = GetWorld().System<Theme>().GetColor(role)};
        // Reads the list backwards: of three rounds, items[2] lands at x = 1 and items[0] at x =
        // 3.
        for (std::size_t i = 1; i <= items.size(); ++i) line.points.push_back({float(i), float(value(items[items.size() - i]))});
        graph.SetRange(RangeOf(items.size()));
        graph.SetLines({std::move(line)});
    };
    draw(*experience, "positive", [](const StatisticItem& item) { return item.Experience(); });
    draw(*chips, "accent", [](const StatisticItem& item) { return item.chips; });
    draw(*league, "graph-blue", [](const StatisticItem& item) { return item.leagueScore; });
    RequireChild(Object(), "Header_Replay").SetActive(std::ranges::any_of(items, &StatisticItem::replayAvailable));
    ShowValues(0);
    // The right end stands for round 0, the one whose values have just been shown.
    graphScrollbar->SetValue(1);
}

// The round must not be negative. One past the end, as with an empty page, shows the values of a
// default item and no marker.
void GeneralStatisticView::ShowValues(int round) {
    const auto& items = data->items;
    const bool isThere = round < int(items.size());
    const StatisticItem item = isThere ? items[std::size_t(round)] : StatisticItem();
    const Culture& culture = GetWorld().System<Localisation>().GetCulture();
    SetLabelText(Object(), "Experience_Value", culture.Number(item.Experience(), 2));
    SetLabelText(Object(), "Chips_Value", culture.Number(item.chips, 2));
    SetLabelText(Object(), "League_Value", culture.Number(item.leagueScore));
    // The same turn as for the curves: of five rounds, round 0 stands at 5 and round 4 at 1. The
    // range must also be that of the curves, or the marker would miss its point.
    const float x = float(items.size()) - float(round);
    marker->SetRange(RangeOf(items.size()));
    marker->SetLines({});
    if (isThere) marker->SetLines({{{{x, 0}, {x, 1}}, GetWorld().System<Theme>().GetColor("quiet"), {}, 1, 0}});
}

void GeneralStatisticView::OnGraphScrolled(float value) {
    const int count = int(data->items.size());
    if (count == 0) return;
    // With five rounds, 1 gives 4 - 4 = 0, the newest, and 0 gives 4, the oldest. A value of 0.6
    // gives 2.4, rounded to 2, and so round 2.
    selected = count - 1 - int(std::nearbyint(float(count - 1) * value));
    // The last two rows end the list.
    const ListAim aim = selected == count - 1 ? ListAim{1, 1} : selected == count - 2 ? ListAim{0.75f, 1} : ListAim{0.5f, 0.5f};
    scroller->JumpTo(selected, aim);
    // The mark is set while a cell is filled, so the rows in view have to be filled again to move
    // it.
    scroller->RefreshCells();
    ShowValues(selected);
}

std::string GeneralStatisticView::CellTemplate(int) { return PathOf(TemplateId::STATISTIC_ITEM); }

void GeneralStatisticView::FillCell(SceneObject& cell, int index) {
    cell.Require<StatisticItemView>().Init(data->items[std::size_t(index)], index == selected);
}

// --- A row

void StatisticItemView::OnInstantiate() {
    // The handlers are added once and read the ids at the moment of the press, so they speak for
    // whatever round Init gave the row last.
    const auto button = [&](const char* name) -> KavrinButton& { return RequireChild(Object(), name).Require<KavrinButton>(); };
    button("Button_Table").onClick.AddListener(this, [this] {
        dispatcher->Dispatch(StatisticEvent::TABLE_STATISTIC_REQUESTED, tableId);
    });
    button("Button_Replay").onLinkClick.AddListener(this, [this] { dispatcher->Dispatch(StatisticEvent::REPLAY_REQUESTED, roundId); });
}

// Mark and replay button are set either way, on or off, so that nothing stays behind when the row
// is given another round.
void StatisticItemView::Init(const StatisticItem& item, bool isSelected) {
    tableId = item.tableId;
    roundId = item.roundId;
    ShowRound(Object(), item);
    RequireChild(Object(), "Image_Selected").SetActive(isSelected);
    RequireChild(Object(), "Button_Replay").SetActive(item.replayAvailable);
}

} // namespace pino
