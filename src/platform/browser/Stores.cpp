#include <nlohmann/json.hpp>

#include "base/Log.h"
#include "connection/preferences/PreferenceStore.h"
#include "platform/browser/Bridge.h"

namespace pino {

namespace {

// In the browser's storage, which only pages from this page's own address can read. Other tabs write there, too: it is
// read each time, or they would undo each other's changes.
template <class Store>
class PageStore : public Store {
public:
    explicit PageStore(std::string aName) : name(std::move(aName)) { Write(Read()); } // storage may be forbidden

    std::optional<std::string> Get(const std::string& key) const override {
        const auto values = Read();
        const auto found = values.find(key);
        return found != values.end() && found->is_string() ? std::optional(found->template get<std::string>()) : std::nullopt;
    }
    void Set(const std::string& key, const std::string& value) override {
        if (Get(key) == value) return;
        auto values = Read();
        values[key] = value;
        Write(values);
    }
    void Clear() override { Write(nlohmann::json::object()); }

private:
    nlohmann::json Read() const {
        auto values = nlohmann::json::parse(isKept ? TakeText(page_stored(name.c_str())) : unkept, nullptr, false);
        return values.is_object() ? values : nlohmann::json::object();
    }
    void Write(const nlohmann::json& values) {
        const std::string text = values.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
        isKept = page_store(name.c_str(), text.c_str());
        unkept = isKept ? "" : text;
        if (!isKept) log::Error("the browser does not store {}", name);
        if constexpr (std::same_as<Store, ISecretStore>) this->warning = isKept ? "" : "lang/login/login_popup/no_storage";
    }

    const std::string name;
    bool isKept = true;
    std::string unkept; // lost with the page
};

} // namespace

std::unique_ptr<IPreferenceStore> OpenPreferenceStore(const std::filesystem::path&) {
    return std::make_unique<PageStore<IPreferenceStore>>("pinochle.preferences");
}
std::unique_ptr<ISecretStore> OpenSecretStore(const std::filesystem::path&) {
    return std::make_unique<PageStore<ISecretStore>>("pinochle.secrets");
}

} // namespace pino
