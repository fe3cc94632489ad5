#pragma once
#include <string>

#include "core/popups/PopupView.h"
#include "wiring/Command.h"

namespace pino {

class AppConfig;
class CookieService;
class IAnalyticsService;
class IBackend;
class IStoreReview;
class NewsService;
class World;

// Where this client can be rated in its store; empty when it came from none.
std::string RateLink(World& world);

// Whether the player likes the game: on LobbyEvent::RATE_POPUP.
class RateUsPopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<IAnalyticsService> analytics{this};
    Inject<CookieService> cookies{this};
    Inject<World> world{this};
};

// Its question: TemplateId::POPUP_RATEUS_QUESTION.
class RateUsQuestionPopupView : public PopupView {
public:
    RateUsQuestionPopupView() { place = PopupContainer::LOBBY; }
    void OnInstantiate() override;
    void OnClickClose() override;

private:
    Inject<IAnalyticsService> analytics{this};
};

// The way to the store: TemplateId::POPUP_RATEUS.
class RateUsPopupView : public PopupView {
public:
    RateUsPopupView() { place = PopupContainer::LOBBY; }
    void OnInstantiate() override;
    void OnClickClose() override { React({}); }

private:
    void React(const std::string& link);
};

// Who does may tell others, who does not tells us.
class RateUsPopupResultCommand : public Command {
public:
    void Execute() override;

private:
    Inject<IAnalyticsService> analytics{this};
    Inject<CookieService> cookies{this};
    Inject<World> world{this};
};

// With the store's page, or nothing. Some stores ask in a dialog of their own, whatever the answer was.
class RateReactionCommand : public Command {
public:
    void Execute() override;

private:
    Inject<AppConfig> config{this};
    Inject<IAnalyticsService> analytics{this};
    Inject<World> world{this};
};

class GooglePlayReviewCommand : public Command {
public:
    void Execute() override;

private:
    void OnReady(const bool& isReady);
    Inject<NewsService> news{this};
    Inject<IStoreReview> review{this};
};

class IosReviewCommand : public Command {
public:
    void Execute() override;

private:
    Inject<IBackend> backend{this};
};

} // namespace pino
