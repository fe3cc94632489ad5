/*
 * Loads card decks and pictures through a started client and checks what the callers are told and
 * what stays in memory. Each load gets a callback, and the client must then be stepped until the
 * answer comes. A switch of the practice server, or a web client that answers with one fixed
 * photo, decides what can be fetched.
 */
#include <gtest/gtest.h>

#include "app/Client.h"
#include "core/assets/ContentService.h"
#include "core/assets/ImageService.h"
#include "practice/PracticeService.h"
#include "runtime/draw/Picture.h"
#include "runtime/draw/Sprite.h"
#include "support/FarServers.h"

namespace pino {

TEST(ContentServiceTest, LoadsADeckAndTellsWhenThereIsNone) {
    Client client;
    client.Start();
    const auto content = client.Context().GetInstance<ContentService>();
    std::vector<ContentService::Pictures> told;
    const auto load = [&](Atlases atlas) {
        const std::size_t before = told.size();
        content->LoadAtlas(
            atlas, {&client, [&](const ContentService::Pictures& pictures) { told.push_back(pictures); }});
        // The answer may not come from within LoadAtlas itself, only during a later step. The loop
        // below allows 50 steps of 0.05, which is 2.5 seconds.
        EXPECT_EQ(told.size(), before);
        for (int i = 0; i < 50 && told.size() == before; ++i) client.Step(0.05);
        return told.size() > before ? told.back().size() : -1;
    };

    client.Practice()->switches.hasAssets = false;
    // A missing deck is answered with an empty set, not with silence, and the failure is not
    // remembered: the same deck loads once the assets are there.
    EXPECT_EQ(load(Atlases::DECK_QV_PINOCHLE), 0);
    client.Practice()->switches.hasAssets = true;
    EXPECT_GT(load(Atlases::DECK_QV_PINOCHLE), 50);
    EXPECT_TRUE(told.back().contains("hearts_01"));
    EXPECT_EQ(load(Atlases::NONE), 0);
}

TEST(ImageServiceTest, ARemovedPictureLeavesTheMemory) {
    Client client;
    client.Start();
    const auto images = client.Context().GetInstance<ImageService>();
    const std::string url = client.Context().GetInstance<ClientSetup>()->AssetAddress() + "asset-bundles/v4/tables/tbl_1.jpg";
    for (const bool isStillLoading : {false, true}) {
        // A weak pointer watches the sprite without keeping it alive, so it expires only when the
        // last owner has let go.
        std::weak_ptr<const Sprite> picture;
        bool isTold = false;
        images->Load(url, {&client, [&](const SpritePtr& sprite) { picture = sprite, isTold = sprite != nullptr; }});
        // Removing a picture that is still loading does not cancel the answer: the caller gets the
        // sprite, but nobody holds it afterwards.
        if (isStillLoading) images->Remove(url);
        for (int i = 0; i < 50 && !isTold; ++i) client.Step(0.05);
        EXPECT_TRUE(isTold);
        if (!isStillLoading) images->Remove(url);
        EXPECT_TRUE(picture.expired());
    }
}

TEST(ImageServiceTest, ALargePhotoIsMadeSmaller) {
    // Answers each web request with the same PNG of 2800 by 2100. Step has to pass on to the photo
    // client.
    struct PhotoServers : FarServers {
        using FarServers::FarServers;
        IHttpClient& Web() override { return photos; }
        void Step() override { photos.Step(); }
        InProcessHttpClient photos{[file = EncodePng(Pixels(2800, 2100))](const HttpRequest&) { return HttpResponse{.status = 200, .body = file}; }};
    };
    Client client({}, [&](World& world) { return std::make_unique<PhotoServers>(world.GetClock()); });
    client.Start();
    SpritePtr photo;
    client.Context().GetInstance<ImageService>()->Load("https://example.org/photo.png", {&client, [&](const SpritePtr& sprite) { photo = sprite; }});
    for (int i = 0; i < 50 && !photo; ++i) client.Step(0.05);
    ASSERT_TRUE(photo);
    // 2800 to 2100 is 4 to 3; the tolerance leaves room for whole pixels.
    EXPECT_NEAR(photo->size.x / photo->size.y, 4.0 / 3, 0.01);
}

} // namespace pino
