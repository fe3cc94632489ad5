#pragma once
#include <set>

#include "connection/server/IServer.h"
#include "core/scenes/RoomModel.h"
#include "game/round/Playing.h"
#include "game/table/GameModel.h"
#include "runtime/draw/Camera.h"
#include "runtime/draw/Drawing.h"
#include "runtime/draw/SpriteRenderer.h"
#include "runtime/input/Button.h"
#include "support/ClientDriver.h"
#include "table/cards/CardViews.h"

namespace pino {

// Opens a table with the rules of its choice and plays there through the screen: clicks on buttons and cards.
class TablePlayer : public ClientDriver {
public:
    // Such as "3,4"; see PinoRule.
    TablePlayer(int players, const std::string& rules) : ClientDriver({.language = "en"}) {
        Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 20);
        Wait([&] { return FindShown("Button_Quickjoin") != nullptr; });
        Shared<IServer>().Send(ServerCommandTypes::GAME_LIST_ADD,
                               {Short(players), Short(0), Short(0), rules, Int(5), Short(0), Short(players)});
        Wait([&] { return Shared<RoomModel>().currentRoom == RoomType::GAME; });
    }

    World& GetWorld() { return client.GetWorld(); }
    GameModel& Table() { return Shared<GameModel>(); }
    std::set<std::string> seen; // the dialogs that came up

    // One step of the round, if there is something to do. Bids until nobody else does.
    void Act() {
        Run(0.2);
        for (const std::string button :
             {"POPUP_BID/Button_OK", "POPUP_ANOUNCE/Button_Anounce", "POPUP_SELECT_MELDING/Button_Ok",
              "POPUP_SHOW_MELDS/Button_Ok", "POPUP_TABLE_INFO/Button_Close_Lower"})
            if (IsReady(button)) return Click(button);
        if (See("POPUP_CALLING")) return Call();
        for (const std::string dialog : {"POPUP_DABB", "POPUP_TRADING"}) {
            if (!See(dialog)) continue;
            Run(0.5); // the cards come to lie
            // Never the same place twice: that would be a double tap.
            for (int i = 0; i < 6 && !IsReady(dialog + "/Button_Ok"); ++i) ClickCard(i);
            return Click(dialog + "/Button_Ok");
        }
        const bool isMyTurn = Table().activePlayer && Table().activePlayer->isMe;
        if (Table().Phase() == GamePhase::CALLING && See("Game_Hint_Container/Text_Message")) return ClickCard(0);
        const int cards = int(Table().hands[0].Size()); // none behind the last trick
        if (Table().Phase() == GamePhase::PLAYING && isMyTurn && cards > 0) ClickCard(next++ % cards);
    }
    template <class Condition>
    void PlayUntil(Condition isReached, double longest = 600) {
        const double end = client.GetClock().RealTime() + longest;
        while (!isReached()) {
            if (client.GetClock().RealTime() > end) throw std::runtime_error("the game does not go on");
            Act();
        }
    }

    void ClickCard(int index) {
        const auto views = GetWorld().Find("Hand_0")->GetAllInChildren<CardView3D>();
        const auto view = std::ranges::find(views, Table().hands[0].GetCards().at(index), &CardView3D::GetCard);
        if (view != views.end()) {
            const auto* front = (*view)->Object().GetInChildren<SpriteRenderer>();
            const Rect area = front->Area();
            // The corner with the index, which no other card covers.
            const Vec3 corner(area.x + area.width * 0.08f, area.y + area.height * 0.93f);
            ClickAt(GetWorld().System<Drawing>().MainCamera()->ToScreen(front->Object().ToWorld().Point(corner)));
        }
        Run(0.3);
    }

private:
    template <class Condition>
    void Wait(Condition isReached) {
        if (!RunUntil(isReached, 120)) throw std::runtime_error("the table did not come");
    }
    bool See(const std::string& name) {
        if (!FindShown(name)) return false;
        seen.insert(name.substr(0, name.find('/')));
        return true;
    }
    bool IsReady(const std::string& button) {
        if (!See(button)) return false;
        const auto* used = FindShown(button)->Get<Selectable>();
        return used->IsInteractable();
    }
    // The first card that may be called.
    void Call() {
        for (const char* value : {"Value_ten", "Value_king", "Value_jack"}) {
            Click("POPUP_CALLING/Suit_hearts");
            Click(std::string("POPUP_CALLING/") + value);
            if (IsReady("POPUP_CALLING/Button_Call")) return Click("POPUP_CALLING/Button_Call");
            Click("POPUP_CALLING/Suit_hearts"); // off again
        }
        Click("POPUP_CALLING/Button_No_Call");
    }

    int next = 0;
};

} // namespace pino
