/*
 * Plays the client by script: each step is a short string that becomes a click, a key, a wait or
 * an event, followed by a picture. Walk builds a Walker, which starts the client, logs in where
 * that is asked for and passes the steps to Go, which splits them and hands each to Do. All
 * waiting runs through the Driver into Walker::Wait, which steps the client, so the game moves
 * only while the driver runs. The helpers before the Walker find texts, scroll lists, log in and
 * play as a beginner.
 */
#include "app/Walk.h"

#include <fmt/format.h>
#include <future>
#include <iostream>
#include <span>
#include <stdexcept>
#include <thread>

#include "app/Client.h"
#include "app/PictureTool.h"
#include "base/Encoding.h"
#include "base/Log.h"
#include "connection/user/KavrinUser.h"
#include "core/config/AppConfig.h"
#include "core/links/WebService.h"
#include "devtools/Beginner.h"
#include "devtools/Driver.h"
#include "devtools/Flaws.h"
#include "devtools/console/ConsoleCommand.h"
#include "events/AppEvent.h"
#include "events/SharedEvents.h"
#include "net/Http.h"
#include "practice/Control.h"
#include "practice/Features.h"
#include "practice/PracticeService.h"
#include "runtime/input/Selectable.h"
#include "runtime/layout/Screen.h"
#include "runtime/layout/ScrollArea.h"
#include "runtime/text/Text.h"

