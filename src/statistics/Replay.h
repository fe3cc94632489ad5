/*
 * Declares what turns a played round into a replay: a link that writes itself as a query, a
 * command that opens it, another that shares it, and a popup with its mediator. The popup's view
 * only signals the wish to share and leaves the rest to the mediator's OnShare.
 */
#pragma once
#include "core/popups/PopupMediator.h"
#include "wiring/Command.h"

namespace pino {

class AppConfig;
class ImageService;
class ImageView;
class KavrinShare;
class Localisation;
class Settings;
class WebService;
struct ClientSetup;
struct WelcomeData;

// Names a round to the service that draws replays.
struct ReplayLink {
    // Without initializers, so these are indeterminate unless the link is made with braces. Both
    // are plain ints, and a call that swaps them still compiles.
    int roundId, gameId;
    std::string language;
    int deck;

    // Signed, and in Base64.
    std::string Query(const std::string& salt) const;
};

// StatisticEvent::REPLAY_REQUESTED: a page in the browser, on phones a picture.
class OpenReplayCommand : public Command {
public:
    void Execute() override;

private:
    Inject<AppConfig> config{this};
    Inject<ClientSetup> setup{this};
    Inject<Localisation> localisation{this};
    Inject<Settings> settings{this};
    Inject<WelcomeData> welcome{this};
    Inject<WebService> web{this};
    Inject<World> world{this};
};

// TemplateId::POPUP_REPLAY
class ReplayPopupView : public BasePopupView {
public:
    Signal<> onShare;

    void Init(const std::string& anUrl, int roundId);
    const std::string& Url() const { return url; }
    void OnInstantiate() override;

private:
    void OnLoaded();
    void OnFailed();
    // Url() hands out a reference to this, which is good only as long as the view lives.
    std::string url;
    ImageView* imageView = nullptr;
};

class ReplayPopupMediator : public PopupMediator<ReplayPopupView> {
public:
    void OnInstantiate() override;
    void OnRemove() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnShare();
    Inject<ImageService> images{this};
};

// StatisticEvent::SHARE_REPLAY
class ShareReplayCommand : public Command {
public:
    void Execute() override;

private:
    Inject<ImageService> images{this};
    Inject<KavrinShare> share{this};
    Inject<Localisation> localisation{this};
};

} // namespace pino
