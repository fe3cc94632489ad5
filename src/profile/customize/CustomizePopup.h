#pragma once
#include "core/popups/PopupMediator.h"
#include "core/popups/TabPopupView.h"
#include "events/ProfileEvent.h"
#include "wiring/Command.h"

namespace pino {

class AppConfig;
class CookieService;
class Inventory;
class Leveling;
class Settings;
struct DeckButtonData;

// For ProfileEvent::CUSTOMIZE, whose payload is the page.
class CustomizePopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<AppConfig> config{this};
    Inject<Leveling> leveling{this};
    Inject<Settings> settings{this};
    Inject<World> world{this};
};

// Where the player dresses the game: picture and frame, card back, table, deck. A choice counts at once; the close button
// takes those of this visit back, the pages' own buttons keep them.
class CustomizePopupView : public TabPopupView {
public:
    struct Choices {
        std::string table, cardBack, deck; // ids
    };
    Signal<> onPopupClose; // before it closes without keeping
    Signal<> onDeckKept;

    void OnInstantiate() override;
    void Init(Choices original, CustomizeSection section);
    const Choices& Original() const { return original; }
    void KeepDeck(std::string id) { original.deck = std::move(id); }
    void OnClickClose() override;

protected:
    void OnPageMade(int index, SceneObject& page) override;

private:
    Choices original;
};

class CustomizePopupMediator : public PopupMediator<CustomizePopupView> {
public:
    void OnInstantiate() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnDone() { Object().Destroy(); }
    void OnDeckChosen(DeckButtonData deck);
    void ConfirmDeck();
    void TakeBack();
    Inject<CookieService> cookies{this};
    Inject<Inventory> inventory{this};
    Inject<Leveling> leveling{this};
    Inject<Settings> settings{this};
};

} // namespace pino
