/*
 * Reads one table of terms per language and writes terms as markup. A translation goes through
 * FindFor, which picks the text, Fill, which replaces its gaps, and Write, which turns a value
 * into markup and may come back to FindFor for a nested term. A new language or global value
 * raises `version`; OnPhase compares it with `shownVersion` and refreshes the texts that are
 * shown, while hidden ones compare it when they appear.
 */
#include "runtime/text/Localisation.h"

#include "base/AssetFiles.h"
#include "base/Log.h"
#include "runtime/text/FillIn.h"
#include "runtime/text/LocalizedText.h"

namespace pino {

TextValues& TextValues::Set(std::string name, Item item) {
    values[std::move(name)] = std::move(item.value);
    return *this;
}

TextValues& TextValues::SetAll(const std::vector<Item>& positional) {
    for (std::size_t i = 0; i < positional.size(); ++i) Set(std::to_string(i), positional[i]);
    return *this;
}

const TextValue* TextValues::Find(std::string_view name) const {
    const auto found = values.find(name);
    return found == values.end() ? nullptr : &found->second;
}

Localisation::Localisation(World& aWorld) : WorldSystem(aWorld) {
    // With the error code, a folder that cannot be opened gives an empty loop instead of an
    // exception.
    std::error_code error;
    for (const auto& file : std::filesystem::directory_iterator(AssetPath("texts"), error)) {
        if (file.path().extension() != ".txt") continue;
        const auto content = ReadFile(file.path());
        const std::string name = file.path().filename().string();
        Terms& read = languages[file.path().stem().string()];
        read = Terms::Read(content.value_or(""), name);
        for (const std::string& fault : read.faults) log::Error("{}", fault);
    }
    // Makes an empty table if there is no English file, so neither pointer is null from here on. A
    // std::map does not move its entries, so the pointers stay valid.
    terms = english = &languages["en"];
}

// --- Languages

std::vector<std::string> Localisation::Languages() const {
    std::vector<std::string> codes;
    for (const auto& [code, ignored] : languages) codes.push_back(code);
    return codes;
}

std::string Localisation::FindLanguage(std::string_view code) const {
    std::string wanted(code);
    for (char& c : wanted) c = c == '_' ? '-' : c >= 'A' && c <= 'Z' ? char(c + 32) : c;
    if (languages.contains(wanted)) return wanted;
    // "de_AT" has become "de-at" by now; if that has no file, "de" is tried. Without a hyphen
    // nothing is cut off.
    wanted.resize(std::min(wanted.find('-'), wanted.size()));
    return languages.contains(wanted) ? wanted : std::string();
}

void Localisation::SetLanguage(std::string_view code) {
    std::string found = FindLanguage(code);
    if (found.empty()) found = "en";
    if (found == language) return;
    language = std::move(found);
    terms = &languages[language];
    culture = Culture(language);
    ++version;
    onLanguageChanged.Dispatch();
}

// --- Texts

const std::string* Localisation::Find(std::string_view term) const {
    for (const Terms* source : {terms, english})
        if (const auto found = source->texts.find(term); found != source->texts.end()) return &found->second;
    return nullptr;
}

Markup Localisation::Write(const TextValue& value, int depth) const {
    // Strings are literal, so that a tag in a player's name is shown and not obeyed; a Markup
    // keeps its tags.
    if (const auto* text = std::get_if<std::string>(&value)) return Markup::Literal(*text);
    if (const auto* number = std::get_if<std::int64_t>(&value))
        return Markup::Literal(culture.Number(*number));
    if (const auto* markup = std::get_if<Markup>(&value)) return *markup;
    const auto& [key, number] = std::get<Term>(value);
    const TextValues values = number ? TextValues{*number} : TextValues();
    constexpr int deepest = 4; // terms may name one another in a ring
    // Depths 0 to 3 are followed; at 4 the bare key is written, which ends the ring.
    const std::string* text = depth < deepest ? FindFor(values, key) : nullptr;
    return text ? Fill(*text, values, depth + 1) : Markup::Literal(key);
}

Markup Localisation::Fill(std::string_view text, const TextValues& values, int depth) const {
    Markup result;
    FillIn(
        text, [&](std::string_view part) { result += Markup(std::string(part)); },
        [&](std::string_view name) {
            // The text's own values go before the global ones.
            const TextValue* value = values.Find(name);
            if (!value) value = globalValues.Find(name);
            if (value) result += Write(*value, depth);
            return value != nullptr;
        });
    return result;
}

// "1 day", "free": terms may have a text of their own for the numbers one and none.
const std::string* Localisation::FindFor(const TextValues& values, std::string_view term) const {
    const TextValue* count = values.Find("0");
    // Only an integer counts: the string "1" is another alternative of the variant and so never
    // equal.
    const auto is = [&](std::int64_t number) { return count && *count == TextValue(number); };
    const char* const ending = is(1) ? "_one" : is(0) ? "_none" : nullptr;
    const std::string* text = ending ? Find(std::string(term) + ending) : nullptr;
    return text ? text : Find(term);
}

Markup Localisation::TranslateMarkup(std::string_view term, const TextValues& values) const {
    const std::string* text = FindFor(values, term);
    return text ? Fill(*text, values, 0) : Markup();
}

std::string Localisation::Translate(std::string_view term, const TextValues& values) const {
    return TranslateMarkup(term, values).Plain();
}

void Localisation::SetValue(const std::string& name, const TextValues::Item& item) {
    // An equal value leaves `version` alone, which spares all shown texts a refresh.
    if (const TextValue* before = globalValues.Find(name); before && *before == item.value) return;
    globalValues.Set(name, item);
    ++version;
}

void Localisation::OnPhase(Phase phase) {
    if (phase != Phase::SETTLE || version == shownVersion) return;
    // Noted before the loop, so that a change made during a Refresh is taken up at the next
    // SETTLE.
    shownVersion = version;
    hasWorked = true;
    // Walks a copy, because a text that is shown or hidden meanwhile changes the set.
    for (const Ref<LocalizedText>& text : std::vector<Ref<LocalizedText>>(shown.begin(), shown.end()))
        if (text) text->Refresh();
}

} // namespace pino
