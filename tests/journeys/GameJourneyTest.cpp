#include <gtest/gtest.h>
#include <set>

#include "app/Client.h"
#include "app/Journey.h"
#include "wiring/SharedWiring.h"

namespace pino {
namespace {

using Features = std::vector<std::function<void()>>;

// The features of each context may be bound in any order: the same player comes to the same result.
TEST(GameJourney, FromTheStartToTheResultAndBack) {
    std::set<std::string> results;
    for (const auto& arrange : std::vector<std::function<void(Features&)>>{{}, [](Features& all) { std::ranges::reverse(all); }}) {
        Client client({.language = "en"});
        client.GetWorld().System<SharedWiring>().arrangeFeatures = arrange;
        EXPECT_NO_THROW(results.insert(PlayJourney(client)));
    }
    ASSERT_EQ(results.size(), 1u) << testing::PrintToString(results);
    EXPECT_TRUE(results.begin()->starts_with("place ")) << *results.begin();
}

} // namespace
} // namespace pino
