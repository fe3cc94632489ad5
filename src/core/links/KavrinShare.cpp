/*
 * Saves a picture as a JPEG and offers it to others. Share names the file after the game's title,
 * writes it, and gives it to onShare if that is set. When onShare is missing or returns false, the
 * message goes to the clipboard and a notice tells the player about the picture. A failed write
 * ends in an error popup before any of this.
 */
#include "core/links/KavrinShare.h"

#include <fmt/format.h>
#include <fstream>

#include "base/Log.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/MessagePopupView.h"
#include "protocol/ServerCommandTypes.h"
#include "runtime/draw/Picture.h"
#include "runtime/input/Input.h"
#include "runtime/input/InputDevice.h"
#include "runtime/text/Localisation.h"

namespace pino {

// Nothing that the player keeps there is written over.
static std::filesystem::path FreePlace(const std::filesystem::path& folder, const std::string& name) {
    // The name "Pinochle" gives Pinochle.jpeg, then Pinochle_2.jpeg, then Pinochle_3.jpeg. If
    // exists fails it returns false, so the loop ends there instead of throwing.
    std::error_code error;
    std::filesystem::path place = folder / (name + ".jpeg");
    for (int i = 2; std::filesystem::exists(place, error); ++i) place = folder / fmt::format("{}_{}.jpeg", name, i);
    return place;
}

void KavrinShare::Share(const Pixels& picture, const std::string& message, const std::string& subject) {
    std::string name = world.System<Localisation>().Translate("game/title");
    // Not every file system takes these characters in a name: "A/B: C" becomes "A_B_ C".
    std::ranges::replace_if(name, [](char c) { return std::string_view("/\\:*?\"<>|").find(c) != std::string_view::npos; }, '_');
    std::error_code error;
    if (folder.empty()) folder = std::filesystem::temp_directory_path(error);
    const Shared shared{onShare ? folder / (name + ".jpeg") : FreePlace(folder, name), message, subject};
    std::ofstream file(shared.image, std::ios::binary);
    file << EncodeJpeg(picture);
    // Closing writes out what is still buffered, so the check after it also catches a full disk,
    // not just a file that did not open.
    file.close();
    if (!file) {
        log::Error("the picture to share cannot be written");
        ShowError(world, "lang/share/failed");
        return;
    }
    if (onShare && onShare(shared)) return;
    world.System<Input>().Device().SetClipboard(message);
    auto& notice = ShowNotice(world, "lang/share/saved");
    notice.endsAt = {ServerCommandTypes::ROUND_START}; // the new cards need the room
    notice.priority = PopupPriority::READING;          // they may have come before the picture was drawn
    notice.SetHeadlineTerm("lang/share/saved_headline");
    if (onShare) return notice.SetMessageTerm("lang/share/downloaded");
    notice.SetMessageTerm("lang/share/saved", {(folder / "").string() + "\u200b" + // a long path breaks before the name
                                               shared.image.filename().string()});
}

} // namespace pino
