/*
 * Keeps the newest letter for each player and subject in a map and, when a folder is set, in a
 * text file as well, so that sending replaces and removing clears both.
 */
#include "practice/Outbox.h"

#include <fstream>

#include "base/Log.h"

namespace pino::practice {

void Outbox::Send(int uid, const std::string& subject, const std::string& mail, const std::string& text) {
    const std::string& letter = mails[{uid, subject}] = "To: " + mail + "\n\n" + text + "\n";
    // The letter is in memory by now; a file that fails to be written is logged and changes
    // nothing there.
    if (folder.empty()) return;
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    // Before anything is written there.
    std::filesystem::permissions(folder, std::filesystem::perms::owner_all, error);
    if (error || !(std::ofstream(FileOf(uid, subject)) << letter)) log::Error("the mail for player {} cannot be kept", uid);
}

void Outbox::Remove(int uid, const std::string& subject) {
    mails.erase({uid, subject});
    std::error_code none;
    if (!folder.empty()) std::filesystem::remove(FileOf(uid, subject), none);
}

void Outbox::RemoveAll(int uid) {
    std::erase_if(mails, [&](const auto& entry) { return entry.first.first == uid; });
    std::error_code none;
    // With an empty folder path the iterator starts at its end, so nothing happens. The space
    // keeps 17 from matching "170 password.txt".
    for (const auto& entry : std::filesystem::directory_iterator(folder, none))
        if (const std::string name = entry.path().filename().string();
            name.starts_with(std::to_string(uid) + " ") || name == std::to_string(uid) + ".txt")
            std::filesystem::remove(entry.path(), none);
}

} // namespace pino::practice
