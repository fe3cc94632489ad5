/*
 * Checks the lists of the gallery cell by cell: sections that fold, rows of one or two players,
 * empty places, and a position that holds while data or screen change. Cells writes the visible
 * cells as one string, so a whole list is compared at once. The tests of fold-outs replace the
 * gallery's page component by their own and then fill it. MoveOut gives each list a fixed size, on
 * which the number of visible cells depends.
 */
#include "runtime/input/Toggle.h"
#include "ui/GalleryFixture.h"
#include "ui/lists/FoldOutPage.h"
#include "ui/lists/PageItemScrollerView.h"
#include "ui/lists/PlayerItem.h"

namespace pino {
namespace {

// UNLISTED is not among the sections given to Init, to see where a page puts one that it doesn't
// expect.
enum class Section { FIRST, SECOND, UNLISTED };

struct ListsTest : GalleryTest {
    static std::vector<DataItemPtr> Players(int count) {
        std::vector<DataItemPtr> items;
        for (int i = 0; i < count; ++i) {
            auto info = std::make_shared<PlayerInfo>();
            // The names start again after 26 players but the uid goes on: number 26 is another "a"
            // with the uid 26. So a page can tell players apart only by more than their names.
            info->name = std::string(1, char('a' + i % 26));
            info->uid = std::to_string(i);
            items.push_back(std::make_shared<PlayerItem>(RequestedPlayer{info}));
        }
        return items;
    }
    // The cells from the top: "[headline]", the players of a row, "-" for an empty place.
    std::string Cells(const std::string& list) {
        // Lets the list settle first, so reading the cells also moves the time on.
        driver.Run(0.3);
        std::string cells;
        auto& rows = *Find(list).GetInChildren<RecyclingList>();
        // Only what is in sight is read; a negative first index ends the loop at once.
        for (int i = rows.FirstVisible(); i >= 0 && i <= rows.LastVisible(); ++i) {
            const SceneObject& cell = *rows.Cell(i);
            if (cell.Get<FoldoutItem>()) cells += "[" + cell.GetInChildren<Text>()->GetText() + "]";
            // A cell is a headline, a row with several places, or a single item. A row gives its
            // children, so two players come out as "ab" and a half-filled row as "e-"; a headline
            // gives no items.
            const auto items = cell.Get<FoldoutItemRow>() ? cell.Children() : std::vector{rows.Cell(i)};
            for (const SceneObject* item : cell.Get<FoldoutItem>() ? std::vector<SceneObject*>() : items)
                cells += item->Get<IDataItemView>() ? item->FindDeepChild("Text_Name")->Require<Text>().GetText() : "-";
            cells += " ";
        }
        return cells;
    }
};

TEST_F(ListsTest, SectionsFoldAndFillTheirRows) {
    const auto fill = [&](FoldOutPage& page, Section id, int count, bool addPlaceHolders = false) {
        page.SetFoldOut(id, {.items = Players(count),
                             .term = "s" + std::to_string(int(id)),
                             .itemTemplate = TemplateId::FRIENDS_BROWSER_FRIEND,
                             .addPlaceHolders = addPlaceHolders});
    };
    for (const bool isMobile : {false, true}) {
        Show(3, isMobile);
        SceneObject& object = Find("FoldOuts");
        MoveOut(object, {250, 500});
        object.RemoveComponent(object.Require<FoldOutPage>()); // the gallery's has other sections
        auto& page = object.AddComponent<FoldOutPage>();
        page.Init({Section::FIRST, Section::SECOND});
        // The second section is filled before the first, yet the order given to Init decides which
        // one stands above.
        fill(page, Section::SECOND, 5);
        // Without players this section still gets one empty place, the "-" below its headline.
        fill(page, Section::FIRST, 0, true);
        EXPECT_EQ(Cells("FoldOuts"), isMobile ? "[s0] - [s1] a b c d e " : "[s0] - [s1] ab cd e- ");
        ClickText("s0");
        EXPECT_EQ(Cells("FoldOuts"), isMobile ? "[s0] [s1] a b c d e " : "[s0] [s1] ab cd e- ");
        ClickText("s1");
        fill(page, Section::SECOND, 1); // news unfold nothing
        // A section that Init didn't name goes above the others, and it starts unfolded.
        fill(page, Section::UNLISTED, 1);
        EXPECT_EQ(Cells("FoldOuts"), isMobile ? "[s2] a [s0] [s1] " : "[s2] a- [s0] [s1] ");
        // Clear also forgets what was folded: the same two sections are open again after the next
        // data.
        page.Clear();
        fill(page, Section::FIRST, 0, true);
        fill(page, Section::SECOND, 1);
        fill(page, Section::UNLISTED, 1);
        EXPECT_EQ(Cells("FoldOuts"), isMobile ? "[s2] a [s0] - [s1] a " : "[s2] a- [s0] - [s1] a- ");
        page.useFoldouts = false;
        // Setting the field alone doesn't change the cells; they are made anew here, without
        // headlines.
        page.Rebuild();
        EXPECT_EQ(Cells("FoldOuts"), isMobile ? "a - a " : "a- - a- ");
    }
}

TEST_F(ListsTest, TurnedListsKeepTheirPlaceAndWhatIsFolded) {
    Show(3, true);
    SceneObject& object = Find("FoldOuts");
    MoveOut(object, {250, 500});
    object.RemoveComponent(object.Require<FoldOutPage>());
    auto& page = object.AddComponent<FoldOutPage>();
    page.Init({Section::FIRST, Section::SECOND});
    for (const Section id : {Section::FIRST, Section::SECOND})
        page.SetFoldOut(id, {.items = Players(26), .term = "s" + std::to_string(int(id)), .itemTemplate = TemplateId::FRIENDS_BROWSER_FRIEND});
    ClickText("s0");
    object.GetInChildren<RecyclingList>()->JumpTo(18); // two headlines, and 16 players before him
    // The index of a cell can't simply be kept. With s0 folded, q is cell 18 in one column, but
    // with two columns his row is cell 10: two headlines and eight rows before it. Turning twice
    // shows that no error adds up.
    for (const bool isTurned : {false, true, false, true}) {
        world.System<Screen>().SetSize(isTurned ? Vec2{844, 390} : Vec2{390, 844});
        MoveOut(object, isTurned ? Vec2{500, 250} : Vec2{250, 500});
        EXPECT_TRUE(Cells("FoldOuts").starts_with(isTurned ? "qr " : "q r ")) << Cells("FoldOuts");
    }
}

// One column, and above all sections a row of its own.
struct OwnCellsPage : FoldOutPage {
    // Fixed to one column, so a wide screen gives the same cells as a phone.
    int Columns() const override { return 1; }
    std::vector<Cell> Cells() const override {
        std::vector<Cell> cells = FoldOutPage::Cells();
        // Put in front of the first headline, which is why the expected strings begin with "a
        // [s]".
        cells.insert(cells.begin(), Custom(TemplateId::FRIENDS_BROWSER_FRIEND, ListsTest::Players(1).front()));
        return cells;
    }
};

TEST_F(ListsTest, PagesAddCellsAndStayWhereTheyAre) {
    Show(3);
    SceneObject& object = Find("FoldOuts");
    MoveOut(object, {250, 500});
    object.RemoveComponent(object.Require<FoldOutPage>());
    // The page switches this text: off before the first data, on for an empty list, and off again
    // once there are players.
    SceneObject& noData = object.AddChild("Text_No_Data");
    auto& page = object.AddComponent<OwnCellsPage>();
    page.Init({Section::FIRST});
    page.keepsPosition = true;
    const auto fill = [&](int count) {
        page.SetFoldOut(Section::FIRST, {.items = Players(count), .term = "s", .itemTemplate = TemplateId::FRIENDS_BROWSER_FRIEND});
    };
    EXPECT_FALSE(noData.IsActive()); // nobody knows yet
    fill(0);
    EXPECT_EQ(Cells("FoldOuts"), "a [s] ");
    EXPECT_TRUE(noData.IsActive());
    fill(2);
    EXPECT_EQ(Cells("FoldOuts"), "a [s] a b ");
    EXPECT_FALSE(noData.IsActive());

    fill(1000);
    auto& list = *object.GetInChildren<RecyclingList>();
    list.JumpTo(500);
    const float position = list.Position();
    fill(999);
    EXPECT_EQ(list.Position(), position);
    // Of about a thousand cells only a few may be in sight, however long the list is.
    EXPECT_LT(list.LastVisible() - list.FirstVisible(), 15);
    const std::string inSight = Cells("FoldOuts");
    auto players = Players(999);
    // Players(999) ends with the uid 998, so the last of Players(1000), with 999, is really new.
    // As he comes in at the top, the list has to move by one row to keep the same players in
    // sight.
    players.insert(players.begin(), Players(1000).back());
    page.SetFoldOut(Section::FIRST, {.items = players, .term = "s", .itemTemplate = TemplateId::FRIENDS_BROWSER_FRIEND});
    EXPECT_EQ(Cells("FoldOuts"), inSight) << "who comes above moves nobody";

    // Nor below a finger that drags them.
    auto& input = world.System<Input>();
    const Vec2 from = world.System<Input>().PlaceOnScreen(object);
    // The distance counts from where the finger went down and not from the last move, so going
    // from 40 to 50 drags by 10.
    const auto drag = [&](float up) { input.MovePointer({from.x, from.y + up}, true), driver.Run(0.1); };
    input.PressPointer(from, PointerButton::LEFT, true);
    drag(20), drag(40);
    const float dragged = list.Position();
    players.insert(players.begin(), Players(1001).back());
    page.SetFoldOut(Section::FIRST, {.items = players, .term = "s", .itemTemplate = TemplateId::FRIENDS_BROWSER_FRIEND});
    // The height of a row is measured as the distance between two neighbouring starts, since the
    // new player pushes the list on by just that much.
    const float row = list.StartOf(4) - list.StartOf(3);
    EXPECT_NEAR(list.Position(), dragged + row, 0.1f);
    drag(50);
    EXPECT_NEAR(list.Position(), dragged + row + 10, 3) << "a canvas has other units";
    // The jump by a row must not be taken for speed of the finger, or the list would run on after
    // the release.
    EXPECT_LT(list.Area().Velocity().y, 200) << "nobody has flung it";
    input.ReleasePointer(from, PointerButton::LEFT, true);
    driver.Run(1);

    list.JumpTo(0);
    driver.Run(0.1);
    ClickText("s");
    EXPECT_EQ(Cells("FoldOuts"), "a [s] ");
}

TEST_F(ListsTest, ListsFillUpWithEmptyRows) {
    Show(3);
    MoveOut(Find("Results"), {250, 500});
    auto& list = Get<PageItemScrollerView>("Results");
    // There is room for seven rows, so three players are followed by four empty ones. A header
    // takes one of the seven places, which leaves three empty, and nine players need no filling.
    const struct {
        int items;
        TemplateId header;
        const char *cells, *headline;
    } cases[] = {{3, TemplateId::NONE, "a b c - - - - ", "Gefunden: 3"},
                 {3, TemplateId::DIVIDING_LINE, "- a b c - - - ", "Gefunden: 3"},
                 {9, TemplateId::NONE, "a b c d e f g h i ", "Gefunden: 9"}};
    for (const auto& one : cases) {
        list.SetData(Players(one.items), TemplateId::FRIENDS_BROWSER_FRIEND, one.header);
        EXPECT_EQ(Cells("Results"), one.cells);
        EXPECT_EQ(TextIn("Results/Headline"), one.headline);
        EXPECT_EQ(list.CellCount(), std::max(one.items, 7));
    }
    list.SetNoResult(TemplateId::FRIENDS_BROWSER_PLACEHOLDER_ITEM);
    // The placeholder replaces all the rows, with no filling up to seven, and the headline counts
    // 0.
    EXPECT_EQ(Cells("Results"), "- ");
    EXPECT_EQ(TextIn("Results/Headline"), "Gefunden: 0");
    SceneObject& noData = Find("Results/Text_No_Data");
    // With a 0 as the last argument the text for missing data has to follow the items: on for
    // none, off for one.
    for (const int items : {0, 1}) {
        list.SetData(Players(items), TemplateId::FRIENDS_BROWSER_FRIEND, TemplateId::NONE, 0);
        EXPECT_EQ(noData.IsActive(), items == 0);
    }
}

} // namespace
} // namespace pino
