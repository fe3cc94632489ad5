#pragma once
#include <filesystem>
#include <map>
#include <string>

namespace pino::practice {

// The mails that the service writes. They go nowhere: whoever runs the service finds them in a folder that only he
// can read, the newest of each player and subject: "17 password.txt".
class Outbox {
public:
    // Without a folder they are kept in memory.
    explicit Outbox(std::filesystem::path aFolder) : folder(std::move(aFolder)) {}

    void Send(int uid, const std::string& subject, const std::string& mail, const std::string& text);
    // What it said is no longer of use.
    void Remove(int uid, const std::string& subject);
    void RemoveAll(int uid);

    const std::filesystem::path& Folder() const { return folder; }
    using Letter = std::pair<int, std::string>; // uid and subject
    const std::map<Letter, std::string>& Mails() const { return mails; } // since the start

private:
    std::filesystem::path FileOf(int uid, const std::string& subject) const {
        return folder / (std::to_string(uid) + " " + subject + ".txt");
    }
    const std::filesystem::path folder;
    std::map<Letter, std::string> mails;
};

} // namespace pino::practice
