#pragma once
#include <deque>

#include "connection/backend/BackendRequestCommand.h"

namespace pino {

class KavrinUser;
class MessagePopupView;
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

// Asks for them at the first visit after each login.
class LoadContentCardsCommand : public BackendRequestCommand {
public:
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;

    Inject<ContentCardModel> model{this};
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
};

class CreateContentCardPopupCommand : public Command {
public:
    void Execute() override { ShowNext(); }

private:
    void ShowNext();
    void Show(const ContentCard& card);
    void OnTapped() { Consume(ConsumedCard::TAPPED); }
    void OnClosed() { Consume(ConsumedCard::CLOSED); }
    void Consume(ConsumedCard::Event event);

    Inject<ContentCardModel> model{this};
    Inject<World> world{this};
    std::string shown; // the card's id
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
