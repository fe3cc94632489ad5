#pragma once
#include <vector>

#include "core/assets/AssetIds.h"
#include "core/popups/PopupMediator.h"
#include "profile/account/Verification.h"

namespace pino {

class AppConfig;
class IDeeplinkService;
class IFacebookService;
class KavrinUser;
enum class ProductCategory;

// What the profile consists of, from the top.
struct ProfileKind {
    bool isAnonymous = false, verified = false, hasClan = false;
    bool isMobile = false, isInNetwork = false; // a social one
};
std::vector<TemplateId> ProfileContainers(const ProfileKind& kind);

// For LobbyButtonEvent::PROFILE. Asks first whether the mail address has been confirmed meanwhile.
class ProfilePopupCommand : public VerificationCommand {
public:
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;
    TemplateId Id() const;
    Inject<AppConfig> config{this};
    Inject<World> world{this};
};

// The player's own page: who he is, what he has chosen, his account. Each part is a template with its own view.
class ProfilePopupView : public BasePopupView {
public:
    void OnInstantiate() override;
    void Init(const ProfileKind& kind);
};

class ProfilePopupMediator : public PopupMediator<ProfilePopupView> {
public:
    void OnInstantiate() override;
    void OnRegister() override;
    void OnRemove() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnChanged() { hasChanges = true; }
    void OnShop(const ProductCategory& category);
    void GoOn(const std::string& scene);

    Inject<AppConfig> config{this};
    Inject<IDeeplinkService> links{this};
    Inject<IFacebookService> facebook{this}; // or none
    Inject<KavrinUser> user{this};
    Inject<LoginData> loginData{this};
    bool hasChanges = false; // of what the login brings
};

} // namespace pino
