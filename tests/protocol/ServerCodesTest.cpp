/*
 * Pins down which command numbers need a message counter and which language term belongs to an
 * error number. ToTerm is chosen by the enum type, so the same number can mean different things in
 * the two error families.
 */
#include <gtest/gtest.h>

#include "protocol/ServerCommandTypes.h"
#include "protocol/ServerErrors.h"

namespace pino {
namespace {

TEST(ServerCodes, CountedCommands) {
    for (const int number : {19, 23, 35, 152, 350, 360, 914, 915, 916, 918, 920}) {
        EXPECT_TRUE(NeedsMessageCounter(ServerCommandTypes(number))) << number;
    }
    // The numbers just outside the counted ones, such as 18 and 24 or 349 and 361, and the gaps at
    // 917 and 919 would reveal a range drawn too wide.
    for (const int number : {0, 18, 24, 34, 36, 46, 151, 349, 361, 917, 919, 921}) {
        EXPECT_FALSE(NeedsMessageCounter(ServerCommandTypes(number))) << number;
    }
}

TEST(ServerCodes, TermsOfErrors) {
    const std::pair<int, const char*> cases[] = {{0, "lang/errors/server/HIP_TABLE_START_ERROR"},
                                                 {58, "lang/errors/server/TOURNAMENT_TOO_SMALL"},
                                                 {13, "lang/errors/server/NOT_ENOUGH_CHIPS"},
                                                 {94, "lang/errors/server/NOT_ENOUGH_CHIPS"},
                                                 {91, "lang/errors/codes/ERROR_UNKNOWN"},
                                                 {93, "lang/errors/codes/ERROR_UNKNOWN"},
                                                 {25, "lang/login/login_popup/error"},
                                                 {95, "lang/login/login_popup/error"},
                                                 {-1, "lang/login/login_popup/error"}};
    // Several codes share a term, and even -1 gets one, so this overload has an answer for numbers
    // that are no error.
    for (const auto& [code, term] : cases) EXPECT_EQ(ToTerm(ServerErrorType(code)), term);

    EXPECT_EQ(ToTerm(ServerInternalErrorType::IP_ADDRESS_BANNED),
              "lang/errors/server_internal/IP_ADDRESS_BANNED");
    EXPECT_EQ(ToTerm(ServerInternalErrorType(42)), "lang/errors/server_internal/INVITATION_INVALID");
    // Unlike the overload above, this one throws beyond its table: 42 is still accepted, 43 is
    // not.
    EXPECT_THROW(ToTerm(ServerInternalErrorType(43)), std::invalid_argument);
    EXPECT_THROW(ToTerm(ServerInternalErrorType(-1)), std::invalid_argument);
}

} // namespace
} // namespace pino
