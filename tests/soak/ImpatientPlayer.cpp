#include "soak/ImpatientPlayer.h"

#include "app/scenes/SceneContexts.h"
#include "connection/server/IServer.h"
#include "core/popups/BasePopupView.h"
#include "core/popups/ErrorPopup.h"
#include "core/scenes/RoomModel.h"
#include "events/TableEvents.h"
#include "game/round/Playing.h"
#include "game/table/GameModel.h"
#include "practice/Player.h"
#include "runtime/draw/Drawing.h"
#include "runtime/input/Button.h"
#include "runtime/layout/Screen.h"
#include "table/cards/CardViews.h"
#include "ui/inputs/KavrinDropDown.h"

namespace pino {

namespace {

// --- What happens to everybody some day

void TurnPhone(ClientDriver& driver) {
    auto& screen = driver.client.GetWorld().System<Screen>();
    if (screen.IsMobile()) screen.SetSize({screen.Size().y, screen.Size().x});
}

// Not in the last round: a game that ends meanwhile has no result for him.
void CutOff(ClientDriver& driver) {
    if (driver.Shared<GameModel>().remainingRounds == 0) return;
    auto& server = driver.Shared<IServer>();
    server.reconnects = 0; // the client gives up when it happens too often
    server.KillConnection();
    driver.Run(1);
    const auto isBack = [&] {
        const auto* user = server.IsConnected() ? driver.Service().FindPlayer(server.MyName()) : nullptr;
        return user && user->table && IsGameRoom(driver.Shared<RoomModel>().currentRoom);
    };
    if (!driver.RunUntil(isBack, 60)) throw std::runtime_error("there is no way back to the table");
}

void Notify(ClientDriver& driver) { ShowNotice(driver.client.GetWorld(), "lang/generic/info"); }

void PauseOrGoOn(ClientDriver& driver) {
    driver.Dispatch(driver.Shared<GameModel>().paused ? GameEvent::CONTINUE : GameEvent::PAUSE);
}

struct Mishap {
    const char* name;
    int rarity; // it comes once in so many acts
    void (*begin)(ClientDriver& driver);
};
constexpr Mishap mishaps[] = {{"the phone is turned", 40, TurnPhone},
                              {"the connection is cut", 250, CutOff},
                              {"a message comes", 100, Notify},
                              {"a pause begins or ends", 80, PauseOrGoOn}};

// ---

// Whether to leave the table. It may be covered, and a pause or a cut may take it away before he answers.
std::optional<Vec2> FindAnswerToStay(const ClientDriver& driver) {
    const SceneObject* no = driver.FindShown("POPUP_MESSAGE_LEAVE_GAME/Button_NO");
    return no ? driver.FindPlace(*no) : std::nullopt;
}

bool IsWayOut(const SceneObject& object) {
    for (const SceneObject* each = &object; each->Parent(); each = each->Parent())
        if (each->Name() == "Button_Leave" || (each->Name() == "Button_Close" && each->Parent()->Name() == "Options_Container")) return true;
    return false;
}

// A press may reach a question that has taken none a moment ago.
bool IsYesToLeaving(const SceneObject& object) {
    const auto* question = object.GetInParents<BasePopupView>();
    return question && question->Object().Name() == "POPUP_MESSAGE_LEAVE_GAME" && object.Name() == "Button_OK";
}

} // namespace

// After the last round the table could be left without seeing the game's result.
bool ImpatientPlayer::MayLeave() const {
    const auto& table = driver.Shared<GameModel>();
    return !table.gameEnd || table.lastTableData.playedToEnd;
}

SceneObject* ImpatientPlayer::ChooseTarget(bool isLate) {
    std::vector<SceneObject*> cards, inDialogs, others;
    for (const auto& root : driver.client.GetWorld().Roots())
        for (const Selectable* each : root->GetAllInChildren<Selectable>(false))
            if (each->IsRunning() && each->IsInteractable())
                (each->Object().GetInParents<BasePopupView>() ? inDialogs : others).push_back(&each->Object());
    if (isLate)
        for (const auto& root : driver.client.GetWorld().Roots())
            if (const auto* openList = root->GetInChildren<DropDownList>()) return &openList->Object();
    // Nobody reads the help for minutes while the others wait.
    const auto close = std::ranges::find_if(
        inDialogs, [&](auto* object) { return object->Name() == "Button_Close" && driver.FindPlace(*object); });
    if (close != inDialogs.end() && (isLate || random.Below(4) == 0)) return *close;
    // Nor does anybody choose for ever without pressing OK.
    if (isLate || random.Below(2)) std::erase_if(inDialogs, [](auto* object) { return !object->template Get<Button>(); });
    // ... looks at the others in the meantime, or presses what is covered.
    if (isLate) std::erase_if(inDialogs, [&](auto* object) { return object->Name() == "Avatar" || !driver.FindPlace(*object); });
    if (const SceneObject* hand = driver.FindShown("Hand_0")) {
        // Mostly what the rules allow, or the time would run out.
        const auto& playing = *hand->GetInParents<GameRoot>()->Context()->GetInstance<Playing>();
        const bool isPlaying = driver.Shared<GameModel>().Phase() == GamePhase::PLAYING && (isLate || random.Below(3) > 0);
        for (const ICardView* each : hand->GetAllInChildren<ICardView>(false))
            if (each->IsActive() && (!isPlaying || playing.IsLegalCard(each->GetCard()))) cards.push_back(&each->Object());
    }
    // Or a card behind a message, again and again.
    if (isLate) std::erase_if(cards, [&](auto* object) { return !driver.FindPlace(*object); });
    // Nothing goes on at a finished table, and only the header leads away from it.
    const bool isAlone = driver.Shared<GameModel>().gameEnd && inDialogs.empty();
    const int choice = isAlone ? 0 : random.Between(isLate, 10);
    const auto& targets = choice == 0 ? others : inDialogs.empty() || (choice < 5 && !cards.empty()) ? cards : inDialogs;
    return targets.empty() ? nullptr : targets[random.Below(int(targets.size()))];
}

void ImpatientPlayer::MeetMishap() {
    for (const Mishap& mishap : mishaps) {
        if (random.Below(mishap.rarity)) continue;
        history.Note(mishap.name);
        mishap.begin(driver);
        driver.Run(0.05); // it may cover what he was about to press
    }
}

void ImpatientPlayer::Act(bool isLate) {
    if (!isLate) MeetMishap();
    if (const auto answer = FindAnswerToStay(driver)) return driver.ClickAt(*answer);
    if (!isLate && random.Below(20) == 0) {
        constexpr Key keys[] = {Key::ESCAPE, Key::RETURN, Key::SPACE, Key::TAB, Key::LEFT, Key::UP};
        return Press(keys[random.Below(std::size(keys))]);
    }
    std::optional<Vec2> place;
    if (!isLate && random.Below(10) == 0) {
        const Vec2 size = driver.client.GetWorld().System<Screen>().Size();
        place = Vec2(float(random.Unit()) * size.x, float(random.Unit()) * size.y);
    } else if (const SceneObject* target = ChooseTarget(isLate)) {
        place = driver.FindPlace(*target);
        if (!place) history.Note("covered: ", *target);
    }
    if (!place) return;
    const auto isAtTable = [this] { return IsGameRoom(driver.Shared<RoomModel>().currentRoom); };
    for (int times = random.Below(3) ? 1 : random.Between(2, 4); times > 0; --times) {
        if (!isAtTable() || FindAnswerToStay(driver)) return;
        ClickAt(*place);
        driver.Run(0.3 * random.Unit());
    }
}

void ImpatientPlayer::Press(Key key) {
    if (!MayLeave()) return; // Escape leads out, and Return where the arrows have led
    history.Note(fmt::format("key {}", int(key)));
    driver.Press(key);
}

void ImpatientPlayer::ClickAt(Vec2 place) {
    const bool isTouch = random.Below(2) == 0;
    const auto hits = driver.client.GetWorld().System<Drawing>().HitSeen(place, isTouch);
    if (!hits.empty() && (IsYesToLeaving(hits.front()->Object()) || (IsWayOut(hits.front()->Object()) && !MayLeave()))) return;
    if (hits.empty()) history.Note("nothing");
    else history.Note("", hits.front()->Object());
    auto& input = driver.client.GetWorld().System<Input>();
    input.MovePointer(place, isTouch);
    input.PressPointer(place, PointerButton::LEFT, isTouch);
    if (random.Below(4)) driver.Run(0.1 * random.Unit());
    input.ReleasePointer(place, PointerButton::LEFT, isTouch);
    driver.Run(0);
}

} // namespace pino
