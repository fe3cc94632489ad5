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
        for (int number = 1; number <= int(MessageCode::BETA_MESSAGE); ++number)
            made.emplace(NameOf(MessageCode(number)), MessageCode(number));
        return made;
    }();
    const auto found = byName.find(name);
    return found == byName.end() ? MessageCode::NONE : found->second;
}

std::string MessageTerm(MessageCode code) {
    if (code == MessageCode::BETA_MESSAGE) return {};
    return "lang/message/codes/" + NameOf(code == MessageCode::NONE ? MessageCode::PROMOTION_SUCCESS : code);
}

} // namespace pino
