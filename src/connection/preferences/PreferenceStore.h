#pragma once
#include <atomic>
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>

namespace pino {

// Texts under keys that outlast the program.
class IPreferenceStore {
public:
    virtual ~IPreferenceStore() = default;
    virtual std::optional<std::string> Get(const std::string& key) const = 0;
    virtual void Set(const std::string& key, const std::string& value) = 0;
    virtual void SetAll(const std::map<std::string, std::string>& entries) {
        for (const auto& [key, value] : entries) Set(key, value);
    }
    virtual void Clear() = 0;
    virtual void WriteAgain() {} // all of it
    std::atomic<bool> isFailing = false; // what was last changed is forgotten at the end: the disk is full, or may not be written
};

// The same for passwords and tokens.
class ISecretStore : public IPreferenceStore {
public:
    const char* warning = ""; // what the player is told where he gives a password: a term, or nothing
};

// For tests, and for devices that keep nothing.
template <class Store>
class MemoryStore : public Store {
public:
    std::optional<std::string> Get(const std::string& key) const override {
        const auto found = values.find(key);
        return found == values.end() ? std::nullopt : std::optional(found->second);
    }
    void Set(const std::string& key, const std::string& value) override { values[key] = value; }
    void Clear() override { values.clear(); }
    const std::map<std::string, std::string>& All() const { return values; }

protected:
    std::map<std::string, std::string> values;
};

// One JSON file that only its owner can read, replaced as a whole at each change. What another window of the program has
// written meanwhile stays.
template <class Store>
class FileStore : public MemoryStore<Store> {
public:
    explicit FileStore(std::filesystem::path aFile);
    void Set(const std::string& key, const std::string& value) override { SetAll({{key, value}}); }
    void SetAll(const std::map<std::string, std::string>& entries) override; // all or none
    void Clear() override;
    void WriteAgain() override { Write(); }

private:
    using Values = std::map<std::string, std::string>;
    std::optional<Values> Read() const;
    void Write();
    const std::filesystem::path file;
    Values unwritten;
};

// Where this platform keeps them. On desktops secrets are in the keyring, or in a file where no keyring answers.
std::unique_ptr<IPreferenceStore> OpenPreferenceStore(const std::filesystem::path& folder);
std::unique_ptr<ISecretStore> OpenSecretStore(const std::filesystem::path& folder);

} // namespace pino
