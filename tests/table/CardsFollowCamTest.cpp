/*
 * Moves the camera rig by hand and checks that the layer of the cards trails after it, in some
 * phases of the game and not in others. It compares the layer with a position reckoned frame by
 * frame, and then the place of the hand on the screen before, during and after the movement.
 */
#include "table/CardsFollowCam.h"

#include "game/round/Bidding.h"
#include "table/TableStage.h"

namespace pino {
namespace {

TEST_F(TableStage, CardsComeAfterTheCamera) {
    Start(3);
    StartRound("AH TH KS QS AD");
    client->Get<Bidding>().SetWinner(client->model->localPlayers[1], 200);
    SceneObject& rig = *client->GetWorld().Find("Camera_Rig");
    SceneObject& target = *rig.FindDeepChild("Camera_Target");
    auto& layer = *Scene().GetInChildren<CardsFollowCamView>();
    const Camera& camera = *client->GetWorld().System<Drawing>().MainCamera();
    const auto hand = [&] { return camera.ToScreen(View().Object().FindDeepChild("Hand_0")->WorldPosition()); };
    const Vec2 usual = hand();

    float expected = 0;
    // The number says whether the layer moves in that phase's frame. It covers a twentieth of the
    // way left: from 0 to 0.2 while playing, still 0.2 through the next three, then 0.39 while
    // bidding.
    for (const auto& [phase, frames] : {std::pair(GamePhase::PLAYING, 1), {GamePhase::MELDING, 0}, {GamePhase::TRADING, 0}, {GamePhase::END, 0},
                                        {GamePhase::BIDDING, 1}, {GamePhase::DABB, 1}, {GamePhase::CALLING, 1}, {GamePhase::ANOUNCING, 1}}) {
        client->model->SetPhase(phase);
        rig.SetPosition({4, 0});
        rig.SetRotation({0, 0, 40});
        client->clock.Step(1 / 60.0);
        client->GetWorld().RunFrame();
        if (frames) expected += (4 - expected) * 0.05f;
        EXPECT_NEAR(layer.Object().WorldPosition().x, expected, 1e-4) << int(phase);
        // The rig stands at 4 and is turned by 40 degrees, and both are approached at the same
        // rate, so the angle is ten times the position.
        EXPECT_NEAR(layer.Object().Rotation().z, expected * 10, 1e-2) << int(phase);
    }
    EXPECT_GT((hand() - usual).Length(), 50);
    driver->Run(1);
    EXPECT_EQ(client->GetWorld().Rest(), 0) << "on the way, also when no card is in sight";
    driver->Run(4);
    EXPECT_LT((hand() - usual).Length(), 0.1) << "they are where they were on the screen";
    EXPECT_GT(client->GetWorld().Rest(), 0) << "and the program rests";

    // Without its target the layer stays at 4, though the rig goes back to 0.
    target.Destroy();
    rig.SetPosition({});
    driver->Run(1);
    EXPECT_EQ(layer.Object().WorldPosition().x, 4);
}

} // namespace
} // namespace pino
