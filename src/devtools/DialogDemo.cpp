#include "devtools/DialogDemo.h"

#include <functional>
#include <map>
#include <stdexcept>

#include "core/scenes/RoomModel.h"
#include "game/commands/ShowEvent.h"
#include "game/round/Anouncing.h"
#include "game/round/Bidding.h"
#include "game/round/CardSelection.h"
#include "game/round/Melding.h"
#include "game/table/GameModel.h"
#include "social/chat/ChatEvent.h"
#include "wiring/BaseContext.h"

namespace pino::devtools {

namespace {

struct Demo {
    BaseContext& context;
    GameModel& table = *context.GetInstance<GameModel>();

    template <class T>
    T& Get() {
        return *context.GetInstance<T>();
    }
    template <class... Payload>
    void Show(ShowEvent event, Payload... payload) {
        context.dispatcher.Dispatch(event, std::move(payload)...);
    }
    void Begin(GamePhase phase) { table.SetPhase(phase); }

    // Two of the own cards are chosen already.
    void Pick(CardSelection& selection) {
        for (int i = 0; i < 2; ++i) {
            const Cards& hand = table.hands[0].GetCards();
            selection.ChangeSelection({&table.hands[0], {hand[hand.size() / 2]}});
        }
    }

    void Bid() { Show(ShowEvent::BID, BidData{table.localPlayers[1], table.myPlayer, nullptr, 250}); }
    void Speak() {
        int i = 0;
        for (const char* text : {"Pass", "250", "Not me!", "I call:\nTen of hearts"})
            context.dispatcher.Dispatch(ChatEvent::BUBBLE_MESSAGE,
                                        BubbleChatData{table.localPlayers.at(i++), text, BubbleType::SYSTEM});
    }
    void LayAway() {
        table.dabbSize = 4;
        Begin(GamePhase::DABB);
        Show(ShowEvent::LAY_AWAY);
        Pick(Get<Dabb>());
    }
    void Call() {
        Begin(GamePhase::CALLING);
        Show(ShowEvent::CALL);
    }
    void Trade() {
        Begin(GamePhase::TRADING);
        Show(ShowEvent::TRADE);
        Pick(Get<Trading>());
    }
    void Announce() {
        table.rules = {int(PinoRule::DURCH), int(PinoRule::UNTENDURCH)};
        Begin(GamePhase::ANOUNCING);
        Show(ShowEvent::ANNOUNCE);
    }
    void Meld() {
        auto& melding = Get<Melding>();
        melding.FindMatches();
        Show(ShowEvent::CHOOSE_MELDS);
        melding.SelectBest();
    }
    void ShowMelds() {
        auto& melding = Get<Melding>();
        Get<Anouncing>().SetGameType(PinoGameType::HEARTS);
        ShownMelds shown{table.localPlayers[1],
                         {MeldingType::RUN_HEARTS, MeldingType::MARRIAGE_CLUBS, MeldingType::SAME_FOUR_KING},
                         {},
                         0};
        shown.cards = melding.GetCardsForMeldings(shown.melds);
        shown.points = melding.GetPoints(shown.melds);
        Show(ShowEvent::MELDS, shown);
    }
};

const std::map<std::string, std::function<void(Demo&)>, std::less<>> dialogs = {
    {"bid", &Demo::Bid},
    {"bubbles", &Demo::Speak},
    {"dabb", &Demo::LayAway},
    {"calling", &Demo::Call},
    {"trading", &Demo::Trade},
    {"trading_info", [](Demo& demo) { demo.Show(ShowEvent::TRADE_OF_OTHERS, false); }},
    {"announce", &Demo::Announce},
    {"melding", &Demo::Meld},
    {"melds", &Demo::ShowMelds},
    {"your_turn",
     [](Demo& demo) {
         demo.table.SetActivePlayer(demo.table.myPlayer);
         demo.Show(ShowEvent::YOUR_TURN);
     }},
    {"give_back",
     [](Demo& demo) {
         demo.Begin(GamePhase::CALLING);
         demo.Show(ShowEvent::GIVE_BACK);
     }},
};

} // namespace

void ShowDialog(BaseContext& context, const std::string& name) {
    const auto found = dialogs.find(name);
    if (found == dialogs.end()) throw std::invalid_argument("there is no dialog \"" + name + "\"");
    Demo demo{context};
    demo.Get<RoomModel>().currentRoom = RoomType::GAME;
    found->second(demo);
}

} // namespace pino::devtools
