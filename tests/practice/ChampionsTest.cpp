/*
 * Checks that whoever logs in is told the champions. One clan member among the computer players is
 * made to win by far; then a fresh client reads the titles from its login and the awards from the
 * message after it. Later the clock is moved and the same question asked again, to see which
 * titles outlast their period.
 */
#include <gtest/gtest.h>

#include "people/Clan.h"
#include "people/PlayerInfo.h"
#include "practice/House.h"
#include "practice/PlayedGame.h"
#include "practice/PlayedRound.h"
#include "practice/PracticeClient.h"
#include "support/PlayRound.h"

namespace pino::practice {
namespace {

TEST(ChampionsTest, AreToldToWhoeverComes) {
    PracticeWorld world{{.computerPlayers = 20}};
    world.Run(1);
    House& house = world.service.House();
    const auto& computers = house.people.Computers();
    const auto member = std::ranges::find_if(computers, [](const Player* player) { return player->account->clan.id != 0; });
    ASSERT_NE(member, computers.end()) << "computer players found clans";
    const auto winner = (*member)->account;
    constexpr int many = 100, scoreForVictory = 3; // others play tournaments meanwhile
    for (int i = 0; i < many; ++i) house.desk.GamePlayed({3, {{winner, 10, true}}});
    const TableRound round = PlayRound({3, {}}, 1);
    // The winner has all three seats, so the best round is his whoever played it, with the highest
    // of the three scores.
    house.desk.RoundPlayed({1, 5, {}, &round, {winner, winner, winner}});

    const auto champions = [&] {
        PracticeClient client(world);
        client.LogIn(world.NewSession());
        const TypedArray awards = client.Next(ServerCommandTypes::LIVE_AWARDS);
        return std::pair(client.login.Get<TypedArray>("params").Get<TypedArray>(2), awards);
    };
    const auto [titles, awards] = champions();
    for (const std::size_t period : {0, 1, 2})
        EXPECT_EQ(PlayerInfo::Read(titles.Get<TypedArray>(period).Get<TypedArray>(0))->name, winner->name) << period;
    EXPECT_EQ(ClanInfo::Read(titles.Get<TypedArray>(3).Get<TypedArray>(0))->name, winner->clan.name);
    const auto& best = awards.Get<TypedArray>(2).Get<TypedArray>(1);
    EXPECT_EQ(best.Get<Int>(0), std::max({round.Score(0), round.Score(1), round.Score(2)}));
    EXPECT_EQ(best.Get<Byte>(1), Byte(round.Open().contract.game));

    // The last quarter's titles are kept until the new one's last month.
    const auto isRemembered = [&](std::size_t title) {
        const TypedArray now = champions().first.Get<TypedArray>(title);
        // Somebody else may hold the title by then, so the score decides: 100 games at 3 points
        // make at least 300.
        return !now.IsEmpty() && now.Get<TypedArray>(1).Get<Int>(0) >= many * scoreForVictory;
    };
    // After 60 days title 1 has to be gone while 2 and 3 remain; after 90 days these are gone,
    // too.
    world.clock.SetNow(PracticeWorld::someDay + std::chrono::days(60));
    EXPECT_FALSE(isRemembered(1));
    EXPECT_TRUE(isRemembered(2) && isRemembered(3));
    world.clock.SetNow(PracticeWorld::someDay + std::chrono::days(90));
    EXPECT_FALSE(isRemembered(2) || isRemembered(3));
}

} // namespace
} // namespace pino::practice
