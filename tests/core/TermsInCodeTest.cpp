/*
 * Makes sure that the terms the code uses have a text in Localisation. One test scans the source
 * files for string literals that begin like a term; the other calls the functions that compose
 * terms from enum values, which such a scan cannot find. Both report the missing term itself.
 */
#include <filesystem>
#include <gtest/gtest.h>
#include <sstream>

#include "base/AssetFiles.h"
#include "connection/backend/BackendErrorType.h"
#include "core/text/MessageCode.h"
#include "game/cards/CardDeck.h"
#include "game/cards/CardNames.h"
#include "game/table/GameConfig.h"
#include "protocol/ServerErrors.h"
#include "runtime/text/Localisation.h"

namespace pino {

// Terms that the code spells out. Run from the project's folder, as ./test does.
TEST(TermsInCode, HaveTexts) {
    Clock clock;
    World world(clock);
    const auto& texts = world.System<Localisation>();
    // Stops the test here when it runs from another folder, where the iterator below would throw.
    ASSERT_TRUE(std::filesystem::exists("src/core"));
    for (const auto& file : std::filesystem::recursive_directory_iterator("src")) {
        if (file.path().extension() != ".cpp" && file.path().extension() != ".h") continue;
        const std::string code = ReadFile(file.path()).value();
        // The opening quote belongs to the search, so only literals that start this way are found,
        // not those with the word further in.
        for (const char* begin : {"\"lang/", "\"game/"}) {
            for (std::size_t at = code.find(begin); at != code.npos; at = code.find(begin, at + 1)) {
                const std::size_t end = code.find('"', at + 1);
                // Cuts out what stands between the quotes: with the opening one at 10 and the
                // closing one at 18, it takes 7 characters from 11 on.
                const std::string term = code.substr(at + 1, end - at - 1);
                // Beginnings, patterns and names of files are no terms.
                if (term.ends_with('/') || term.ends_with('_') || term.find_first_of("{.") != term.npos) continue;
                EXPECT_TRUE(texts.Has(term)) << file.path() << ": " << term;
            }
        }
    }
}

// Terms that the code puts together.
TEST(TermsInCode, OfListsHaveTexts) {
    Clock clock;
    World world(clock);
    const auto& texts = world.System<Localisation>();
    std::vector<std::string> terms;
    // BETA_MESSAGE itself is the end of the range and is not checked.
    for (int code = 0; code < int(MessageCode::BETA_MESSAGE); ++code)
        for (const bool hasValues : {false, true}) terms.push_back(MessageTerm(MessageCode(code), hasValues));
    for (int code = 0; code <= 94; ++code) terms.push_back(ToTerm(ServerErrorType(code)));
    EXPECT_EQ(ToTerm(BackendErrorType::NO_ERROR), "");
    // Most of these numbers need not be errors: a code without a term gives an empty string, as
    // NO_ERROR does, and is passed over. A code of 11000 or more would go unchecked.
    for (int code = 1; code < 11000; ++code)
        if (const std::string term = ToTerm(BackendErrorType(code)); !term.empty()) terms.push_back(term);
    for (const CardDeck deck : OfferedDecks()) {
        terms.push_back(DeckTerm(deck));
        // A sample of the values, each asked for with both settings of the flag. The short term is
        // not asked for SEVEN.
        for (const CardValue value : {CardValue::ACE, CardValue::SEVEN, CardValue::JACK, CardValue::JOKER}) {
            terms.push_back(DeckValueTerm(deck, value, false));
            terms.push_back(DeckValueTerm(deck, value, true));
            if (value != CardValue::SEVEN) terms.push_back(DeckShortTerm(deck, value));
        }
        terms.push_back(DeckSuitTerm(deck, CardSuit::CLUBS));
    }
    for (int rule = 0; rule < PINO_RULE_COUNT; ++rule) {
        terms.push_back(RuleLabel(PinoRule(rule)));
        terms.push_back(RuleHelpDescription(PinoRule(rule)));
    }
    for (int type = 0; type < MELDING_TYPE_COUNT; ++type) terms.push_back(MeldTerm(MeldingType(type)));
    // Checked only after all lists are gathered, with EXPECT, so one run names each term that is
    // missing.
    for (const std::string& term : terms) EXPECT_TRUE(texts.Has(term)) << term;
}

} // namespace pino
