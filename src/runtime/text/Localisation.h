#pragma once
#include <initializer_list>
#include <map>
#include <string>
#include <string_view>
#include <unordered_set>
#include <variant>
#include <vector>

#include "base/Signal.h"
#include "runtime/World.h"
#include "runtime/text/Culture.h"
#include "runtime/text/Markup.h"
#include "runtime/text/Terms.h"

namespace pino {

// The key of a text in the language files, such as "lang/generic/yes".
struct Term {
    std::string key;
    std::optional<std::int64_t> number = {}; // for its {0}: Term{"lang/time/days", 3}
    friend bool operator==(const Term&, const Term&) = default;
};

// What fills a gap of a translation: a string as it stands, a number grouped as the language does, a text
// with tags, or another term.
using TextValue = std::variant<std::string, std::int64_t, Markup, Term>;

// The values for one text, by position or by name:  {player.name, 12}  or  TextValues().Set("total", 12)
class TextValues {
public:
    // Lets braces take strings and numbers of all kinds.
    struct Item {
        TextValue value;
        Item(std::string text) : value(std::move(text)) {}
        Item(std::string_view text) : value(std::string(text)) {}
        Item(const char* text) : value(std::string(text)) {}
        Item(std::integral auto number) : value(std::int64_t(number)) {}
        Item(Markup markup) : value(std::move(markup)) {}
        Item(Term term) : value(std::move(term)) {}
    };

    TextValues() = default;
    TextValues(std::initializer_list<Item> positional) { SetAll({positional.begin(), positional.end()}); }

    TextValues& Set(std::string name, Item item);
    // {0}, {1} ...; those beyond stay.
    TextValues& SetAll(const std::vector<Item>& positional);
    const TextValue* Find(std::string_view name) const;

private:
    std::map<std::string, TextValue, std::less<>> values;
};

class LocalizedText;

// The texts of the game in the player's language: world.System<Localisation>().
class Localisation : public WorldSystem {
public:
    explicit Localisation(World& aWorld);
    void OnPhase(Phase phase) override;
    bool HasWorked() override { return std::exchange(hasWorked, false); }

    // The codes of all languages that there is a file for.
    std::vector<std::string> Languages() const;
    // The one that serves a code such as "de-AT": itself, or else "de"; empty when there is none.
    std::string FindLanguage(std::string_view code) const;
    // English when the code is unknown.
    void SetLanguage(std::string_view code);
    const std::string& Language() const { return language; }
    const Culture& GetCulture() const { return culture; }
    Signal<> onLanguageChanged; // texts follow by themselves, before the next picture

    // A term that the language lacks is taken from English.
    bool Has(std::string_view term) const { return Find(term) != nullptr; }
    // For a label, with its tags. Empty when there is no such term.
    Markup TranslateMarkup(std::string_view term, const TextValues& values = {}) const;
    // The words alone, for names, links, messages to the system.
    std::string Translate(std::string_view term, const TextValues& values = {}) const;

    // Fills {name} in every text that has no such value of its own. Texts on the screen follow, once a frame.
    void SetValue(const std::string& name, const TextValues::Item& item);

private:
    friend class LocalizedText;
    const std::string* Find(std::string_view term) const;
    const std::string* FindFor(const TextValues& values, std::string_view term) const;
    Markup Fill(std::string_view text, const TextValues& values, int depth) const;
    Markup Write(const TextValue& value, int depth) const;

    std::map<std::string, Terms, std::less<>> languages;
    std::string language = "en";
    const Terms* terms = nullptr;
    const Terms* english = nullptr;
    Culture culture;
    TextValues globalValues;
    std::uint32_t version = 1, shownVersion = 1;
    std::unordered_set<LocalizedText*> shown;
    bool hasWorked = false;
};

} // namespace pino
