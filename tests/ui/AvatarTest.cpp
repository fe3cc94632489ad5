/*
 * Checks how avatar views get their pictures from AvatarService: shared requests, the default
 * picture, second tries, the order of those that wait, and what a full cache keeps. An in-process
 * web client notes each address in asked and answers as status, answer and isSilent say, which the
 * tests change on the way. Pass moves the clock, the web and the world on together, so a picture
 * that has to be loaded can't be there before it is called.
 */
#include <gtest/gtest.h>

#include "app/ViewTypes.h"
#include "net/Http.h"
#include "people/AvatarService.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/Picture.h"
#include "runtime/draw/Sprite.h"
#include "runtime/templates/Templates.h"
#include "ui/AvatarView.h"

namespace pino {

struct AvatarTest : testing::Test {
    AvatarTest() {
        RegisterViewTypes(world.System<Templates>().Types());
        service.Connect(web, "http://pictures.example/");
    }
    // The views have to go while the service, the web client and the clock still exist, as members
    // are destroyed only after this body.
    ~AvatarTest() override {
        while (!world.Roots().empty()) world.Roots().back()->DestroyNow();
        world.Settle();
    }

    void Pass(double seconds) {
        // One second is about twenty frames, and Pass(0.05) is exactly one. The web steps before
        // the frame, so the world runs after the answers of the same moment.
        for (double time = 0; time < seconds; time += 0.05) clock.Step(0.05), web.Step(), world.RunFrame();
    }
    AvatarView& MakeView() {
        SceneObject& seat = *world.System<Templates>().Instantiate("Lobby_Templates/Gamelist/Gamelist_Seat", nullptr, "Seat");
        return *seat.GetInChildren<AvatarView>();
    }
    static std::shared_ptr<PlayerInfo> Player(int uid) {
        return std::make_shared<PlayerInfo>(PlayerInfo{.uid = std::to_string(uid), .name = "Emil"});
    }
    // Gives null while the Picture object is inactive, which is how the tests tell that the
    // default is showing.
    static SpritePtr Shown(const AvatarView& view) {
        const Image& picture = view.Object().FindDeepChild("Picture")->Require<Image>();
        return picture.Object().IsActive() ? picture.GetSprite() : nullptr;
    }

