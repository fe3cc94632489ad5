/*
 * Joins a term, its values and the choice of capitals into the Text of the same object. The
 * setters end in Refresh, and OnShown makes up for changes missed while hidden.
 */
#include "runtime/text/LocalizedText.h"

#include "runtime/World.h"
#include "runtime/text/Text.h"

namespace pino {

void LocalizedText::SetTerm(Term newTerm) {
    if (term == newTerm) return;
    term = std::move(newTerm);
    Refresh();
}

void LocalizedText::SetTerm(std::string key, TextValues newValues) {
    values = std::move(newValues);
    term.key = std::move(key);
    Refresh();
}

void LocalizedText::SetValue(std::string name, TextValues::Item item) {
    values.Set(std::move(name), std::move(item));
    Refresh();
}

void LocalizedText::SetValues(const std::vector<TextValues::Item>& items) {
    values.SetAll(items);
    Refresh();
}

void LocalizedText::SetUpperCase(bool isUpper) {
    isUpperCase = isUpper;
    Refresh();
}

void LocalizedText::OnShown() {
    Localisation& localisation = GetWorld().System<Localisation>();
    localisation.shown.insert(this);
    // OnPhase reaches only the texts in `shown`, so a hidden one may be behind. One that was never
    // written has version 0 and differs too, as the localisation starts at 1.
    if (version != localisation.version) Refresh();
}

void LocalizedText::OnHidden() {
    GetWorld().System<Localisation>().shown.erase(this);
}

void LocalizedText::Refresh() {
    Text* text = Object().Get<Text>();
    // Returns before `version` is set, so that a text not yet written is tried again when shown.
    if (term.key.empty() || !text) return;
    const Localisation& localisation = GetWorld().System<Localisation>();
    version = localisation.version;
    Markup shown = localisation.Has(term.key) ? localisation.TranslateMarkup(term.key, values)
                                              : Markup::Literal(term.key);
    // Comes after the filling, so that the values get capitals too.
    if (isUpperCase)
        shown = shown.Map([&](const std::string& words) { return localisation.GetCulture().Upper(words); });
    text->SetText(shown);
}

} // namespace pino
