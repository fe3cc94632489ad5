#include "app/Journey.h"

#include <fmt/format.h>

#include <stdexcept>

#include "app/Client.h"
#include "app/scenes/SceneContexts.h"
#include "app/PictureTool.h"
#include "base/Log.h"
#include "core/scenes/RoomModel.h"
#include "devtools/Driver.h"
#include "game/round/Playing.h"
#include "game/table/GameModel.h"
#include "lobby/tables/GamelistView.h"
#include "table/cards/CardViews.h"

namespace pino {

namespace {

class Journey {
public:
    Journey(Client& aClient, const std::filesystem::path& aFolder)
        : client(aClient), folder(aFolder), driver(client.GetWorld(), [this](double seconds) { client.Step(seconds); }),
          rooms(*client.Context().GetInstance<RoomModel>()) {}

    std::string Run() {
        driver.WaitFor("POPUP_ASK_FOR_PROFILE", 10);
        driver.Run(1);
        Take("start");
        driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
        Expect("the lobby", 30, [&] { return rooms.currentRoom == RoomType::LOBBY && driver.FindShown("Text_Chips"); });
        driver.Run(1);
        Expect("a table to join", 120, [&] { return JoinTable(); });
        Take("joined");
        Expect("the game", 120, [&] { return rooms.currentRoom == RoomType::GAME; });
        Expect("the result", 6000, [&] { return Play(); });
        driver.Run(1);
        Take("result");
        const std::string result = fmt::format("place {}, {} points", Game().myPlayer->rank, Game().myPlayer->points);
        driver.Click("POPUP_GAME_END/Button_Continue");
        driver.Run(4);
        Take("experience");
        driver.Click("POPUP_GAME_END/Button_Continue");
        Expect("the way back to the lobby", 60,
               [&] { return rooms.currentRoom == RoomType::LOBBY && driver.FindShown("Text_Chips"); });
        driver.Run(1);
        Take("lobby");
        return result;
    }

private:
    void Expect(const char* what, double seconds, const std::function<bool()>& isThere) {
        if (!driver.RunUntil(isThere, seconds)) throw std::runtime_error(fmt::format("{} did not come", what));
    }

    // Exists once the table's scene is loaded.
    GameModel& Game() const { return *client.Context().GetInstance<GameModel>(); }

    // The first open table that a newcomer may join.
    bool JoinTable() {
        if (!driver.FindShown("List")) driver.Click("Button_Gamelist"); // phones have a page for it
        SceneObject* list = driver.FindShown("List");
        if (!list) return false;
        for (GamelistEntryView* view : list->GetAllInChildren<GamelistEntryView>(false)) {
            const auto& entry = view->Entry();
            if (!entry || !entry->IsJoinable() || entry->closed || entry->chips > 5 || entry->requiredExperience ||
                entry->privacy != GamePrivacy::PUBLIC)
                continue;
            if (lastStep != "lobby") Take(lastStep = "lobby");
            const SceneObject& row = view->Object();
            driver.ClickAt(row.ToWorld().Point(row.LocalRect().Center()).XY());
            driver.Run(1);
            return driver.FindShown("Waiting") != nullptr || rooms.currentRoom == RoomType::GAME;
        }
        return false;
    }

    // As a beginner would: bids until a game was his, then passes; takes what is suggested, and the first legal card.
    // True at the end.
    bool Play() {
        for (const std::string button :
             {hasDeclared ? "POPUP_BID/Button_Pass" : "POPUP_BID/Button_OK", "POPUP_SELECT_MELDING/Button_Ok",
              "POPUP_SHOW_MELDS/Button_Ok", "POPUP_ANOUNCE/Button_Anounce", "POPUP_ROUND_END/Button_Continue"}) {
            if (!driver.FindShown(button)) continue;
            driver.Run(0.3);
            if (!driver.FindShown(button)) continue;
            TakeFirst(button.substr(6, button.find('/') - 6));
            driver.Click(button);
            driver.Run(0.3);
        }
        if (Game().Phase() == GamePhase::PLAYING && Game().activePlayer->isMe) {
            TakeFirst("play");
            ClickCard([this](const CardPtr& card) { return Round<Playing>().IsLegalCard(card); });
        } else if (driver.FindShown("POPUP_DABB")) {
            hasDeclared = true;
            if (static_cast<int>(Game().invisible.Size()) < Game().dabbSize) {
                ClickCard([](const CardPtr& card) { return card->Value() != CardValue::ACE; });
            } else {
                TakeFirst("dabb");
                driver.Click("POPUP_DABB/Button_Ok");
            }
        }
        return driver.FindShown("POPUP_GAME_END") != nullptr;
    }

    // Models of the round live with the table's scene.
    template <class T>
    T& Round() const {
        return *client.GetWorld().Find("Hand_0")->GetInParents<GameRoot>()->Context()->GetInstance<T>();
    }

    // Cards in flight, and those of a hand that is not to play, cannot be reached: then another time.
    void ClickCard(const std::function<bool(const CardPtr&)>& isWanted) {
        const SceneObject* hand = driver.FindShown("Hand_0");
        if (!hand) return;
        for (const ICardView* card : hand->GetAllInChildren<ICardView>(false)) {
            const auto place = isWanted(card->GetCard()) ? driver.FindPlace(card->Object()) : std::nullopt;
            if (!place) continue;
            driver.ClickAt(*place);
            return driver.Run(0.3);
        }
    }

    void TakeFirst(const std::string& step) {
        if (std::ranges::find(taken, step) != taken.end()) return;
        taken.push_back(step);
        Take(step);
    }
    void Take(const std::string& step) {
        if (folder.empty()) return;
        if (!WriteScreen(client.GetWorld(), folder / fmt::format("{:02}_{}.png", ++pictures, step)))
            throw std::runtime_error("the pictures cannot be written");
    }

    Client& client;
    std::filesystem::path folder;
    Driver driver;
    RoomModel& rooms;
    std::string lastStep;
    std::vector<std::string> taken;
    bool hasDeclared = false;
    int pictures = 0;
};

} // namespace

std::string PlayJourney(Client& client, const std::filesystem::path& pictures) {
    if (!pictures.empty()) std::filesystem::create_directories(pictures);
    // What fails inside the client is logged there, and the client goes on.
    std::string fault;
    log::SetListener([&](LogLevel level, std::string_view text) {
        if (level >= LogLevel::ERROR && fault.empty()) fault = text;
    });
    const std::shared_ptr<void> atEnd(nullptr, [](void*) { log::SetListener({}); });
    client.Start();
    std::string result = Journey(client, pictures).Run();
    if (!fault.empty()) throw std::runtime_error(fault);
    return result;
}

} // namespace pino