namespace pino {

namespace {

// With the popup that they belong to, as the driver takes them.
std::string Pressable(World& world) {
    // Lists only what a click would reach now: running, interactable and not covered. The names
    // are written so that they can be used as steps, such as "POPUP_MESSAGE/Button_OK".
    const Input& input = world.System<Input>();
    std::string names = "in sight:";
    for (const auto& root : world.Roots())
        for (const Selectable* each : root->GetAllInChildren<Selectable>(false)) {
            const SceneObject& object = each->Object();
            if (!each->IsRunning() || !each->IsInteractable() || !input.IsReachable(object)) continue;
            names += ' ';
            // Climbs from the object to the root, so with one popup inside another the inner one
            // is named first.
            for (const SceneObject* parent = object.Parent(); parent; parent = parent->Parent())
                if (parent->Name().starts_with("POPUP_")) names += parent->Name() + '/';
            names += object.Name();
        }
    if (const SceneObject* selected = input.Selected()) names += "\n   keys go to " + selected->Parent()->Name() + '/' + selected->Name();
    return names;
}

// The same words may stand on a page that is swiped away, below a popup, or beside the button that bears them.
std::optional<Vec2> PlaceOfText(World& world, const std::string& words) {
    // A reachable button with these words wins at once, even if a plain label was found earlier.
    // The first reachable label is kept as second choice and returned only after all roots have
    // been searched.
    const Input& input = world.System<Input>();
    std::optional<Vec2> label;
    for (const auto& root : world.Roots())
        for (const Text* text : root->GetAllInChildren<Text>(false)) {
            if (!text->IsRunning() || text->GetText() != words) continue;
            const Vec2 place = input.PlaceOnScreen(text->Object());
            // The button is tested at the place of its text and not at its own, since that is
            // where the click will go.
            const auto* button = text->Object().GetInParents<Selectable>();
            if (button && input.IsReachable(button->Object(), place)) return place;
            const SceneObject* parent = text->Object().Parent();
            // A label takes no clicks itself, so its parent is tested. Text inside a button that
            // cannot be reached is no candidate.
            if (!label && !button && parent && input.IsReachable(*parent, place)) label = place;
        }
    return label;
}

void LogIn(Driver& driver, const std::function<void(std::string)>& take) {
    // Whoever is known goes on where he was.
    const auto isBack = [&] { return driver.FindShown("Text_Chips") || driver.FindShown("Hand_0"); };
    // Waits for whichever comes first, the lobby or a running game of a known player, or the
    // question for a profile.
    driver.RunUntil([&] { return isBack() || driver.FindShown("POPUP_ASK_FOR_PROFILE/Button_Cancel"); }, 30);
    if (isBack() || !driver.FindShown("POPUP_ASK_FOR_PROFILE/Button_Cancel")) return; // he may have to log in again
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    // Where advertisements need it, the login asks for consent.
    for (const char* question : {"POPUP_CMP_MOTIVATION/Button_Continue", "POPUP_MESSAGE/Button_OK", "POPUP_MESSAGE/Button_OK"}) {
        // The message popup stands twice in the list because two may follow one another. Each
        // round also watches for the lobby, so questions that do not come cost no time once it is
        // there.
        driver.RunUntil([&] { return driver.FindShown("Text_Chips") || driver.FindShown(question); }, 30);
        if (driver.FindShown("Text_Chips")) break;
        driver.Run(1);
        take(question);
        driver.Click(question);
    }
    driver.WaitFor("Text_Chips", 30);
}

// As a player would look for it: further down in its list. Long lists make their rows only when they come into sight.
void ScrollTo(World& world, Driver& driver, const std::string& name) {
    // Being shown is not enough: a row may exist and yet lie outside the visible part of its list.
    const auto isReached = [&] {
        const SceneObject* wanted = driver.FindShown(name);
        return wanted && world.System<Input>().IsReachable(*wanted);
    };
    if (isReached()) return;
    // Held by Ref and tested again before each use, since the driver runs the game in between and
    // an area may end meanwhile.
    std::vector<Ref<ScrollArea>> areas;
    const SceneObject* wanted = driver.FindShown(name);
    // A row that exists is sought only in the list around it. One that does not exist yet could be
    // in any list, so all are tried in turn.
    if (wanted) areas.emplace_back(wanted->GetInParents<ScrollArea>());
    else
        for (const auto& root : world.Roots())
            for (ScrollArea* area : root->GetAllInChildren<ScrollArea>(false)) areas.emplace_back(area);
    constexpr int parts = 24;
    for (const Ref<ScrollArea>& area : areas) {
        const auto scroll = [&](float height) { area->SetNormalizedPosition({area->NormalizedPosition().x, height}); };
        const float before = area ? area->NormalizedPosition().y : 0;
        for (int i = 0; area && area->IsRunning() && i <= parts; ++i) {
            // Goes from 1 to 0 in 24 parts: 1, then about 0.958, down to 0. That makes 25 stops of
            // 0.1 seconds, so a whole list takes about 2.5 seconds of game time.
            scroll(1 - float(i) / parts);
            driver.Run(0.1);
            if (isReached()) return;
        }
        // Only a list in which nothing was found is put back; a successful search returns earlier
        // and leaves the row in sight.
        if (area) scroll(before); // a lobby that has just come may have turned to its page meanwhile
    }
}

// As a beginner would, for so many seconds or until a name is there.
void Play(World& world, Driver& driver, const std::string& aim) {
    constexpr double longest = 3600;
    Beginner beginner(world);
    // "90" or "2.5" is a time in seconds; anything with another character is the name of an object
    // to wait for, for an hour at most.
    const bool isTime = aim.find_first_not_of("0123456789.") == aim.npos;
    const double end = world.GetClock().RealTime() + (isTime ? std::stod(aim) : longest);
    while (world.GetClock().RealTime() < end) {
        // Looked for before each move, so play stops without a further click once the name is
        // there.
        if (!isTime && driver.FindShown(aim)) return;
        if (const auto wish = beginner.Next()) driver.ClickAt(wish->place);
        driver.Run(0.3);
    }
    // When a time was given, reaching the end is success; with a name it means that the aim was
    // missed.
    if (!isTime) throw std::runtime_error("the game does not come to " + aim);
}

// The player, the steps that he takes, and their pictures.
class Walker {
public:
    // The driver gets its sense of time from Wait, which uses the client, so no step may run
    // before the members are set.
    Walker(Client& aClient, const std::filesystem::path& aFolder)
        : client(aClient), world(aClient.GetWorld()), folder(aFolder), driver(world, [this](double seconds) { Wait(seconds); }) {
        std::filesystem::create_directories(folder);
        driver.isFinger = world.System<AppConfig>().IsMobileFlow();
    }

