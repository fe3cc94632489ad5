#pragma once
#include "events/ProfileEvent.h"
#include "game/cards/CardDeck.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class KavrinUser;
struct ClientSetup;
struct GameConfig;
class Leveling;
struct ClanMembership;
class Settings;
struct LoginData;
struct WelcomeData;

// The parts of the profile: each is a template with one of these views. What only leads on is a button with its event.

// A part that bears the player's name: a new one is shown as soon as it was asked for, and taken back when the service
// refuses it. Mediators of such parts derive from NameMediator.
class NameView : public BaseView {
public:
    virtual void ShowName(const std::string& name) = 0; // exactly these characters
};

template <class View>
class NameMediator : public BaseMediator<View> {
public:
    void UpdateListeners(bool toAdd) override;

protected:
    Inject<KavrinUser> user{this};

private:
    void OnFailed();
};

// Picture, name, stars and trust.
class ProfileContainerBasicView : public NameView {
public:
    Signal<> onAvatarButtonClicked, onStarsClicked, onTrustClicked;
    void OnInstantiate() override;
    void UpdateData(const KavrinUser& user);
    void ShowName(const std::string& name) override;
};

class ProfileContainerBasicMediator : public NameMediator<ProfileContainerBasicView> {
public:
    void OnRegister() override { Refresh(); }
    void UpdateListeners(bool toAdd) override;

private:
    void Refresh();
    void OnAvatar();
    void OnStars();
    void OnTrust();
};

// His clan and what he is in it.
class ProfileContainerClansView : public BaseView {
public:
    Signal<> onClanHouse, onLeaveClan;
    void OnInstantiate() override;
    void Init(const ClanMembership& clan);
};

class ProfileContainerClansMediator : public BaseMediator<ProfileContainerClansView> {
public:
    void OnRegister() override { Refresh(); }
    void UpdateListeners(bool toAdd) override;

private:
    void Refresh();
    void OnClanHouse();
    void OnLeave();
    Inject<KavrinUser> user{this};
};

class ProfileContainerDetailsView : public BaseView {
public:
    Signal<> onStatistics;
    void OnInstantiate() override;
};

class ProfileContainerDetailsMediator : public BaseMediator<ProfileContainerDetailsView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnStatistics();
    Inject<GameConfig> config{this};
    Inject<KavrinUser> user{this};
};

// What he has chosen of what his level has unlocked and of his decks.
class ProfileContainerCustomizeView : public BaseView {
public:
    Signal<CustomizeSection> onSection;
    Signal<bool> onUseHostSkin;
    void OnInstantiate() override;
    void UpdateSelection(const Leveling& leveling, const Settings& settings);
    void ShowDeck(CardDeck deck);
};

class ProfileContainerCustomizeMediator : public BaseMediator<ProfileContainerCustomizeView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void Refresh();
    void ShowDeck();
    void OnSection(CustomizeSection section);
    void OnUseHostSkin(bool isUsed);
    Inject<Leveling> leveling{this};
    Inject<Settings> settings{this};
};

// Name, mail address and password, each with the way to change it.
class ProfileContainerPersonalView : public NameView {
public:
    void Init(const KavrinUser& user, const LoginData& login);
    void ShowName(const std::string& name) override;
};

class ProfileContainerPersonalMediator : public NameMediator<ProfileContainerPersonalView> {
public:
    void OnRegister() override { Refresh(); }
    void UpdateListeners(bool toAdd) override;

private:
    void Refresh();
    Inject<LoginData> loginData{this};
};

// In its place for who plays without an account: what he gains by one.
class ProfileContainerClaimAnonymousView : public NameView {
public:
    void Init(const KavrinUser& user, int reward);
    void ShowName(const std::string& name) override;
};

class ProfileContainerClaimAnonymousMediator : public NameMediator<ProfileContainerClaimAnonymousView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void CloseProfile();
    Inject<WelcomeData> welcome{this};
};

// "Your address is not confirmed yet."
class ProfileContainerVerifyView : public BaseView {
public:
    Signal<> onVerify;
    void OnInstantiate() override;
};

class ProfileContainerVerifyMediator : public BaseMediator<ProfileContainerVerifyView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void OnVerify();
};

// The way out: a button of that name, or the container itself. The page of a social network has its own.
class ProfileContainerLogoutView : public BaseView {
public:
    Signal<> onLogout;
    void OnInstantiate() override;
};

class ProfileContainerLogoutMediator : public BaseMediator<ProfileContainerLogoutView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnLogout();
    Inject<ClientSetup> setup{this};
};

} // namespace pino
