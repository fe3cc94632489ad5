/*
 * Translates between the names that the service sends, the codes and the keys of their texts. Both
 * directions take the names from the enum itself, so renaming a code changes what is recognised
 * and which text is looked up.
 */
#include "core/text/MessageCode.h"

#include "wiring/TypeKey.h"

namespace pino {

static std::string NameOf(MessageCode code) {
    const std::string name = EnumValue(code).Name(); // "MessageCode::CLAN_KICKED"
    return name.substr(name.rfind(':') + 1);
}

MessageCode FindMessageCode(std::string_view name) {
    static const auto byName = [] {
        std::map<std::string, MessageCode, std::less<>> made;
        // BETA_MESSAGE has to stay the last code: one behind it would not be found by name.
        for (int number = 1; number <= int(MessageCode::BETA_MESSAGE); ++number)
            made.emplace(NameOf(MessageCode(number)), MessageCode(number));
        return made;
    }();
    const auto found = byName.find(name);
    return found == byName.end() ? MessageCode::NONE : found->second;
}

static bool SaysWhatItBrings(MessageCode code) {
    using enum MessageCode;
    return code == REWARD_LINK_COLLECTED || code == SUPPORT_ADDED_CHIPS || code == SUPPORT_REMOVED_CHIPS || code == BUY_FROM_ANOTHER_USER;
}

std::string MessageTerm(MessageCode code, bool hasValues) {
    if (code == MessageCode::BETA_MESSAGE) return {};
    // REWARD_LINK_COLLECTED without values gives "lang/message/codes/REWARD_LINK_COLLECTED_some".
    const std::string term = "lang/message/codes/" + NameOf(code == MessageCode::NONE ? MessageCode::PROMOTION_SUCCESS : code);
    return SaysWhatItBrings(code) && !hasValues ? term + "_some" : term;
}

} // namespace pino
