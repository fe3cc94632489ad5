/*
 * Builds the picture names and text keys for cards, games, hands and melds. Enum numbers pick a
 * name from a table, and the term functions mostly put a path before it through Join. An empty
 * name stays empty on its way through them, so callers can test the result for a missing text.
 */
#include "game/cards/CardNames.h"

#include <fmt/format.h>

namespace pino {

namespace {

// Indexed by the enum's number, with blank at 0. A blank suit has a name all the same, while a
// blank value has none.
constexpr std::array<std::string_view, 5> suitNames = {"blank", "diamonds", "hearts", "spades", "clubs"};
constexpr std::array<std::string_view, 15> valueNames = {"",     "ace",  "two",   "three", "four",
                                                         "five", "six",  "seven", "eight", "nine",
                                                         "ten",  "jack", "queen", "king",  "joker"};

// Keeps an empty name from becoming a bare path.
std::string Join(std::string_view path, std::string_view name) {
    return name.empty() ? std::string() : fmt::format("{}{}", path, name);
}

} // namespace

std::string PictureName(CardFace card) {
    if (!card.IsKnown()) return "blank_0";
    return fmt::format("{}_{:02}", SuitName(card.suit), static_cast<int>(card.value));
}

std::string SmallPictureName(CardFace card) {
    return "small_" + PictureName(card);
}
std::string_view SuitName(CardSuit suit) {
    return suitNames[static_cast<int>(suit)];
}
std::string SmallSuitIconName(CardSuit suit) {
    return fmt::format("{}_small", SuitName(suit));
}
std::string_view ValueName(CardValue value) {
    return valueNames[static_cast<int>(value)];
}

std::string SuitTerm(CardSuit suit) {
    // SuitName gives "blank" and not an empty text, so Join alone would not stop it.
    return Join("lang/card/suits/", suit == CardSuit::BLANK ? "" : SuitName(suit));
}

std::string ValueTerm(CardValue value, int count) {
    std::string term = Join("lang/card/values/", ValueName(value));
    // A blank has to stay empty and not become "s"; four aces give "lang/card/values/aces".
    if (count > 1 && !term.empty()) term += 's'; // also "sixs": the texts are listed under these names
    return term;
}

std::string ShortValueTerm(CardValue value) {
    return Join("lang/card/values_short/", ValueName(value));
}

std::string GameTypeTerm(PinoGameType game) {
    if (rules::IsGiveUp(game)) return "game/popups/anounce/give_up_with";
    const auto header = [](std::string_view name) {
        return fmt::format("game/popups/anounce/game_types/{}_header", name);
    };
    // These two have headers of their own, so they are settled before the trump is asked for.
    if (game == PinoGameType::DURCH) return header("durch");
    if (game == PinoGameType::BETTEL) return header("bettel");
    const CardSuit trump = rules::TrumpOf(game);
    return trump == CardSuit::BLANK ? "" : header(SuitName(trump));
}

std::string HandTypeTerm(HandType hand) {
    constexpr std::array names = {"", "forehand", "middlehand", "rearhand", "dealer"};
    return Join("lang/hands/", names[static_cast<int>(hand)]);
}

std::string ShortHandTypeTerm(HandType hand) {
    // Also keeps the empty term of NONE from becoming a lone "_short".
    if (hand == HandType::NONE || hand == HandType::DEALER) return HandTypeTerm(hand); // no short form
    return HandTypeTerm(hand) + "_short";
}

std::string MeldTerm(MeldingType type) {
    // In the order of the families of MeldingType.
    constexpr std::array names = {"run",      "run_double", "marriage",    "marriage_double",
                                  "run_king", "run_queen",  "run_marriage"};
    const int number = static_cast<int>(type);
    // Checked first, since the number serves as an index below.
    if (number < 0 || number >= MELDING_TYPE_COUNT) return "";
    // Melds that exist in each suit come in fours: number 5 gives 5 / 4 = 1, "run_double",
    // whatever the suit. The list goes on behind the melds of four and eight alike: five past
    // RUN_KING_DIAMONDS gives 4 + 5 / 4 = 5, "run_queen".
    std::string_view name;
    if (type < MeldingType::SAME_FOUR_ACE)
        name = names[number / 4];
    else if (type < MeldingType::SAME_EIGHT_ACE)
        name = "same4";
    else if (type < MeldingType::PINOCHLE)
        name = "same8";
    else if (type == MeldingType::PINOCHLE)
        name = "pinochle";
    else if (type == MeldingType::PINOCHLE_DOUBLE)
        name = "pinochle_double";
    else if (type == MeldingType::DIX)
        name = "dix";
    else if (type == MeldingType::DIX_DOUBLE)
        name = "dix_double";
    else
        name = names[4 + (number - static_cast<int>(MeldingType::RUN_KING_DIAMONDS)) / 4];
    return Join("game/melds/", name);
}

std::string MeldValueTerm(MeldingType type) {
    if (rules::MeldCategory(type) == MeldingCategory::DIX) return "game/melds/dix_value";
    if (rules::MeldCategory(type) != MeldingCategory::SAME) return "";
    // The cards of such a meld share one value, so the first will do.
    return ShortValueTerm(rules::MeldCards(type, {})[0].value);
}

std::string MeldCardsTerm(MeldingType type) {
    if (rules::MeldCategory(type) != MeldingCategory::SAME) return "";
    const std::vector<CardFace> cards = rules::MeldCards(type, {});
    // The size, four or eight, makes it a plural.
    return ValueTerm(cards[0].value, int(cards.size()));
}

// A blank suit counts as red.
CardColor ColorOf(CardSuit suit) {
    return suit == CardSuit::SPADES || suit == CardSuit::CLUBS ? CardColor::BLACK : CardColor::RED;
}

} // namespace pino
