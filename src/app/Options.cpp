/*
 * Turns the program's arguments into an Options value, or throws std::invalid_argument with a text
 * for the user. Options that need only their value stand in tables that pair the spelling with a
 * member of Options, one table for each way of reading; Parse looks an argument up in these and
 * then handles by hand those with a form of their own. Reading goes once from left to right, and
 * an option given twice keeps its last value. The rule that joins several options is checked when
 * all are read.
 */
#include "app/Options.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <stdexcept>

#include "base/Encoding.h"
#include "net/Http.h"

namespace pino {

// Written by hand, not drawn from the tables below: an option added there needs its lines here
// too.
const char* const Options::help =
    "pinochle [options] [LINK]\n"
    "  LINK                        opens what it names, as systems do: 'pinochle://?action=goto&scene=shop'\n"
    "  --headless                  play a whole game without a display, and end\n"
    "  --size 1280x720             size of the window or picture\n"
    "  --flow mobile|desktop       layout for phones or for desktops\n"
    "  --lang de|en                language\n"
    "  --service https://host/     play there, instead of practising on this machine\n"
    "  --assets https://host/      cards and other pictures lie there, instead of at the service\n"
    "  --replay-salt TEXT          signs links to replays, as that service wants it\n"
    "  --client-secret TEXT        names this client to that service, which else refuses logins by mail\n"
    "  --voucher-key TEXT          proves vouchers, as that service wants it\n"
    "  --developer                 consoles and cheats: F12 opens all, F11 one line for any command\n"
    "  --scene NAME                open a developer's scene; \"list\" names them all\n"
    "  --picture TEMPLATE FILE.png write a template to a picture and end\n"
    "  --journey FOLDER            play a new user through a whole game, leave pictures of it and end\n"
    "  --walk FOLDER STEP...       log a new user in, click each step and leave a picture of it: the last option. A number\n"
    "                              waits for so many seconds, =TEXT types, ~TEXT clicks what reads so, NAME#2 the second of\n"
    "                              these, ?NAME what may be there, %NAME only rests the mouse there, @EVENT or @EVENT=3 tells\n"
    "                              it, @mail confirms the player's mail address, @slots=III is what the next spin shows,\n"
    "                              ^SPACE or ^CTRL+SHIFT+LEFT presses keys, *-3 turns the wheel, +NAME plays until it is there,\n"
    "                              +9 for 9 seconds, !COMMAND tells the console if --developer is there, /set?backendError=10019\n"
    "                              the practice service's operator, who takes user=ME for the player, 844x390 turns the phone,\n"
    "                              40,700 clicks there in the picture, 40,700,2 twice, 40,700,40,200 drags from there to there,\n"
    "                              \"A & B\" takes B at once after A, - reads more steps, a line each, and names texts that look\n"
    "                              wrong.\n"
    "                              With --scene no login is needed; start as the first step stays before it, and offers the\n"
    "                              tutorial later\n"
    "  --folder FOLDER             keeps the player's data there, also those of --walk\n"
    "  --chips NUMBER              what new players get for practice\n"
    "  --premium DAYS              ... and for how long they have premium time: 0 shows advertisements\n"
    "  --rounds NUMBER             how many rounds they have played already; the slot machine asks for 10\n"
    "  --social NAME               practises the login with a social network, as somebody of this name there\n"
    "  --outside MOOD              practises with advertisements, statistics and messages: working, asking (for\n"
    "                              consent), empty, late, silent or broken\n"
    "  --after SECONDS             how old the picture's template is; 6 without\n"
    "  --help\n";

namespace {

// The spelling and the member it fills. A pointer to a member belongs to no object yet; Parse
// applies it to its own `options`.
template <class T>
using Field = std::pair<std::string_view, T Options::*>;

// What needs no more than its value.
constexpr Field<bool> flags[] = {{"--headless", &Options::isHeadless}, {"--developer", &Options::isDeveloper}};
// Apart from the plain texts, because these are checked and made to end in a slash.
constexpr Field<std::string> addresses[] = {{"--service", &Options::service}, {"--assets", &Options::assets}};
constexpr Field<std::string> texts[] = {
    {"--replay-salt", &Options::replaySalt}, {"--client-secret", &Options::clientSecret}, {"--voucher-key", &Options::voucherKey},
    {"--lang", &Options::language},          {"--folder", &Options::folder},              {"--scene", &Options::scene},
    {"--journey", &Options::journey},        {"--social", &Options::socialName},          {"--outside", &Options::outside}};
// Optional members, so that 0 differs from not given: --premium 0 is a wish of its own.
constexpr Field<std::optional<int>> numbers[] = {
    {"--chips", &Options::chips}, {"--premium", &Options::premiumDays}, {"--rounds", &Options::rounds}};

// Looks the option up in one table and gives a null member pointer when it is not there, which
// Parse's conditions read as false: "--lang" gives &Options::language from `texts` and null from
// `flags`.
template <class T, std::size_t count>
T Options::*FieldOf(const Field<T> (&fields)[count], std::string_view option) {
    const auto* found = std::ranges::find(fields, option, &Field<T>::first);
    return found == std::end(fields) ? nullptr : found->second;
}

// The console, what it consists of and what it opens, by template, file or scene.
bool IsForDevelopers(const std::string& text) {
    // The words count anywhere in the name and in either case: "My_Console" is taken for a
    // developer's as much as "console".
    const std::string name = ToLower(text);
    return std::ranges::any_of(std::array{"admin", "avatar_atlas", "cheats", "console"},
                               [&](const char* word) { return name.find(word) != name.npos; });
}

Vec2 ReadSize(const std::string& text) {
    int width = 0, height = 0;
    char end = 0;
    // The last %c is there to catch a rest: "1280x720" fills two fields and passes, "1280x720p"
    // fills three and is refused, as is "1280" with one.
    if (std::sscanf(text.c_str(), "%dx%d%c", &width, &height, &end) != 2 || width < 100 || height < 100 || width > 8192 || height > 8192)
        throw std::invalid_argument("--size is WIDTHxHEIGHT, from 100 to 8192");
    return {float(width), float(height)};
}

float ReadAge(const std::string& text) {
    float seconds = 0;
    char end = 0;
    // Written as !(seconds >= 0) so that "nan", which %f reads, is refused along with negative
    // ages. "2.5s" fails because the rest fills a second field.
    if (std::sscanf(text.c_str(), "%f%c", &seconds, &end) != 1 || !(seconds >= 0) || seconds > 600)
        throw std::invalid_argument("--after is a number of seconds, up to 600");
    return seconds;
}

} // namespace

Options Options::Parse(const std::vector<std::string>& arguments) {
    Options options;
    std::size_t next = 0;
    // The helpers share `next`: each value taken moves it on, so the loop continues behind the
    // value. An option at the very end without one throws here, before anything is read past the
    // list.
    const auto take = [&](const std::string& option) {
        if (next == arguments.size()) throw std::invalid_argument(option + " needs a value");
        return arguments[next++];
    };
    const auto takeAddress = [&](const std::string& option) {
        const std::string address = take(option);
        if (!IsSafeAddress(address)) throw std::invalid_argument(option + " is an https address; http reaches this machine only");
        // An address that lacks the final slash gets one, so both spellings are stored alike.
        return address.back() == '/' ? address : address + '/';
    };
    const auto takeNumber = [&](const std::string& option) {
        const auto number = ToWhole(take(option));
        // What is not a whole number comes back empty and is refused like a negative one; 0 is
        // allowed.
        if (!number || *number < 0) throw std::invalid_argument(option + " is a number");
        return *number;
    };
    while (next < arguments.size()) {
        const std::string option = arguments[next++];
        if (const auto flag = FieldOf(flags, option)) {
            options.*flag = true;
        } else if (const auto text = FieldOf(texts, option)) {
            options.*text = take(option);
        } else if (const auto address = FieldOf(addresses, option)) {
            options.*address = takeAddress(option);
        } else if (const auto number = FieldOf(numbers, option)) {
            options.*number = takeNumber(option);
        } else if (option == "--flow") {
            const std::string flow = take(option);
            if (flow != "mobile" && flow != "desktop") throw std::invalid_argument("--flow is mobile or desktop");
            options.isMobile = flow == "mobile";
        } else if (option == "--size") {
            options.size = ReadSize(take(option));
        } else if (option == "--walk") {
            options.walk = Options::Steps{take(option), {}};
            // Whatever follows the folder is a step, even if it looks like an option. None of it
            // may be read again as one, so `next` is set to the end, which closes the loop.
            options.walk->steps.assign(arguments.begin() + std::ptrdiff_t(next), arguments.end());
            next = arguments.size();
        } else if (option == "--picture") {
            const std::string templateId = take(option);
            options.picture = Picture{templateId, take(option)};
        } else if (option == "--after") {
            options.pictureAge = ReadAge(take(option));
        } else if (!option.starts_with('-') && option.find("://") != option.npos) {
            // Comes after the known options, whose values are already taken by then: an address
            // behind --service never arrives here as a link.
            options.link = option;
        } else {
            throw std::invalid_argument("unknown option " + option);
        }
    }
    // Checked after the loop, so that --developer may stand before or after --scene and --picture.
    // Behind --walk it would be a step and not count.
    if (!options.isDeveloper &&
        (IsForDevelopers(options.scene) || (options.picture && IsForDevelopers(options.picture->templateId))))
        throw std::invalid_argument("the console is for --developer");
    return options;
}

} // namespace pino
