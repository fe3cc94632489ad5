#include "connection/user/KavrinUser.h"
#include "profile/levels/LevelEvent.h"
#include "profile/levels/Leveling.h"
#include "wiring/WiringFixture.h"

namespace pino {
namespace {

struct LevelingTest : WiringTest {
    Leveling& leveling = *Start("levels", [](TestContext& context) {
                              context.Bind<KavrinUser>().ToSingleton();
                              context.Bind<Leveling>().ToSingleton();
                          }).GetInstance<Leveling>();
};

TEST_F(LevelingTest, ItemsFollowTheLevel) {
    leveling.Read(Json{{"card_back", ""}, {"avt_frame", "avtf_1_1"}});
    EXPECT_EQ(leveling.selectedTableId, "tbl_2");
    EXPECT_EQ(leveling.selectedCardBackId, "");
    const auto item = [](const char* id, int level, LevelItemType type, int secret = 0) {
        return LevelItem::Read({id, Short(level), Short(type), Byte(secret)});
    };
    using enum LevelItemType;
    leveling.SetLevel(7, 100);
    leveling.AddLevelItems({item("cb_8", 8, CARD_BACK, 1), item("cb_7", 7, CARD_BACK, 2), item("avts_1", 1, AVATAR_SHAPE),
                            item("tbl_7", 7, TABLE), item("avtf_1_1", 6, AVATAR_FRAME), item("cb_7", 1, CARD_BACK)});
    std::vector<std::string> items;
    for (const LevelItem& each : leveling.Items())
        items.push_back(each.id + (each.isUnlocked ? " open" : "") + (each.isNew ? " new" : "") +
                        (each.isSecret ? " secret" : "") + (each.isSelected ? " selected" : ""));
    EXPECT_EQ(items, (std::vector<std::string>{"avtf_1_1 open selected", "tbl_7 open new", "cb_7 open new", "cb_8 secret"}));

    leveling.SelectItem(*leveling.FindItem("cb_7"));
    leveling.SelectItem(*leveling.FindItem("cb_8"));
    EXPECT_FALSE(leveling.FindItem("cb_7")->isSelected);
    EXPECT_TRUE(leveling.FindItem("avtf_1_1")->isSelected);
    EXPECT_EQ(leveling.selectedCardBackId, "cb_8");
    for (const char* id : {"../cb_1", "cb_", "cb_1/x", "xcb_1"}) EXPECT_FALSE(IsLevelItemId(id)) << id;
    EXPECT_TRUE(IsLevelItemId("avtf_3_1"));
}

TEST_F(LevelingTest, ExperienceOfATable) {
    leveling.SetLevel(3, 100);
    const TypedArray levelUp{Short(4), Int(250), Int(500),
                             TypedArray{TypedArray{"avts_2", Short(3)}, TypedArray{"cb_4", Short(2)}}};
    const auto progress = [](Value levelUps) {
        return LevelProgress::Read({Int(10), Int(5), Short(100), Int(60), Short(4), Int(40), Int(20), levelUps});
    };
    leveling.AddProgress(progress(TypedArray{levelUp}));
    const LevelProgress& queued = leveling.Progress().back();
    EXPECT_EQ(queued.previousEndXp, 100);
    ASSERT_EQ(queued.levelUps[0].unlockedItems.size(), 1u);
    EXPECT_EQ(queued.levelUps[0].unlockedItems[0].level, LevelItem::unknownLevel);
    leveling.ApplyProgress();
    EXPECT_EQ(leveling.Level(), 4);
    EXPECT_EQ(leveling.EndXp(), 250);
    EXPECT_EQ(leveling.CurrentXp(), 40);
    EXPECT_TRUE(progress(nullptr).levelUps.empty());
}

} // namespace
} // namespace pino