    Clock clock;
    World world{clock};
    std::string answer = EncodePng(Pixels(20, 30)); // neither as large nor as square as it should be
    std::vector<std::string> asked;
    // A request is noted even if it stays unanswered, so asked counts tries and not answers. The
    // fields are read when the request comes, so a new status holds for later requests only.
    InProcessHttpClient web{[this](const HttpRequest& request) {
        asked.push_back(request.url);
        return isSilent ? std::nullopt : std::optional(HttpResponse{status, answer});
    }, &clock};
    bool isSilent = false;
    int status = 200;
    AvatarService& service = world.System<AvatarService>();
};

TEST_F(AvatarTest, FollowsThePlayerAndLoadsOnce) {
    const auto player = Player(7);
    AvatarView &first = MakeView(), &second = MakeView();
    first.Init(player), second.Init(player);
    EXPECT_EQ(Shown(first), nullptr);
    EXPECT_TRUE(first.Object().FindDeepChild("Default")->IsActive());
    Pass(1);
    ASSERT_TRUE(Shown(first));
    EXPECT_EQ(Shown(first), Shown(second));
    // The answer is a picture of 20 by 30, so the service or the view has to bring it to the
    // square size.
    EXPECT_EQ(Shown(first)->size, (Vec2{128, 128}));
    EXPECT_FALSE(first.Object().FindDeepChild("Default")->IsActive());
    EXPECT_EQ(asked.size(), 1u);

    // A new picture, without telling the views.
    const SpritePtr before = Shown(first);
    player->avatarUrl = "https://pictures.example/7.png?v=2";
    Pass(0.05);
    EXPECT_EQ(Shown(first), before); // until it is there
    Pass(1);
    EXPECT_NE(Shown(first), before);
    ASSERT_EQ(asked.size(), 2u);
    // The version moves from the player's address into the request: "?v=2" there ends up as "&v=2"
    // here.
    EXPECT_TRUE(asked.back().ends_with("&v=2"));

    // Known pictures are there at once.
    AvatarView& third = MakeView();
    third.Init(player);
    // There is no Pass between Init and this check, so the picture has to come from the cache
    // within the call.
    EXPECT_EQ(Shown(third), Shown(first));

    // He has none any more.
    status = 404;
    player->avatarUrl = "https://pictures.example/7.png?v=3";
    Pass(1);
    EXPECT_EQ(Shown(first), nullptr);
}

TEST_F(AvatarTest, TheDefaultStaysWhereThereIsNoPicture) {
    answer = "<html>";
    AvatarView& view = MakeView();
    // An address of this kind must not lead to a request, which the count at the end shows.
    const auto clan = std::make_shared<ClanInfo>(ClanInfo{.name = "Clan", .avatarUrl = "file:///etc/passwd"});
    for (const AvatarProvider& provider : {AvatarProvider(Player(1)), AvatarProvider(clan), AvatarProvider()}) {
        view.Init(provider);
        Pass(1);
        EXPECT_EQ(Shown(view), nullptr);
    }
    EXPECT_EQ(asked.size(), 1u); // the player's
}

TEST_F(AvatarTest, OnlyWhatWasLostIsAskedForAgain) {
    // A 404 is final, the other failures are tried once more. With 429 the first 20 seconds bring
    // one failed request, then the status becomes 200 and the second request brings the picture:
    // two in all.
    for (const auto& [failure, requests] : {std::pair(404, 1u), {429, 2u}, {503, 2u}, {0, 2u}}) {
        asked.clear();
        AvatarView& view = MakeView();
        // Every case has a player of its own, such as 1404 for 404, so nothing remembered from one
        // case reaches the next.
        view.Init(Player(1000 + failure));
        for (const int each : {failure, 200}) {
            status = each;
            Pass(20);
            EXPECT_EQ(Shown(view) != nullptr, each == 200 && requests == 2) << failure;
        }
        EXPECT_EQ(asked.size(), requests) << failure;
    }
}

TEST_F(AvatarTest, WhatWasLostDoesNotHoldUpTheOthersForLong) {
    isSilent = true;
    // Twice as many as may load at once: half of them take all the places, the others wait in
    // front of the player who matters.
    for (int uid = 1; uid <= 2 * AvatarService::AT_ONCE; ++uid) service.Load(Player(uid), {this, [](const SpritePtr&) {}});
    Pass(1);
    isSilent = false;
    AvatarView& view = MakeView();
    view.Init(Player(99));
    Pass(10);
    EXPECT_TRUE(Shown(view));
}

TEST_F(AvatarTest, WhoeverScrollsThroughALongListSeesThoseAtItsEndFirst) {
    const auto look = [&](int uid) { service.Load(Player(uid), {this, [](const SpritePtr&) {}}); };
    for (int uid = 10; uid <= 99; ++uid) look(uid);
    look(50); // and back
    Pass(2);
    ASSERT_EQ(asked.size(), 90u);
    // The first AT_ONCE requests start in the order of the calls. Of those waiting the latest goes
    // first, and looking at 50 again moves him ahead of 99. The 90 requests show that he is still
    // loaded only once.
    EXPECT_NE(asked[AvatarService::AT_ONCE].find("uid=50&"), std::string::npos);
    EXPECT_NE(asked[AvatarService::AT_ONCE + 1].find("uid=99&"), std::string::npos);
}

TEST_F(AvatarTest, FullCacheForgetsOnlyWhatNobodyShows) {
    const auto favourite = Player(1);
    AvatarView &view = MakeView(), &other = MakeView();
    view.Init(favourite);
    Pass(1);
    // Counting out what was never counted in changes nothing.
    service.RemoveReference(AvatarProvider(Player(2)).Hash());
    other.Init(Player(2));
    // These 148 loads have a listener but add no reference, so their pictures may be dropped,
    // while those of players 1 and 2 are held by views.
    for (int uid = 3; uid <= 150; ++uid) service.Load(Player(uid), {&other, [](const SpritePtr&) {}});
    Pass(3);
    EXPECT_TRUE(service.IsCached(AvatarProvider(favourite).Hash()));
    EXPECT_TRUE(service.IsCached(AvatarProvider(Player(2)).Hash()));
    EXPECT_FALSE(service.IsCached(AvatarProvider(Player(3)).Hash()));
    EXPECT_TRUE(service.IsCached(AvatarProvider(Player(3 + AvatarService::AT_ONCE)).Hash())); // came last

    // When all are shown, the next one has to wait.
    int cached = 0;
    for (int uid = 200; uid < 300; ++uid) {
        // Counted as shown before it is loaded, so a full cache finds nothing among these that it
        // may drop.
        service.AddReference(AvatarProvider(Player(uid)).Hash());
        service.Load(Player(uid), {&other, [](const SpritePtr&) {}});
    }
    Pass(3);
    // The range covers every uid used in this test, so the sum is all that the cache holds; it has
    // to stop at its size instead of growing for the pictures that are still wanted.
    for (int uid = 1; uid < 300; ++uid) cached += service.IsCached(AvatarProvider(Player(uid)).Hash());
    EXPECT_EQ(cached, int(AvatarService::CACHE_SIZE));
    EXPECT_TRUE(service.IsCached(AvatarProvider(favourite).Hash()));
}

} // namespace pino
