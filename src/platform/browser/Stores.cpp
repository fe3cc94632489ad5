#include <nlohmann/json.hpp>

#include "base/Log.h"
#include "connection/preferences/PreferenceStore.h"
#include "platform/browser/Bridge.h"

namespace pino {

namespace {

// In the browser's storage, which only pages from this page's own address can read.
template <class Store>
class PageStore : public MemoryStore<Store> {
public:
    explicit PageStore(std::string aName) : name(std::move(aName)) {
        const auto json = nlohmann::json::parse(TakeText(page_stored(name.c_str())), nullptr, false);
        if (json.is_object())
            for (const auto& [key, value] : json.items())
                if (value.is_string()) this->values[key] = value;
        Write(); // storage may be forbidden
    }
    void Set(const std::string& key, const std::string& value) override {
        if (this->Get(key) == value) return;
        MemoryStore<Store>::Set(key, value);
        Write();
    }
    void Clear() override {
        MemoryStore<Store>::Clear();
        Write();
    }

private:
    void Write() {
        const nlohmann::json json = this->values;
        const std::string text = json.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
        const bool isKept = page_store(name.c_str(), text.c_str());
        if (!isKept) log::Error("the browser does not store {}", name);
        if constexpr (std::same_as<Store, ISecretStore>) this->warning = isKept ? "" : "lang/login/login_popup/no_storage";
    }
    const std::string name;
};

} // namespace

std::unique_ptr<IPreferenceStore> OpenPreferenceStore(const std::filesystem::path&) {
    return std::make_unique<PageStore<IPreferenceStore>>("pinochle.preferences");
}
std::unique_ptr<ISecretStore> OpenSecretStore(const std::filesystem::path&) {
    return std::make_unique<PageStore<ISecretStore>>("pinochle.secrets");
}

} // namespace pino
