#pragma once
#include <memory>

#include "core/assets/ContentService.h"
#include "game/cards/CardDeck.h"
#include "wiring/Command.h"

namespace pino {

class AnswerProgress;
class CookieService;
class Inventory;
class IServer;
class Localisation;
class NewsService;
class Settings;
class World;

// The set of pictures that was asked for last: one for all contexts. NONE: the program's own deck is shown.
struct DeckInUse {
    Atlases atlas = Atlases::NONE;
    bool isMissing = false; // it did not come
    bool isFailureTold = false;
};

// Puts a deck into force: after each login the one of the settings, for AppEvent::DECK_SELECTED the one it
// names, else the language's default. Texts call the cards as the deck does. While its pictures come, and when
// they don't, the cards that are part of the program are shown; back in the lobby they are asked for again, unseen.
class LoadDeckCommand : public Command {
public:
    void Execute() override;

private:
    CardDeck Choose(Language language) const;
    void OnLoaded(const ContentService::Pictures& pictures);

    Inject<ContentService> content{this};
    Inject<CookieService> cookies{this};
    Inject<DeckInUse> inUse{this};
    Inject<Inventory> inventory{this};
    Inject<Localisation> localisation{this};
    Inject<NewsService> news{this};
    Inject<Settings> settings{this};
    Inject<World> world{this};
    Atlases atlas{};
    std::shared_ptr<AnswerProgress> progress;
};

// Before the login: the cards that are part of the program, as this player knows them.
class ShowFirstDeckCommand : public Command {
public:
    void Execute() override;

private:
    Inject<CookieService> cookies{this};
    Inject<Localisation> localisation{this};
    Inject<Settings> settings{this};
    Inject<World> world{this};
};

// Some decks have letters on their cards that depend on the language.
class ReloadDeckCommand : public Command {
public:
    void Execute() override;

private:
    Inject<IServer> server{this};
    Inject<Settings> settings{this};
};

} // namespace pino
