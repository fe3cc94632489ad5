#include "practice/Outbox.h"

#include <fstream>

#include "base/Log.h"

namespace pino {

void Outbox::Send(int uid, const std::string& mail, const std::string& text) {
    mails[uid] = "To: " + mail + "\n\n" + text + "\n";
    if (folder.empty()) return;
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    // Before anything is written there.
    std::filesystem::permissions(folder, std::filesystem::perms::owner_all, error);
    if (error || !(std::ofstream(FileOf(uid)) << mails[uid])) log::Error("the mail for player {} cannot be kept", uid);
}

void Outbox::Remove(int uid) {
    mails.erase(uid);
    std::error_code none;
    if (!folder.empty()) std::filesystem::remove(FileOf(uid), none);
}

} // namespace pino
