#include "tournaments/model/Titles.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <fmt/format.h>
#include <sstream>

namespace pino {

namespace {

constexpr std::string_view kinds[] = {
    "TEST", "OPENING", "BIG_OPENING", "MINI", "PUB_RULES", "SHORT_LIST", "NIGHTSHIFT", "NIGHTOWLS", "BIG_COMPETITION",
    "SMALL", "STANDARD", "LARGE", "SHORT", "LONG", "KO", "DUEL", "QUICK_DUEL", "MORNING", "FORENOON", "NOON", "AFTERNOON",
    "EVENING", "DIFFERENT_IS_BETTER", "BEST_OF_THE_MONTH", "SUMMER", "WINTER", "CHRISTMAS", "NEWYEAR", "HOLIDAY", "EASTER",
    "SPECIAL", "FRIENDS", "FUN", "CUSTOM_RULES", "HOUSE_RULES", "VARIANTS", "RELAXED_TOGETHER", "SHORT_QUICK",
    "MANY_QUICKIES", "BASEMENT", "BEGINNER", "PROS", "OLD_MEMBERS", "STAR_1", "STAR_2", "STAR_3", "STAR_4", "STAR_5",
    "STAR_1_2", "STAR_2_3", "STAR_3_4", "STAR_4_5", "MONDAY", "TUESDAY", "WEDNESDAY", "THURSDAY", "FRIDAY", "SATURDAY",
    "SUNDAY", "SUNDAY_SMALL", "X1X4", "X1X6", "X1X8", "X1X9", "X1X12", "X1X18", "X1X24", "X1X36", "X2X4", "X2X6", "X2X8",
    "X2X9", "X2X12", "X2X18", "X2X24", "X2X36", "X3X6", "X3X8", "X3X9", "X3X12", "X3X18", "X3X24", "X3X36", "X4X3", "X4X4",
    "X4X6", "X4X8", "X4X9", "X4X12", "SPRING", "AUTUMN", "SPRING_1", "SUMMER_1", "AUTUMN_1", "WINTER_1", "HOLIDAY_SUMMER",
    "LONGEST_DAY", "SOL_SUMMER", "LUCIA", "SOL_WINTER", "WORKERS", "ASCENSION", "PENTECOST", "FRIENDSHIP", "UNITY",
    "HALLOWEEN", "ST_NICK", "ADV_1", "ADV_2", "ADV_3", "ADV_4", "BETWEEN", "SURPRISE", "AMERICAN_3PLAYER",
    "AMERICAN_4PLAYER", "STANDARD_3PLAYER", "STANDARD_4PLAYER", "CALLING_THROUGH", "AMERICAN_SMALL"};

// Some kinds share a text or have a shorter name there.
std::string TermOf(const std::string& kind) {
    const std::string begin = "lang/tournaments/titles/";
    if (kind == "BIG_OPENING" || kind == "MINI") return begin + "OPENING";
    if (kind.size() == 8 && kind.starts_with("STAR_")) return begin + kind.substr(0, 6) + kind.substr(7);
    return begin + kind;
}

} // namespace

TournamentTitle TournamentTitle::Read(const std::string& text) {
    TournamentTitle title;
    std::string kind = text.substr(0, text.find(';'));
    for (std::size_t at = text.find(';'); at != text.npos;) {
        const std::size_t end = text.find(';', at + 1);
        title.parameters.push_back(text.substr(at + 1, end == text.npos ? end : end - at - 1));
        at = end;
    }
    for (char& letter : kind) letter = letter == '-' ? '_' : letter >= 'a' && letter <= 'z' ? char(letter - 'a' + 'A') : letter;
    if (kind.empty()) kind = "STANDARD";
    title.term = std::ranges::find(kinds, kind) != std::end(kinds) ? TermOf(kind) : text;
    return title;
}

TextValues TournamentTitle::Values() const {
    if (parameters.empty()) return {""};
    return TextValues().SetAll({parameters.begin(), parameters.end()});
}

std::string TournamentTitle::Write(const Localisation& texts) const {
    return texts.GetCulture().Upper(texts.Has(term) ? texts.Translate(term, Values()) : term);
}

std::vector<int> ToRuleSet(std::vector<int> rules) {
    std::ranges::sort(rules);
    rules.erase(std::unique(rules.begin(), rules.end()), rules.end());
    return rules;
}

std::vector<int> ToRuleSet(const std::string& text) {
    std::vector<int> rules;
    std::istringstream parts(text);
    for (std::string part; std::getline(parts, part, ';');)
        if (int rule = 0; std::from_chars(part.data(), part.data() + part.size(), rule).ec == std::errc()) rules.push_back(rule);
    return ToRuleSet(std::move(rules));
}

std::string WriteTournamentSize(int matches, int rounds, int players) {
    return fmt::format("{}x{},{}P", matches, rounds, players);
}

int TournamentJackpot(int fee, float tribute, int bonus, int players) {
    const float kept = tribute * float(fee); // a float of its own: the service counts like this
    const double sum = bonus + double(players) * (fee - std::ceil(kept));
    return int(std::clamp(sum, 0.0, 2e9)); // whatever a service says
}

} // namespace pino
