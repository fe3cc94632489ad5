/*
 * Feeds one Leveling object with server data and checks the level, experience, items and selection
 * it derives. A level is set through SetLevel or ReadLogin before progress is added, because
 * progress is counted from there. AddProgress queues the outcome of a table; ApplyProgress or the
 * routine of a LevelBarView then brings it into effect or on show.
 */
#include <nlohmann/json.hpp>

#include "app/ViewTypes.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "profile/levels/LevelBarView.h"
#include "profile/levels/Leveling.h"
#include "runtime/templates/Templates.h"
#include "runtime/text/Text.h"
#include "wiring/WiringFixture.h"

namespace pino {
namespace {

// Both types are bound as singletons, so the reference stays valid after the pointer it was taken
// from is gone.
struct LevelingTest : WiringTest {
    Leveling& leveling = *Start("levels", [](TestContext& context) {
                              context.Bind<KavrinUser>().ToSingleton();
                              context.Bind<Leveling>().ToSingleton();
                          }).GetInstance<Leveling>();
};

TEST_F(LevelingTest, ItemsFollowTheLevel) {
    // A missing key falls back to a default, here tbl_2 for the table, while a card back sent as
    // empty text stays empty.
    leveling.Read(Json{{"card_back", ""}, {"avt_frame", "avtf_1_1"}});
    EXPECT_EQ(leveling.selectedTableId, "tbl_2");
    EXPECT_EQ(leveling.selectedCardBackId, "");
    const auto item = [](const char* id, int level, LevelItemType type, int secret = 0) {
        return LevelItem::Read({id, Short(level), Short(type), Byte(secret)});
    };
    using enum LevelItemType;
    leveling.SetLevel(7, 100);
    // At level 7 the list comes out sorted by level: 6, 7, 7, 8. tbl_7 precedes cb_7 although it
    // was added later, the avatar shape is left out, and the second cb_7 with level 1 does not
    // replace the first.
    leveling.AddLevelItems({item("cb_8", 8, CARD_BACK, 1), item("cb_7", 7, CARD_BACK, 2), item("avts_1", 1, AVATAR_SHAPE),
                            item("tbl_7", 7, TABLE), item("avtf_1_1", 6, AVATAR_FRAME), item("cb_7", 1, CARD_BACK)});
    std::vector<std::string> items;
    for (const LevelItem& each : leveling.Items())
        items.push_back(each.id + (each.isUnlocked ? " open" : "") + (each.isNew ? " new" : "") +
                        (each.isSecret ? " secret" : "") + (each.isSelected ? " selected" : ""));
    EXPECT_EQ(items, (std::vector<std::string>{"avtf_1_1 open selected", "tbl_7 open new", "cb_7 open new", "cb_8 secret"}));

    // Selection is kept per kind: cb_8 displaces cb_7 and leaves the frame alone. It can be
    // selected although it opens at level 8.
    leveling.SelectItem(*leveling.FindItem("cb_7"));
    leveling.SelectItem(*leveling.FindItem("cb_8"));
    EXPECT_FALSE(leveling.FindItem("cb_7")->isSelected);
    EXPECT_TRUE(leveling.FindItem("avtf_1_1")->isSelected);
    EXPECT_EQ(leveling.selectedCardBackId, "cb_8");
    leveling.Read(Json::object()); // a new login: the frame was never saved
    leveling.SetLevel(7, 100);
    EXPECT_FALSE(leveling.FindItem("avtf_1_1")->isSelected);
    for (const auto& [frame, shape] : {std::pair("avtf_3_1", "avts_3"), {"avtf_0_0", "avts_0"}, {"", "avts_0"}}) EXPECT_EQ(ShapeOf(frame), shape);
}

TEST_F(LevelingTest, ExperienceOfATable) {
    leveling.SetLevel(3, 100);
    const TypedArray levelUp{Short(4), Int(250), Int(500),
                             TypedArray{Value(TypedArray{"avts_2", Short(3)}), TypedArray{"cb_4", Short(2)}}};
    const auto progress = [](Value levelUps) {
        return LevelProgress::Read({Int(10), Int(5), Short(100), Int(60), Short(4), Int(40), Int(20), levelUps});
    };
    leveling.AddProgress(progress(TypedArray{Value(levelUp)}));
    const LevelProgress& queued = leveling.Progress().back();
    EXPECT_EQ(queued.previousEndXp, 100);
    // One of the two items sent with level 4 is dropped. The data gives them an id and a type but
    // no level, hence unknownLevel.
    ASSERT_EQ(queued.levelUps[0].unlockedItems.size(), 1u);
    EXPECT_EQ(queued.levelUps[0].unlockedItems[0].level, LevelItem::unknownLevel);
    leveling.ApplyProgress();
    EXPECT_EQ(leveling.Level(), 4);
    EXPECT_EQ(leveling.EndXp(), 250);
    EXPECT_EQ(leveling.CurrentXp(), 40);
    EXPECT_TRUE(progress(nullptr).levelUps.empty());
}

// Called to the next table before the lobby has celebrated, and then to another device.
TEST_F(LevelingTest, WhatTheLobbyHasNotShownCountsAlready) {
    leveling.SetLevel(3, 100);
    leveling.AddProgress({.currentXp = 40, .levelUps = {{4, 250, 0, {}}}});
    leveling.AddProgress({.currentXp = 60, .levelUps = {}});
    // Nothing has been applied yet, but the second entry starts where the first one ends: level 4
    // with 40 of 250, not level 3.
    const LevelProgress& second = leveling.Progress().back();
    EXPECT_EQ(std::tuple(second.previousLevel, second.previousXp, second.previousEndXp), std::tuple(4, 40, 250));

    leveling.ReadLogin({{"level", TypedArray{Short(6), Int(5), Int(0), Int(400), Short(50)}}, {"settings", TypedArray{"tbl_1", "cb_1"}}});
    // The login replaces level and experience but keeps the level-up still waiting to be
    // celebrated, which is handed out once.
    EXPECT_EQ(leveling.TakeLevelUp()->level, 4);
    EXPECT_FALSE(leveling.TakeLevelUp());
    EXPECT_EQ(std::tuple(leveling.Level(), leveling.CurrentXp(), leveling.EndXp()), std::tuple(6, 5, 400));
}

TEST_F(LevelingTest, BarCountsThroughTheLevels) {
    leveling.ReadLogin({{"level", TypedArray{Short(3), Int(80), Int(0), Int(100), Short(50)}},
                        {"settings", TypedArray{"tbl_1", "cb_1"}}});
    leveling.AddProgress({.currentXp = 40, .levelUps = {{4, 250, 0, {}}}});
    RegisterViewTypes(world.System<Templates>().Types());
    auto& bar = Library::Make<LevelBarView>(TemplateId::CONTAINER_LEVELBAR, world);
    const auto shown = [&] {
        const auto text = [&](const char* name) {
            return bar.Object().FindDeepChild(name)->GetInChildren<Text>()->GetText();
        };
        return text("Container_Level") + ": " + text("Text_Exp");
    };
    bar.Init(leveling);
    EXPECT_EQ(shown(), "3: 80/100");
    bar.StartRoutine(bar.AnimateProgress());
    std::vector<std::string> seen;
    for (int i = 0; i < 600; ++i) {
        Frame();
        if (seen.empty() || seen.back() != shown()) seen.push_back(shown());
    }
    // std::search wants these four side by side: the count fills up, then the level changes, and
    // after that the count restarts at 0 of 250. A step skipped between two frames would fail the
    // test.
    const std::vector<std::string> levelUp{"3: 99/100", "3: 100/100", "4: 100/100", "4: 0/250"};
    EXPECT_NE(std::search(seen.begin(), seen.end(), levelUp.begin(), levelUp.end()), seen.end());
    EXPECT_EQ(seen.back(), "4: 40/250");

    // At the highest level nothing is left to reach.
    leveling.ReadLogin({{"level", TypedArray{Short(50), Int(0), Int(0), Int(0), Short(50)}},
                        {"settings", TypedArray{"tbl_1", "cb_1"}}});
    // With 0 as the end, even empty progress must be animated without a count such as 0/0 showing
    // in between.
    leveling.AddProgress({});
    bar.StartRoutine(bar.AnimateProgress());
    for (int i = 0; i < 300; ++i) {
        Frame();
        ASSERT_EQ(shown(), "50: MAX.");
    }
}

} // namespace
} // namespace pino
