#pragma once
#include <map>
#include <string>

#include "core/config/ClientPlatform.h"
#include "runtime/layout/Screen.h"

namespace pino {

enum class GameId { PINOCHLE = 8 };

// The live one is what the service names, and has no preset.
enum class ServerType { LIVE, MIRROR, DEV, LOCAL, FAIL };

struct ServerPreset {
    std::string host;
    int port = 0;
};

// What the whole client needs to know about itself. Inject<AppConfig>, or world.System<AppConfig>() in components.
class AppConfig : public WorldSystem {
public:
    explicit AppConfig(World& aWorld) : WorldSystem(aWorld), screen(aWorld.System<Screen>()) {}
    void OnPhase(Phase) override {}

    static constexpr std::int16_t protocolVersion = 6; // told to the game server at the login
    // How the service knows this game among its others.
    static constexpr GameId gameId = GameId::PINOCHLE;
    static inline const std::string gameVersion = "1.0.7", zone = "pino", defaultLanguage = "de";

    // Phones and tablets have other templates and other ways than desktops. Stays the same for a whole run.
    bool IsMobileFlow() const { return screen.IsMobile(); }
    // The one of two that suits the flow: config->ForFlow(TemplateId::POPUP_PROFILE,
    // TemplateId::POPUP_PROFILE_DESKTOP)
    template <class T>
    T ForFlow(T mobile, T desktop) const {
        return IsMobileFlow() ? mobile : desktop;
    }

    ClientPlatform client = PlatformOfThisProgram();
    std::string campaign; // the marketing origin, when the player came by one
    // Where a registration comes from: the campaign, or the client with this ending.
    std::string Origin(std::string_view ending) const {
        return campaign.empty() ? std::string(ClientCode(client)).append(ending) : campaign;
    }

    // Told by the game server at the login.
    double chipsTribute = 0; // the share of the stakes that the house keeps
    double chipsDownbid = 0;
    // What going down costs. As the game server counts: in 32-bit numbers.
    int Downbid(int stake) const { return static_cast<int>(std::ceil(float(stake) * float(chipsDownbid))); }

    bool hasClans = true; // otherwise no name bears a clan's tag

    // Sent with the login.
    bool autoSubscribe = false;

    bool newRules = true; // tables are created with the newer rules
    std::map<std::string, std::string> deepLinkQuery; // a reward that waits to be redeemed

    // For developers
    bool autoGameStart = false; // games begin without asking
    std::map<ServerType, ServerPreset> serverPresets;
    std::optional<ServerPreset> gameServer; // instead of the one that the service names

private:
    Screen& screen;
};

} // namespace pino