    void Start(bool toLogIn) {
        client.Start();
        if (toLogIn) LogIn(driver, [this](const std::string& name) { Take(name); });
        driver.Run(1);
        // The login may have taken pictures of its questions before this one, so its number is not
        // fixed.
        Take(toLogIn ? "lobby" : "start");
    }

    // "A & B" takes B at once after A.
    void Go(const std::string& steps) {
        // For "A & B", A is cut off at the separator and gets 0.15 seconds before its picture; B
        // starts behind the separator, finds no other and gets a full second, which also ends the
        // loop.
        constexpr std::string_view next = " & ";
        for (std::size_t begin = 0, end = 0; end != steps.npos; begin = end + next.size()) {
            end = steps.find(next, begin);
            const std::string step = steps.substr(begin, end - begin);
            Do(step);
            driver.Run(end == steps.npos ? 1 : 0.15);
            Take(step);
        }
    }

    // Whoever looks at each picture before he goes on: his mistakes end nothing. The game waits for him, other people do not.
    void GoAsTold() {
        std::string line;
        const auto read = [&] {
            // With the practice service the read is deferred: wait_for then reports neither ready
            // nor timeout, the loop is skipped and get() reads on this thread while the game
            // stands still. On the network a second thread reads, and the game is stepped by 0.1
            // seconds until a line has come.
            const auto policy = client.Practice() ? std::launch::deferred : std::launch::async;
            auto next = std::async(policy, [&] { return bool(std::getline(std::cin, line)); });
            while (next.wait_for(std::chrono::seconds(0)) == std::future_status::timeout) driver.Run(0.1);
            return next.get();
        };
        while (read()) {
            try {
                Go(line);
                // The number is that of the last picture taken, so the list can be matched with
                // its file.
                std::printf("%02d %s\n", pictures, Pressable(world).c_str());
                for (const std::string& flaw : FindFlaws(world)) std::printf("   %s\n", flaw.c_str());
            } catch (const std::exception& error) {
                std::printf("%s\n", error.what());
            }
            // Whoever steers this may read through a pipe, where output would otherwise stay in
            // the buffer while both sides wait.
            std::fflush(stdout);
        }
    }

private:
    // With the practice service time is only counted, so a wait of 30 seconds passes as fast as
    // the client can step.
    void Wait(double seconds) {
        client.Step(seconds);
        if (!client.Practice()) std::this_thread::sleep_for(std::chrono::duration<double>(seconds)); // others take their time
    }

    void Take(std::string name) {
        // A slash would name a folder: the click on "POPUP_MESSAGE/Button_OK" as seventh picture
        // becomes "07_POPUP_MESSAGE.Button_OK.png".
        std::ranges::replace(name, '/', '.');
        if (!WriteScreen(world, folder / fmt::format("{:02}_{}.png", ++pictures, FirstUtf16(name, 60))))
            throw std::runtime_error("the pictures cannot be written");
    }

    // Options::help tells what each of them means.
    void Do(const std::string& step) {
        // The first character chooses the kind of step and the rest is its argument. '/' alone
        // passes the step on with its sign.
        const std::string rest = step.empty() ? step : step.substr(1);
        switch (step[0]) {
        case '@': return Tell(rest);
        case '/': return Operate(step);
        case '^': return PressKey(rest);
        case '*': return TurnWheel(std::stof(rest));
        case '+': return Play(world, driver, rest);
        case '!': return client.Context().dispatcher.Dispatch(AppEvent::CONSOLE_COMMAND, ConsoleCommand::FromString(rest));
        case '~': return ClickText(rest);
        case '?': return ClickIfThere(rest);
        case '%': return RestAt(rest);
        case '=': return driver.Type(rest);
        default: break;
        }
        // Sizes and coordinates have no sign of their own, so they are tried by their form first.
        // What is left is a number of seconds or, failing that, a name to click.
        if (TurnPhone(step) || UsePointer(step)) return;
        if (step.find_first_not_of("0123456789.") == step.npos) driver.Run(std::stod(step));
        else Click(step);
    }

