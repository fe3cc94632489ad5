#pragma once
#include <filesystem>
#include <map>
#include <string>

namespace pino {

// The mails that the service writes. They go nowhere: whoever runs the service finds them in a folder that only he
// can read, the newest of each player in a file named by the uid.
class Outbox {
public:
    // Without a folder they are kept in memory.
    explicit Outbox(std::filesystem::path aFolder) : folder(std::move(aFolder)) {}

    void Send(int uid, const std::string& mail, const std::string& text);
    // What it said is no longer of use.
    void Remove(int uid);
    const std::map<int, std::string>& Mails() const { return mails; } // since the start

private:
    std::filesystem::path FileOf(int uid) const { return folder / (std::to_string(uid) + ".txt"); }
    const std::filesystem::path folder;
    std::map<int, std::string> mails;
};

} // namespace pino
