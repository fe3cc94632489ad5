#include <gtest/gtest.h>

#include "app/Client.h"
#include "app/Journey.h"

namespace pino {
namespace {

TEST(GameJourney, FromTheStartToTheResultAndBack) {
    Client client({.language = "en"});
    std::string result;
    EXPECT_NO_THROW(result = PlayJourney(client));
    EXPECT_TRUE(result.starts_with("place ")) << result;
}

} // namespace
} // namespace pino
