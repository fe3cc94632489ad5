/*
 * Tests the list of open tables on its own: how an entry is read from its array, how the list is
 * ordered, and what happens to entries that somebody still holds. ModelRoot starts a context with
 * the few singletons the model needs, so there is neither a client nor a server. Tables are built
 * with NewsOfTable, read by the model and put in with Set or AddEntry. Order shows the list as
 * ids, with -1 for a hole.
 */
#include "lobby/tables/GamelistModel.h"

#include <gtest/gtest.h>

#include "connection/user/KavrinUser.h"
#include "core/scenes/RoomModel.h"
#include "protocol/Value.h"
#include "runtime/World.h"
#include "wiring/BaseContext.h"

namespace pino {
namespace {

struct ModelContext : BaseContext {
    ModelContext() : BaseContext(ContextType::LOBBY) {}
    void mapBindings() override {
        Bind<KavrinUser>().ToSingleton();
        Bind<GameConfig>().ToSingleton();
        Bind<GamelistModel>().ToSingleton();
        Bind<RoomModel>().ToSingleton();
    }
};
struct ModelRoot : BaseRoot {
    void OnInstantiate() override { StartContext<ModelContext>(*this); }
};

// A table as it travels; the last argument tells whether there is still a seat.
TypedArray NewsOfTable(int id, bool isReopened, bool isJoinable, Value rules = Utf("[]"), bool hasLimit = false) {
    TypedArray array{Int(id), Short(12), Short(3), Short(0), Short(0), Short(0), std::move(rules),
                     Int(5), isReopened, Utf("host"), isJoinable, Short(0)};
    // The limit is an optional thirteenth element; without it scoreLimit stays 0.
    if (hasLimit) array.Add(Short(1000));
    return array;
}

struct GamelistModelTest : testing::Test {
    GamelistModelTest() {
        root = &world.CreateRoot("root").AddComponent<ModelRoot>();
        world.Settle();
        model = root->Context()->GetInstance<GamelistModel>();
    }
    std::vector<int> Order() const {
        std::vector<int> ids;
        for (const auto& entry : model->Entries()) ids.push_back(entry->id);
        return ids;
    }
    // Replaces the whole list, as a complete list from the server does. Entries whose id is
    // already known are expected to survive as the same objects.
    void Set(std::initializer_list<TypedArray> tables) {
        std::vector<GamelistEntryPtr> list;
        for (const TypedArray& table : tables) list.push_back(model->Read(table));
        model->SetGamelist(std::move(list));
    }
    // Has to stand before world, which is built with it and is destroyed first.
    Clock clock;
    World world{clock};
    ModelRoot* root;
    std::shared_ptr<GamelistModel> model;
};

using Ids = std::vector<int>;

TEST_F(GamelistModelTest, EntriesAreReadFromTheWire) {
    EXPECT_EQ(model->Read(NewsOfTable(1, false, true))->scoreLimit, 0);
    EXPECT_EQ(model->Read(NewsOfTable(1, false, true, Utf("[]"), true))->scoreLimit, 1000);
    const auto american = model->Read(NewsOfTable(1, false, true, Utf("[1, 6]")));
    EXPECT_EQ(american->customRules, (std::vector<int>{1, 6}));
    EXPECT_EQ(american->countryRules, CountryRules::AMERICAN);
    // Rules may come as text or as an array, and a rule named twice is kept once: 3, 3, 7 gives 3,
    // 7.
    EXPECT_EQ(model->Read(NewsOfTable(1, false, true, TypedArray{Int(3), Int(3), Int(7)}))->customRules,
              (std::vector<int>{3, 7}));
    // An empty array, one that is too short, text that holds no numbers and rules that are null
    // must each throw and not give a half-read entry.
    for (const TypedArray& wrong : {TypedArray{}, TypedArray{Int(1)}, NewsOfTable(1, false, true, Utf("[x]")),
                                    NewsOfTable(1, false, true, Value())})
        EXPECT_THROW(model->Read(wrong), ProtocolError);
}

TEST_F(GamelistModelTest, OpenTablesComeFirstAndHolesAreFilled) {
    Set({NewsOfTable(5, true, false), NewsOfTable(4, true, true), NewsOfTable(9, false, true), NewsOfTable(8, true, false), NewsOfTable(2, true, true)});
    // 9 is the one that is not reopened and leads. 2 and 4 can be joined and follow by id; 8 and 5
    // cannot and come last.
    EXPECT_EQ(Order(), (Ids{9, 2, 4, 8, 5}));
    // Rows 0 to 4 count as on the screen, so a removed table leaves a hole there and the rows
    // below do not move up.
    model->visibleRows = {0, 4};
    for (const auto& entry : model->Entries()) entry->visible = true;
    const auto gone = model->Find(2);
    model->RemoveEntry(gone);
    EXPECT_EQ(Order(), (Ids{9, -1, 4, 8, 5})); // the rows on the screen stay where they are
    clock.Step(0.4);
    model->AddEntry(model->Read(NewsOfTable(20, true, true)));
    // 0.4 seconds after the removal the hole is still kept free, so 20 goes behind 4, the last
    // table that can be joined. After 0.6 seconds in all, 21 may take the hole.
    EXPECT_EQ(Order(), (Ids{9, -1, 4, 20, 8, 5}));
    clock.Step(0.2);
    model->AddEntry(model->Read(NewsOfTable(21, true, true)));
    EXPECT_EQ(Order(), (Ids{9, 21, 4, 20, 8, 5}));
    EXPECT_TRUE(gone->closed) << "who still reads about it would join another table";
}

TEST_F(GamelistModelTest, ATableThatIsAnnouncedAgainReplacesTheOldNews) {
    Set({NewsOfTable(1, true, true), NewsOfTable(2, true, true)});
    const auto known = model->Find(1);
    known->PlayerJoined(std::make_shared<PlayerInfo>(PlayerInfo{.uid = "x", .name = "Anna"})); // gone meanwhile
    model->BeginJoining(*known);
    model->AddEntry(model->Read(NewsOfTable(1, true, true)));
    EXPECT_EQ(Order(), (Ids{1, 2}));
    // The news goes into the known entry: the pointer stays the same, and Anna, who is not in the
    // news, is gone.
    EXPECT_TRUE(known == model->Find(1) && known->players.empty());
    EXPECT_TRUE(known->isJoining) << "nobody has answered him yet";
}

TEST_F(GamelistModelTest, WhoReadsAboutATableHearsOfItFromTheNextListToo) {
    Set({NewsOfTable(1, true, true), NewsOfTable(2, true, true)});
    const auto open = model->Find(1), gone = model->Find(2);
    Set({NewsOfTable(1, true, false)});
    // A view that holds the old pointer sees the change, because the second list updates the entry
    // and does not replace it.
    EXPECT_TRUE(open == model->Find(1) && !open->canEverJoin);
    EXPECT_TRUE(gone->closed);
}

TEST_F(GamelistModelTest, TheOwnTableIsTheLiveOne) {
    // One player sits there, whose name is empty like the user's before the login, so the model
    // takes him for the user.
    const auto tableWithMe = [](int id) {
        return TypedArray{Int(id), Short(12), Short(3), Short(1),
                          TypedArray{"", "", "", Int(0), Int(0), 1.0, "", Short(0), nullptr, Short(1)},
                          Short(0), Short(0), "[]", Int(5), true, "host", true, Short(0)};
    };
    Set({NewsOfTable(1, true, true)});
    auto me = std::make_shared<PlayerInfo>();
    model->PlayerJoined(1, me); // the user has no name before the login: it is his
    ASSERT_TRUE(model->MyEntry());
    Set({tableWithMe(1), NewsOfTable(2, true, true)});
    EXPECT_EQ(model->MyEntry(), model->Find(1));
    for (int i = 0; i < 2; ++i) model->PlayerJoined(1, std::make_shared<PlayerInfo>(PlayerInfo{.uid = "x", .name = "Anna"}));
    // Anna is reported twice with the same uid and counts once, beside the user himself.
    EXPECT_EQ(model->MyEntry()->players.size(), 2u);
    model->Find(2)->SetJoining(true);
    Set({NewsOfTable(1, true, true), NewsOfTable(2, true, true)});
    EXPECT_FALSE(model->MyEntry()) << "without him it is no longer his";
    EXPECT_TRUE(model->Find(2)->isJoining) << "its host has not answered yet";
    // A single announced table with the user in it is enough to make it his own; no PlayerJoined
    // comes before it.
    model->AddEntry(model->Read(tableWithMe(3)));
    EXPECT_EQ(model->MyEntry(), model->Find(3)) << "the game server may put him there before it tells of the table";
}

} // namespace
} // namespace pino
