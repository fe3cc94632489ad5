#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/popups/PopupAction.h"
#include "core/text/MessageCode.h"

namespace pino {

struct PlayerInfo;
class TextValues;

// The sign beside a message. The server sends these numbers.
enum class IconType {
    POSITIVE,
    NEGATIVE,
    GIFT,
    CHIP,
    PREMIUM,
    FBLIKE,
    PURCHASE,
    HOURGLASS,
    FBGIFT,
    FREESPIN,
    FRIENDS,
    STARS,
    GEM,
    DEFAULT_PRODUCT,
    ADD_FREE
};

// All that a message popup can say and do.
struct MessagePopupConfig {
    std::string headlineTerm = "lang/generic/info";
    std::string messageTerm = {}; // or the text itself, when it is no term
    std::vector<std::string> messageParams = {};
    IconType icon = IconType::POSITIVE;
    std::shared_ptr<PlayerInfo> player = {}; // shown instead of the icon
    std::string imageUrl = {};               // fills the popup instead of everything else

    // --- When the player confirms: the deep link, or else the page and the action.
    std::string deeplink = {}, link = {};
    PopupAction action = PopupAction::NONE;
    std::string dismissDeeplink = {}; // when he declines

    MessageCode messageCode = MessageCode::NONE; // what the service told
    std::uint32_t locationId = 0;
    std::int32_t deltaChips = 0;

    TextValues Values() const; // of messageParams, with numbers as the player's language writes them

    // As the service writes it. Throws when it is no JSON.
    static MessagePopupConfig FromJson(const std::string& text);
    // What the service tells by the name of a MessageCode. None when there is nothing to show: a newer service knows others.
    static std::optional<MessagePopupConfig> FromService(const std::string& code, PopupAction action, const std::string& settings);
};

} // namespace pino
