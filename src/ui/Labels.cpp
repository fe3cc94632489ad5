/*
 * Finds the Text that shows an object's words and gives it either a term or literal text. Terms
 * are held by a LocalizedText beside the Text, while literal text first empties the term there.
 * The overloads with a name only look up the descendant and pass it on.
 */
#include "ui/Labels.h"

#include <stdexcept>

#include "runtime/World.h"
#include "runtime/text/LocalizedText.h"
#include "runtime/text/Text.h"

namespace pino {

namespace {

// The object's own Text comes before that of its child "Text". With neither, this throws.
Text& LabelOf(SceneObject& object) {
    if (Text* own = object.Get<Text>()) return *own;
    return RequireChild(object, "Text").Require<Text>();
}

// The label whose words the caller sets from now on.
Text& FreeLabel(SceneObject& object) {
    Text& label = LabelOf(object);
    // Without this the old term would still count, and a change of language could write it over
    // the caller's words.
    if (auto* localized = label.Object().Get<LocalizedText>()) localized->SetTerm("");
    return label;
}

} // namespace

void SetLabelTerm(SceneObject& object, const std::string& term, const TextValues& values) {
    // An unknown term is written as literal text, and its values are dropped.
    if (!object.GetWorld().System<Localisation>().Has(term)) return SetLabelText(object, term);
    SceneObject& label = LabelOf(object).Object();
    // Template labels may have no LocalizedText yet; it is added once and reused by later calls.
    auto* localized = label.Get<LocalizedText>();
    (localized ? *localized : label.AddComponent<LocalizedText>()).SetTerm(term, values);
}

void SetLabelText(SceneObject& object, const std::string& text) { FreeLabel(object).SetText(text); }

void SetLabelText(SceneObject& object, const Markup& text) { FreeLabel(object).SetText(text); }

SceneObject& RequireChild(const SceneObject& object, std::string_view name) {
    if (SceneObject* found = object.FindDeepChild(name)) return *found;
    throw std::runtime_error(object.Name() + " has no " + std::string(name));
}

void SetLabelTerm(SceneObject& object, std::string_view name, const std::string& term, const TextValues& values) {
    SetLabelTerm(RequireChild(object, name), term, values);
}

void SetLabelText(SceneObject& object, std::string_view name, const std::string& text) {
    SetLabelText(RequireChild(object, name), text);
}

void SetLabelNumber(SceneObject& object, std::string_view name, int number) {
    SetLabelTerm(object, name, "lang/generic/number", {number});
}

} // namespace pino
