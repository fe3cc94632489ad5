#include "profile/decks/DeckCommands.h"

#include "connection/preferences/CookieService.h"
#include "connection/server/IServer.h"
#include "core/popups/IProgress.h"
#include "core/popups/MessageCommands.h"
#include "core/popups/NewsService.h"
#include "events/AppEvent.h"
#include "events/LoginEvent.h"
#include "game/cards/CardAtlas.h"
#include "profile/Settings.h"
#include "profile/inventory/Inventory.h"
#include "runtime/text/Localisation.h"

namespace pino {

void LoadDeckCommand::Execute() {
    const bool isInLobby = TriggeringEvent().Key() == AppEvent::ENTERED_LOBBY;
    const bool isMissing = std::exchange(inUse->isMissing, false);
    if (isInLobby && !isMissing) return;
    const Language language = LanguageOf(localisation->Language());
    const CardDeck deck = Choose(language);
    // Whoever has chosen on another device is not asked again here.
    if (TriggeringEvent().Key() == LoginEvent::LOGIN_SUCCESS && deck != DefaultDeck(language))
        cookies->SetBool(CookieType::DECK_SELECTED, true);
    settings->SetDeck(deck);
    world->System<CardAtlas>().NameCards(deck);

    atlas = DeckAtlas(deck, language);
    if (std::exchange(inUse->atlas, atlas) == atlas) return;
    content->LoadAtlas(atlas, {this, &LoadDeckCommand::OnLoaded});
    progress = std::make_shared<AnswerProgress>();
    if (!isInLobby) dispatcher->Dispatch<std::shared_ptr<IProgress>>(AppEvent::LOAD_GENERIC, progress);
}

CardDeck LoadDeckCommand::Choose(Language language) const {
    if (TriggeringEvent().Key() == LoginEvent::LOGIN_SUCCESS) {
        // Without a choice the deck follows the language. One that this device has not set was chosen on another.
        const bool isOfHere = cookies->GetString(CookieType::SETTINGS_DECK) == std::to_string(int(settings->Deck()));
        const bool isChosen = cookies->GetBool(CookieType::DECK_SELECTED) || (settings->IsDeckKnown() && !isOfHere);
        const bool isOffered = std::ranges::find(OfferedDecks(), settings->Deck()) != OfferedDecks().end();
        return isChosen && isOffered ? settings->Deck() : DefaultDeck(language);
    }
    if (const CardDeck* chosen = FindData<CardDeck>()) return *chosen;
    // Pictures that did not come are asked for again, or have come since: they must not cost the player the deck that he has
    // chosen. That it has expired he is told in the lobby.
    const bool isOver = TriggeringEvent().Key() == AppEvent::DECK_SELECTED && !inventory->IsAvailable(DeckItemId(settings->Deck()));
    const bool isHis = inUse->atlas == Atlases::NONE || cookies->GetBool(CookieType::DECK_SELECTED);
    return isHis && !isOver ? settings->Deck() : DefaultDeck(language);
}

void LoadDeckCommand::OnLoaded(const ContentService::Pictures& pictures) {
    progress->isDone = true;
    if (inUse->atlas != atlas) return; // another deck was chosen meanwhile
    auto& cards = world->System<CardAtlas>();
    if (!pictures.empty()) return cards.SetDeck(settings->Deck(), pictures);
    inUse->atlas = Atlases::NONE;
    inUse->isMissing = true;
    cards.UseBuiltInDeck(settings->Deck());
    if (FindData<CardDeck>()) inUse->isFailureTold = false; // of the last choice
    if (!news->IsInLobby()) return; // nothing comes over his cards: the lobby asks again
    // Once is enough: OK tries again and logs in again, and after that one can play with the cards that are there.
    if (!std::exchange(inUse->isFailureTold, true)) dispatcher->Dispatch(AppEvent::GENERIC_ERROR, AppErrorType::DECK_LOADING_FAILED);
}

void ShowFirstDeckCommand::Execute() {
    const CardDeck byLanguage = DefaultDeck(LanguageOf(localisation->Language()));
    world->System<CardAtlas>().UseBuiltInDeck(cookies->GetBool(CookieType::DECK_SELECTED) ? settings->Deck() : byLanguage);
}

void ReloadDeckCommand::Execute() {
    if (server->MyName().empty()) return; // the login puts the account's deck into force, and sees where it was chosen
    dispatcher->Dispatch(AppEvent::DECK_SELECTED, settings->Deck());
}

} // namespace pino