    bool TurnPhone(const std::string& step) {
        int width = 0, height = 0;
        char end = 0;
        // The trailing %c catches anything behind the size: "800x600" yields 2 and is taken,
        // "800x600b" yields 3 and is left to be a name.
        if (std::sscanf(step.c_str(), "%dx%d%c", &width, &height, &end) != 2) return false;
        world.System<Screen>().SetSize({float(width), float(height)});
        return true;
    }

    bool UsePointer(const std::string& step) {
        // The third number starts as 1, so "100,200" clicks once and "100,200,3" three times. Four
        // numbers are a drag from the first pair to the second.
        int numbers[4] = {0, 0, 1};
        const int count = std::sscanf(step.c_str(), "%d,%d,%d,%d", numbers, numbers + 1, numbers + 2, numbers + 3);
        if (count < 2) return false;
        // Pictures count from the top and the screen from the bottom: with a height of 720, a y of
        // 200 becomes 520.
        const auto pointAt = [&](int i) { return Vec2(float(numbers[i]), world.System<Screen>().Size().y - float(numbers[i + 1])); }; // as pictures count
        if (count == 4) {
            driver.Drag(pointAt(0), pointAt(2));
            return true;
        }
        for (int i = 0; i < numbers[2]; ++i) {
            driver.ClickAt(pointAt(0));
            driver.Run(0.1);
        }
        return true;
    }

    void Tell(const std::string& news) {
        if (news == "mail") return ConfirmMail();
        if (news.starts_with("slots=")) {
            if (auto* service = client.Practice()) service->Features().slots.switches.nextLine = news.substr(6);
            return;
        }
        // Without '=' find gives npos, which min turns into the length, so the whole text is the
        // event's name and it is sent without data.
        const auto number = std::min(news.find('='), news.size());
        const auto event = FindSharedEvent(news.substr(0, number));
        if (!event) throw std::runtime_error("there is no event " + news);
        auto& dispatcher = client.Context().dispatcher;
        if (number == news.size()) dispatcher.Dispatch(*event);
        else if (const std::string data = news.substr(number + 1); data.find_first_not_of("-0123456789") == data.npos)
            dispatcher.Dispatch(*event, std::stoi(data));
        else dispatcher.Dispatch(*event, data);
    }

    void ConfirmMail() {
        auto* service = client.Practice();
        // Does nothing without a practice service or a player of the user's name there.
        auto* player = service ? service->FindPlayer(client.Context().GetInstance<KavrinUser>()->Name()) : nullptr;
        if (!player) return;
        player->account->isVerified = true;
        service->House().accounts.Save(player->account->uid);
    }

    void Operate(std::string command) {
        // Steps are written before the name of a new user is known, so "user=ME" stands for it.
        // The 5 skips "user=", and the name is escaped because it becomes part of an address.
        if (const auto me = command.find("user=ME"); me != command.npos)
            command.replace(me + 5, 2, EscapeUrl(client.Context().GetInstance<KavrinUser>()->Name()));
        if (auto* service = client.Practice()) std::printf("%s\n", practice::Operate(*service, command).body.c_str());
    }

