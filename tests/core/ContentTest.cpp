#include <gtest/gtest.h>

#include "app/Client.h"
#include "core/assets/ContentService.h"
#include "practice/PracticeService.h"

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
        EXPECT_EQ(told.size(), before);
        for (int i = 0; i < 50 && told.size() == before; ++i) client.Step(0.05);
        return told.size() > before ? told.back().size() : -1;
    };

    client.Practice()->switches.hasAssets = false;
    EXPECT_EQ(load(Atlases::DECK_QV_PINOCHLE), 0);
    client.Practice()->switches.hasAssets = true;
    EXPECT_GT(load(Atlases::DECK_QV_PINOCHLE), 50);
    EXPECT_TRUE(told.back().contains("hearts_01"));
    EXPECT_EQ(load(Atlases::NONE), 0);
}

} // namespace pino
