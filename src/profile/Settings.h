#pragma once
#include "base/Json.h"
#include "base/Signal.h"
#include "core/sound/SoundService.h"
#include "events/SettingsEvent.h"
#include "game/cards/CardDeck.h"
#include "game/cards/CardOrder.h"
#include "wiring/Inject.h"

namespace pino {

class AppConfig;
class CookieService;
class EventDispatcher;
class World;

// The numbers are stored.
enum class QualitySetting { LOW, MEDIUM, HIGH };
enum class ChatSetting { ON, OFF, QUICKCHAT };

// What the player has chosen: one for all contexts. The service keeps it, this device a part of it for the
// time before the login. Views do not write here: they dispatch the requests of SettingsEvent.
class Settings : public Injectable {
public:
    // What this device remembers, at the start. The sounds follow the setting from then on.
    void OnInjected() override;
    // What the service keeps, after each login. Nothing is told before everything is read.
    void Read(const Json& userSettings);
    std::string Record() const; // JSON, as the service hears them
    void KeepUnsent(); // on this device, until the service has heard them
    std::vector<std::string> known; // the record that the service has, and those sent since without an answer
    std::string owner; // the uid of whose login was the last one
    std::string session; // ... and its session: the next player's account must not get them

    // Something was changed that the service does not know yet.
    bool IsModified() const { return isModified; }
    void Synchronized() { isModified = false; }
    void NotSynchronized() { isModified = true; } // after all
    bool isOnItsWay = false; // to the service, which must not hear the next change first

    // These are kept on this device, too. Sound and deck tell their change, also to the same value.
    SoundSetting Sound() const { return sound; }
    void SetSound(SoundSetting value);
    CardDeck Deck() const { return deck; }
    bool IsDeckKnown() const { return isDeckKnown; } // to the service
    void SetDeck(CardDeck value);
    CardSortMode SortMode() const { return sortMode; }
    void SetSortMode(CardSortMode value);
    QualitySetting Quality() const { return quality; }
    void SetQuality(QualitySetting value); // known to this device alone

    // These tell their change, also to the same value.
    bool AreTermsConfirmed() const;
    void SetTermsConfirmed(bool value);
    bool HidesTutorialQuestion() const { return hidesTutorialQuestion; }
    void SetHidesTutorialQuestion(bool value);
    int MiniSlotsBet() const { return miniSlotsBet; }
    void SetMiniSlotsBet(int value);

    // These travel with the next change that is told, or with SettingsEvent::UPDATE.
    ChatSetting Chat() const { return chat; }
    void SetChat(ChatSetting value) { Change(chat, value); }
    bool UsesHostSkin() const { return usesHostSkin; } // shows the cards and the table of who has opened it
    void SetUsesHostSkin(bool value) { Change(usesHostSkin, value); }
    int QuickPlayMaxBet() const { return quickPlayMaxBet; }
    void SetQuickPlayMaxBet(int value) { Change(quickPlayMaxBet, value); }
    int QuickPlayPlayers() const { return quickPlayPlayers; } // -1: any number
    void SetQuickPlayPlayers(int value) { Change(quickPlayPlayers, value); }
    bool QuickPlayAllowsCustomRules() const { return quickPlayAllowsCustomRules; }
    void SetQuickPlayAllowsCustomRules(bool value) { Change(quickPlayAllowsCustomRules, value); }

    // The service told which deck is chosen: the inventory selects its item.
    Signal<CardDeck> onDeckReceived;

private:
    void ReadDevice();
    void Tell();
    template <class T>
    void Change(T& field, T value) {
        isModified |= field != value;
        field = value;
    }

    Inject<AppConfig> config{this};
    Inject<SoundService> sounds{this};
    Inject<CookieService> cookies{this};
    Inject<EventDispatcher> dispatcher{this};
    Inject<World> world{this};

    bool isModified = false;
    SoundSetting sound = SoundSetting::SOUND_ONLY;
    CardDeck deck{};
    bool isDeckKnown = false;
    CardSortMode sortMode = CardSortMode::NORMAL;
    QualitySetting quality = QualitySetting::MEDIUM;
    ChatSetting chat = ChatSetting::ON;
    std::optional<bool> termsConfirmed; // unknown before the first login
    bool hidesTutorialQuestion = false, usesHostSkin = false, quickPlayAllowsCustomRules = false;
    int miniSlotsBet = 0, quickPlayMaxBet = 0, quickPlayPlayers = 0;
};

} // namespace pino
