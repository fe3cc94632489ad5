/*
 * Draws the result screens made for sharing and checks the pictures that come out. Draw builds a
 * view from its template, lets it settle, inspects its texts, and then runs frames until the
 * picture has been handed over and the view has gone. The test feeds it three players of one clan,
 * first as a game result and then as a round result.
 */
#include <gtest/gtest.h>

#include "app/ViewTypes.h"
#include "core/assets/Library.h"
#include "runtime/draw/Pixels.h"
#include "runtime/templates/Templates.h"
#include "runtime/text/Text.h"
#include "table/sharing/SharingViews.h"
#include "ui/CanvasToPngView.h"

namespace pino {
namespace {

struct SharingTest : testing::Test {
    SharingTest() { RegisterViewTypes(world.System<Templates>().Types()); }
    CardPlayerPtr Player(const char* name, int points, int rank) {
        const auto player = std::make_shared<CardPlayer>(std::make_shared<PlayerInfo>(PlayerInfo{.uid = name, .name = name, .clan = clan}));
        player->points = points, player->rank = rank;
        return player;
    }
    // The expected name is fixed below, so any data passed in must make Wilhelmina's the first
    // Text_Name that is found.
    template <class View, class... Args>
    Pixels Draw(TemplateId id, Args... args) {
        auto& view = Library::Make<View>(id, world);
        view.Init(args...);
        // A few frames let the texts be laid out before they are asked whether they are cut.
        for (int i = 0; i < 3; ++i) world.RunFrame();
        for (Text* text : view.Object().template GetAllInChildren<Text>(false)) EXPECT_FALSE(text->IsCut()) << text->GetText();
        const Text& name = view.Object().FindDeepChild("Text_Name")->template Require<Text>();
        EXPECT_EQ(name.GetText(), "[TRMPF] Wilhelmina Morgenstern");
        Pixels drawn;
        // The picture is copied, because the view is expected to be gone before it is returned.
        view.Object().template Require<CanvasToPngView>().onTextureCreated.AddListener(this, [&](const Pixels& picture) { drawn = picture; });
        // 60 steps of 0.05 s give the view 3 s to deliver its picture and remove itself.
        for (int i = 0; i < 60; ++i) clock.Step(0.05), world.RunFrame();
        EXPECT_FALSE(world.Find(InfoOf(id).name));
        return drawn;
    }
    std::shared_ptr<ClanInfo> clan = std::make_shared<ClanInfo>(ClanInfo{.tag = "TRMPF"});
    Clock clock;
    // Built from the clock, so it has to be declared after it: members are constructed in the
    // order of their declaration.
    World world{clock};
};

TEST_F(SharingTest, ResultsBecomePictures) {
    const CardPlayers players{Player("Wilhelmina Morgenstern", 1620, 1), Player("Karl-Heinz", 410, 2), Player("Jo", -80, 3)};
    const Pixels game = Draw<SharingGameResultView>(TemplateId::SHARING_SCREEN_GAMERESULT, players, 0);
    EXPECT_EQ(game.width, 1024);
    EXPECT_EQ(game.height, 1024);

    using enum CardSuit;
    std::vector<RoundEndPlayerData> teams(3);
    // One player to a team, with scores of 1620, 410 and -80, so a negative number has to fit its
    // text as well.
    for (std::size_t i = 0; i < 3; ++i) {
        teams[i].players = {players[i]};
        teams[i].playerNum = 3;
        teams[i].score = players[i]->points;
        teams[i].trickCards = {{HEARTS, CardValue::ACE}, {CLUBS, CardValue::TEN}, {SPADES, CardValue::KING}};
        teams[i].melds = {MeldingType::PINOCHLE};
    }
    teams[0].lastTrickWinner = true;
    // The other two teams keep an empty list, so both forms are drawn in one picture.
    teams[0].dabbCards = {{DIAMONDS, CardValue::TEN}};
    const Pixels round = Draw<SharingRoundResultView>(TemplateId::SHARING_SCREEN_ROUNDRESULT, teams);
    EXPECT_EQ(round.width, 1024);
}

} // namespace
} // namespace pino
