/*
 * Builds the models of a table in a context of their own and drives them with hand-made server
 * messages, with neither a server nor views. Tests reach the models through Get, feed them with
 * SetupMessage or Deal, and compare the events that Hear has gathered in told. Listen must come
 * before the action in question, and Take empties the list between two steps of a test.
 */
#pragma once
#include <gtest/gtest.h>

#include "base/Encoding.h"
#include "base/Log.h"
#include "game/CardText.h"
#include "game/GameBindings.h"
#include "game/table/GameModel.h"
#include "game/table/RecentPlayersModel.h"
#include "game/table/TableSurroundings.h"
#include "runtime/World.h"
#include "wiring/BaseContext.h"

namespace pino {

struct FakeSurroundings : ITableSurroundings {
    std::string UserId() const override { return "me"; }
    void CountRound() override { ++rounds; }
    void ResetMessageCounter() override { ++resets; }
    float ChipsTribute() const override { return 0.1f; }
    CardSortMode SortMode() const override { return CardSortMode::NORMAL; }
    int rounds = 0, resets = 0;
};

// All models of the table in a context, and what they tell.
struct TableTest : testing::Test {
    struct Root : BaseRoot {};
    struct Context : BaseContext {
        explicit Context(FakeSurroundings& some) : BaseContext(ContextType::TEST), surroundings(some) {}
        void mapBindings() override {
            MapTableModels(*this);
            Bind<RecentPlayersModel>().ToSingleton();
            Bind<ITableSurroundings>().ToValue(surroundings);
        }
        FakeSurroundings& surroundings;
    };

    template <class T>
    T& Get() {
        return *context.GetInstance<T>();
    }
    // Writes down each event of an enumeration.
    template <class E>
    void Listen(E last) {
        // Casts each number from 0 to last, so the enumeration has to count from 0 without gaps;
        // values after last stay unheard.
        for (int i = 0; i <= static_cast<int>(last); ++i)
            context.dispatcher.AddListener(static_cast<E>(i), this, &TableTest::Hear);
    }
    void Hear(const Event& event) { told.push_back(event.Key().Name()); }
    std::vector<std::string> Take() { return std::exchange(told, {}); }

    static TypedArray Player(const std::string& uid, const std::string& name) {
        return {EncodeBase64(name), uid, "", Int(5), Int(7), 1.0, "", Short(0), nullptr};
    }
    // The user sits on the given seat; seat 0 is "p0".
    static TypedArray SetupMessage(int players, int ownSeat, const Value& rules = "[]") {
        TypedArray message{Short(players)};
        // An ownSeat outside the range, such as -1, gives a table without the user.
        for (int i = 0; i < players; ++i)
            message.Add(i == ownSeat ? Player("me", "Mia") : Player("p" + std::to_string(i), "Name"));
        return message.Add(Short(3)).Add(rules).Add(Int(100));
    }
    void Deal(const char* cards) {
        model.Init();
        model.hands[0].Create(MakeCards(Faces(cards)), false);
    }

    // The order of these members counts: world takes the clock, and context takes world and
    // surroundings by reference, so each must be built before its user and destroyed after it.
    FakeSurroundings surroundings;
    Clock clock;
    World world{clock};
    Context& context = StartContext<Context>(world.CreateRoot("table").AddComponent<Root>(), surroundings);
    GameModel& model = Get<GameModel>();
    std::vector<std::string> told;
};

} // namespace pino