    void PressKey(std::string name) {
        static const std::map<std::string, Key> keys{
            {"SPACE", Key::SPACE}, {"RETURN", Key::RETURN}, {"ESCAPE", Key::ESCAPE}, {"TAB", Key::TAB},     {"UP", Key::UP},
            {"DOWN", Key::DOWN},   {"LEFT", Key::LEFT},     {"RIGHT", Key::RIGHT},   {"HOME", Key::HOME},   {"END", Key::END},
            {"PAGEUP", Key::PAGE_UP}, {"PAGEDOWN", Key::PAGE_DOWN}, {"DELETE", Key::DELETE}, {"BACKSPACE", Key::BACKSPACE},
            {"F11", Key::F11},     {"F12", Key::F12}};
        KeyModifiers modifiers;
        // Tests for the prefix and cuts it off in one go, so CTRL+ has to come before SHIFT+:
        // "CTRL+SHIFT+a" leaves "a", while the reverse order leaves a name that is not in the
        // table and throws.
        const auto isHeld = [&](std::string_view modifier) { return name.starts_with(modifier) && (name.erase(0, modifier.size()), true); };
        modifiers.command = isHeld("CTRL+");
        modifiers.shift = isHeld("SHIFT+");
        const auto key = keys.find(name);
        if (name.size() != 1 && key == keys.end()) throw std::runtime_error("there is no key " + name);
        // A single character stands for itself in lower case, so "A" and "a" are the same key;
        // capitals need SHIFT+.
        driver.Press(name.size() == 1 ? Key(std::tolower(name[0])) : key->second, modifiers);
    }

    void TurnWheel(float notches) {
        world.System<Input>().TurnWheel({0, notches});
        driver.Run(0);
    }

    void ClickText(const std::string& words) {
        std::optional<Vec2> place;
        // The condition also stores the place it finds, so the click uses the one from the very
        // check that ended the wait.
        if (!driver.RunUntil([&] { return bool(place = PlaceOfText(world, words)); }, 20)) throw std::runtime_error("nothing reads " + words);
        driver.ClickAt(*place);
    }

    // For popups that come only sometimes: it neither waits nor fails when the name is not shown.
    void ClickIfThere(const std::string& name) {
        if (driver.FindShown(name)) driver.Click(name);
    }

    void RestAt(const std::string& name) {
        // Scrolls first, since a row far down may not exist until its list has come near it.
        ScrollTo(world, driver, name);
        if (const auto place = driver.FindPlace(driver.WaitFor(name))) driver.MoveTo(*place);
    }

    void Click(const std::string& name) {
        try {
            driver.Run(0);
            ScrollTo(world, driver, name);
            driver.Click(name);
        } catch (const std::exception& error) {
            // Taken before the message is built, so picture and list show the same moment. The
            // error then ends the walk, or only the line when steps are typed in.
            Take("stuck");
            throw std::runtime_error(fmt::format("{}; {}", error.what(), Pressable(world)));
        }
    }

    Client& client;
    World& world;
    const std::filesystem::path folder;
    // Declared after the world, from which it is built.
    Driver driver;
    int pictures = 0;
};

} // namespace

bool IsBeforeLogin(const std::vector<std::string>& steps) {
    return !steps.empty() && steps.front() == "start";
}

std::string Walk(Client& client, bool toLogIn, const std::vector<std::string>& steps, const std::filesystem::path& folder) {
    Walker walker(client, folder);
    // Replaces the opening of a browser with a line in the log, so a walk does not leave the
    // program; the query is left out of it.
    client.GetWorld().System<WebService>().onOpen = [](const std::string& url) { log::Info("opens {}", WithoutQuery(url)); };
    const bool isBeforeLogin = IsBeforeLogin(steps);
    walker.Start(toLogIn && !isBeforeLogin);
    // The flag counts as 0 or 1 here, which skips a leading "start": it is no step but a wish to
    // stay before the login. A "-" hands over to standard input until that ends, after which the
    // remaining steps follow.
    for (const std::string& step : std::span(steps).subspan(isBeforeLogin)) step == "-" ? walker.GoAsTold() : walker.Go(step);
    return Pressable(client.GetWorld());
}

} // namespace pino
