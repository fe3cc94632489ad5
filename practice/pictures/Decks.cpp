/*
 * Builds card decks as JSON packs out of vector pictures kept as asset files. Only two sets of
 * drawings and a few German variants exist; each deck is a row in a table that names a folder, a
 * paper and whether it has four colours. DeckPack reads the files anew at each call and recolours
 * them by replacing text, so the colours searched for here have to match the files letter for
 * letter.
 */
#include "practice/pictures/Decks.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "base/AssetFiles.h"
#include "base/Encoding.h"

namespace pino::practice::pictures {

namespace {

// How cards are drawn, and what decks have in its place.
constexpr std::string_view plain = R"(fill="#f8f1e0" stroke="#d9ccb0" stroke-width="2")";
// Each paper takes the place of `plain` inside an element, so it has to be a complete run of
// attributes with the same names.
constexpr std::string_view white = R"(fill="#ffffff" stroke="#c3c9d2" stroke-width="2")";
constexpr std::string_view green = R"(fill="#f8f1e0" stroke="#3f7a3a" stroke-width="5")";
constexpr std::string_view blue = R"(fill="#f8f1e0" stroke="#4a9fc9" stroke-width="5")";
constexpr std::string_view red = R"(fill="#f8f1e0" stroke="#a8563a" stroke-width="5")";
constexpr std::string_view gold = R"(fill="#fbf0cf" stroke="#c8922e" stroke-width="5")";

// A row that leaves out the paper has `plain` replaced by itself, which changes nothing.
struct Deck {
    std::string_view name, folder; // two sets of cards are drawn: each deck uses the one with its suits
    std::string_view paper = plain;
    bool hasFourColours = false; // as at tournaments: green spades and orange diamonds
};

constexpr Deck decks[]{{"qv_pinochle", "german"},
                       {"qv_german", "german", green},
                       {"qv_bavarian", "german", blue},
                       {"ass_german", "german", gold},
                       {"ass_bavarian", "german", blue},
                       {"ass_franconian", "german", red},
                       {"qv_french_de", "french_de"},
                       {"qv_french_en", "french"},
                       {"qv_french_fr", "french"},
                       {"qv_french_ru", "french"},
                       {"qv_tournament_de", "french_de", plain, true},
                       {"qv_tournament_en", "french", plain, true},
                       {"qv_tournament_fr", "french", plain, true},
                       {"qv_tournament_ru", "french", plain, true},
                       {"ass_french_de", "french_de", gold},
                       {"ass_tournament_de", "french_de", gold, true},
                       {"american_de", "french", white},
                       {"american_poker", "french", white}};

} // namespace

std::vector<std::string> DeckNames() {
    std::vector<std::string> names;
    for (const Deck& deck : decks) names.emplace_back(deck.name);
    return names;
}

std::string DeckPack(std::string_view name) {
    // Names are compared whole. An unknown one gives an empty string, while a known deck without
    // files gives "{}".
    const auto deck = std::ranges::find(decks, name, &Deck::name);
    if (deck == std::end(decks)) return {};
    nlohmann::json pack = nlohmann::json::object();
    // "french_de" has the cards of "french", and its own where the letters differ.
    for (const std::string_view folder : {deck->folder.substr(0, deck->folder.find('_')), deck->folder}) {
        // With an error code a folder that can't be opened counts as empty instead of throwing.
        std::error_code none;
        for (const auto& entry : std::filesystem::directory_iterator(AssetPath("decks") / folder, none)) {
            // The file name without its ending is the card's key: hearts_01.svg becomes
            // "hearts_01".
            const std::string card = entry.path().stem().string();
            std::string picture = ReadFile(entry.path()).value_or("");
            ReplaceAll(picture, plain, deck->paper);
            // The same black is left alone on cards without "spades" in their names, so clubs stay
            // black. Diamonds are told from hearts in the same way below.
            if (deck->hasFourColours && card.find("spades") != card.npos) ReplaceAll(picture, "#26221f", "#2c6e3f");
            if (deck->hasFourColours && card.find("diamonds") != card.npos) ReplaceAll(picture, "#b8322a", "#d9731a");
            // Assigning replaces what the first folder gave, so the deck's own folder has to come
            // second. For "german" both rounds read the same folder, and the second changes
            // nothing.
            pack[card] = std::move(picture);
        }
    }
    return pack.dump();
}

} // namespace pino::practice::pictures
