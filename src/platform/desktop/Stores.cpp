#include <libsecret/secret.h>

#include "base/Log.h"
#include "base/SideThread.h"
#include "connection/preferences/PreferenceStore.h"

namespace pino {

namespace {

const SecretSchema schema = {
    "org.pino.Login",
    SECRET_SCHEMA_NONE,
    {{"key", SECRET_SCHEMA_ATTRIBUTE_STRING}, {nullptr, SECRET_SCHEMA_ATTRIBUTE_STRING}},
    0,
    nullptr,
    nullptr,
    nullptr,
    nullptr,
    nullptr,
    nullptr,
    nullptr};

struct Failure {
    GError* error = nullptr;
    ~Failure() { g_clear_error(&error); }
    explicit operator bool() const { return error != nullptr; }
};

constexpr const char* noKeyring = "lang/login/login_popup/no_keyring";

// The user has one keyring for all folders: the logins of any but his usual one bear its name there.
std::string OwnerOf(const std::filesystem::path& folder) {
    std::error_code none;
    const bool isUsual = std::filesystem::equivalent(folder, std::filesystem::path(g_get_user_data_dir()) / "pinochle", none);
    return isUsual ? "" : " in " + std::filesystem::weakly_canonical(folder, none).string();
}

// Asks the keyring once for each entry and again only to change it: it is another process, and may be slow. What it does not
// take, as while it is locked, stays in the file of those who have none: nothing else opens a guest's account.
class Keyring : public MemoryStore<ISecretStore> {
public:
    Keyring(const std::filesystem::path& aFile, std::string anOwner) : file(aFile), owner(std::move(anOwner)) {}
    // The reason why it cannot be used, or none.
    std::optional<std::string> Load() {
        Failure failure;
        GHashTable* attributes = secret_attributes_build(&schema, nullptr);
        GList* items = secret_password_searchv_sync(
            &schema, attributes,
            SecretSearchFlags(SECRET_SEARCH_ALL | SECRET_SEARCH_UNLOCK | SECRET_SEARCH_LOAD_SECRETS), nullptr,
            &failure.error);
        g_hash_table_unref(attributes);
        if (failure) return failure.error->message;
        for (GList* item = items; item; item = item->next) Read(SECRET_RETRIEVABLE(item->data));
        g_list_free_full(items, g_object_unref);
        return {};
    }
    std::optional<std::string> Get(const std::string& key) const override {
        const auto refused = file.Get(key);
        return refused.value_or("").empty() ? MemoryStore::Get(key) : refused;
    }
    void Set(const std::string& key, const std::string& value) override {
        if (Get(key) == value) return;
        MemoryStore::Set(key, value);
        Failure failure;
        const bool isTaken = secret_password_store_sync(&schema, SECRET_COLLECTION_DEFAULT, "Pinochle", value.c_str(), nullptr,
                                                        &failure.error, "key", (key + owner).c_str(), nullptr);
        Report(failure);
        if (!isTaken) warning = noKeyring;
        if (!isTaken || file.Get(key)) file.Set(key, isTaken ? "" : value);
    }
    void Clear() override {
        for (const auto& [key, value] : values) {
            Failure failure; // of its own: a second one may not be written over it, and its entry would stay
            secret_password_clear_sync(&schema, nullptr, &failure.error, "key", (key + owner).c_str(), nullptr);
            Report(failure);
        }
        MemoryStore::Clear();
        file.Clear();
    }

private:
    void Read(SecretRetrievable* item) {
        GHashTable* attributes = secret_retrievable_get_attributes(item);
        const auto* name = static_cast<const char*>(g_hash_table_lookup(attributes, "key"));
        const std::string key = name ? name : "";
        const auto end = std::min(key.find(" in /"), key.size());
        SecretValue* value = secret_retrievable_retrieve_secret_sync(item, nullptr, nullptr);
        if (key.substr(end) == owner && value && secret_value_get_text(value)) values[key.substr(0, end)] = secret_value_get_text(value);
        if (value) secret_value_unref(value);
        g_hash_table_unref(attributes);
    }
    static void Report(const Failure& failure) {
        if (failure) log::Error("keyring: {}", failure.error->message);
    }
    FileStore<ISecretStore> file;
    const std::string owner;
};

// A login changes a dozen of them, and a slow disk takes its time for each: no frame waits for it.
class PatientFile : public MemoryStore<IPreferenceStore> {
public:
    explicit PatientFile(const std::filesystem::path& path) : file(path) { values = file.All(); }
    ~PatientFile() override {
        thread.reset();
        file.SetAll(values);
    }
    void Set(const std::string& key, const std::string& value) override { SetAll({{key, value}}); }
    void SetAll(const std::map<std::string, std::string>& entries) override {
        for (const auto& [key, value] : entries) MemoryStore::Set(key, value);
        WriteAgain();
    }
    void Clear() override {
        thread.emplace(); // what waits there is not to be written any more
        MemoryStore::Clear();
        file.Clear();
    }
    void WriteAgain() override {
        thread->Do([this, all = values, number = ++last]() -> SideThread::Result {
            if (number != last) return nullptr; // the next one writes this, too
            file.SetAll(all);
            isFailing = file.isFailing.load();
            return nullptr;
        });
        thread->Take(); // where there are no threads this does it
    }

private:
    FileStore<IPreferenceStore> file; // of the thread
    std::atomic<int> last = 0;
    std::optional<SideThread> thread{std::in_place};
};

} // namespace

std::unique_ptr<IPreferenceStore> OpenPreferenceStore(const std::filesystem::path& folder) {
    return std::make_unique<PatientFile>(folder / "preferences.json");
}

std::unique_ptr<ISecretStore> OpenSecretStore(const std::filesystem::path& folder) {
    const std::filesystem::path path = folder / "secrets.json";
    auto keyring = std::make_unique<Keyring>(path, OwnerOf(folder));
    const auto problem = keyring->Load();
    if (!problem) return keyring;
    log::Info("no keyring ({}): secrets are kept in a file that only this user can read", *problem);
    auto file = std::make_unique<FileStore<ISecretStore>>(path);
    file->warning = noKeyring;
    return file;
}

} // namespace pino
