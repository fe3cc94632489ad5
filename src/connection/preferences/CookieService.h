#pragma once
#include <set>
#include <string>

#include "base/Clock.h"
#include "base/Ref.h"
#include "base/Signal.h"
#include "connection/preferences/CookieType.h"
#include "runtime/Routine.h"
#include "wiring/Inject.h"

namespace pino {

class IPreferenceStore;
class ISecretStore;
class ICookieBridge;
struct ClientSetup;
class World;

// What the client remembers on the device: one for all contexts. An entry that is missing or unreadable has
// the default that CookieType.cpp lists.
//
//     if (!cookies->GetBool(CookieType::TUTORIAL_SEEN)) cookies->SetBool(CookieType::TUTORIAL_SEEN, true);
//
// What belongs to an account is kept for each service: no other one is ever told of it.
class CookieService : public Injectable, public Tracked {
public:
    using IdSet = std::set<std::string, std::less<>>;
    CookieService();
    ~CookieService();
    void OnInjected() override;

    std::string GetString(CookieType type) const;
    bool GetBool(CookieType type) const;
    int GetInt(CookieType type) const;
    IdSet GetHashSet(CookieType type) const;
    // Without an entry: 26 days ago.
    Clock::WallTime GetDate(CookieType type) const;

    void SetString(CookieType type, const std::string& value);
    void SetBool(CookieType type, bool value) { SetString(type, value ? "true" : "false"); }
    void SetInt(CookieType type, int value) { SetString(type, std::to_string(value)); }
    void SetHashSet(CookieType type, const IdSet& ids);
    void SetDate(CookieType type, Clock::WallTime date);

    void AddLoggedInUser(const std::string& uid) { AddTo(CookieType::LOGGED_IN_USERS, uid); }
    void AddAdIdUser(const std::string& uid) { AddTo(CookieType::AD_ID_USERS, uid); }
    // At each login. What the one before him has chosen or written here is put aside until he comes back.
    void ChangePlayer(const std::string& uid);
    // Before another anonymous account takes its place.
    void PutAnonymousAside();
    bool AdIdUserExists(const std::string& uid) const {
        return GetHashSet(CookieType::AD_ID_USERS).contains(uid);
    }

    // When this device does not keep them as it should: a term, or nothing.
    std::string SecretsWarning() const;

    // Takes over what other apps of the service know of the player; onGetAll tells when that is done.
    void LoadGlobal();
    Signal<> onGetAll;
    void ClearLocal();

private:
    IPreferenceStore& StoreOf(const CookieEntry& entry) const;
    std::string KeyOf(const CookieEntry& entry) const;
    void AddTo(CookieType type, const std::string& uid);
    static Routine WriteAgain(Ref<CookieService> self);
    void ReceiveAll();
    void ReceiveUpdate(std::string key);

    Inject<ClientSetup> setup{this};
    Inject<World> world{this};
    Inject<IPreferenceStore> preferences{this};
    Inject<ISecretStore> secrets{this};
    Inject<ICookieBridge> bridge{this};
    const std::unique_ptr<IPreferenceStore> temporary; // with accounts that end with the program
    bool globalSavingActive = false;
    bool isAtHome = true; // with the service that was the first on this device
};

} // namespace pino
