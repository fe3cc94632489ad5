#pragma once
#include <deque>

#include "connection/backend/BackendRequestCommand.h"
#include "runtime/draw/SpritePtr.h"

namespace pino {

class AppConfig;
class ImageService;
class KavrinUser;
class NewsService;
class World;

// A picture from the operators, for some time.
struct ContentCard {
    std::string id, imageUrl;
    bool hasTimer = true;
    int action = 0, priority = 0; // what pressing it does; the lowest priority comes first
    double end = 0;               // on the steady clock

    static ContentCard Read(const Json& json, double now);
};

// Those that wait for the player: one each time he comes to the lobby.
class ContentCardModel {
public:
    bool isInitialized = false;
    std::deque<ContentCard> cards;
    void Reset() { *this = {}; }
};

// What became of a card: it is not delivered again.
struct ConsumedCard {
    enum Event { TAPPED = 1, CLOSED = 2 }; // closed, or over before its turn came
    std::string id;
    Event event;
};

class CreateContentCardPopupCommand : public BackendRequestCommand {
public:
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;
    void ShowNext(); // once its picture is there
    void OnPicture(const SpritePtr& picture);
    bool TakeCard();
    Routine Show();
    void OnTapped() { Consume(ConsumedCard::TAPPED); }
    void OnClosed() { Consume(ConsumedCard::CLOSED); }
    void Consume(ConsumedCard::Event event);

    Inject<AppConfig> config{this};
    Inject<ContentCardModel> model{this};
    Inject<ImageService> images{this};
    Inject<KavrinUser> user{this};
    Inject<NewsService> news{this};
    Inject<World> world{this};
    ContentCard card; // the next one
};

class ConsumeContentCardCommand : public Command {
public:
    void Execute() override;

private:
    Inject<IBackend> backend{this};
};

// They are the user's own.
class ResetContentCardsCommand : public Command {
public:
    void Execute() override { model->Reset(); }

private:
    Inject<ContentCardModel> model{this};
};

} // namespace pino
