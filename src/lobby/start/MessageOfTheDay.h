#pragma once
#include <optional>
#include <string>

#include "core/popups/PopupAction.h"
#include "protocol/Value.h"
#include "wiring/Command.h"

namespace pino {

class CookieService;
class KavrinUser;
class NewsService;
class SceneObject;
class World;

// What the service wants everybody to know.
struct MessageOfTheDay {
    PopupAction action = PopupAction::NONE;
    std::string message, button, link, image; // the last is an address
    int id = 0;                               // 0: is not counted

    // By language; "*" is for all others. None when there is nothing to show.
    static std::optional<MessageOfTheDay> Read(const TypedObject& texts, const std::string& language);
};

class MessageOfTheDayCommand : public Command {
public:
    static constexpr int mostTimes = 4; // each message on a device
    void Execute() override;

private:
    bool CountsOnce(int id);
    static SceneObject* Show(World& world, const MessageOfTheDay& news);

    Inject<CookieService> cookies{this};
    Inject<KavrinUser> user{this};
    Inject<NewsService> newsService{this};
    Inject<World> world{this};
};

} // namespace pino
