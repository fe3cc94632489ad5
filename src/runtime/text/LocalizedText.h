#pragma once
#include "runtime/Component.h"
#include "runtime/text/Localisation.h"

namespace pino {

// Writes a term into the Text on the same object, and again whenever the language or a value changes.
class LocalizedText : public Component {
public:
    // A key without a translation is shown itself. An empty one leaves the text to others.
    void SetTerm(std::string key) { SetTerm(Term{std::move(key)}); }
    void SetTerm(std::string key, TextValues newValues);
    void SetTerm(Term newTerm);

    void SetValue(std::string name, TextValues::Item item); // {name}
    void SetValue(TextValues::Item item) { SetValue("0", std::move(item)); }
    void SetValues(const std::vector<TextValues::Item>& items); // {0}, {1} ...
    void SetUpperCase(bool isUpper);

    void OnInstantiate() override { Refresh(); }
    void OnShown() override;
    void OnHidden() override;

private:
    friend class Localisation;
    void Refresh();

    Term term;
    TextValues values;
    bool isUpperCase = false;
    std::uint32_t version = 0; // of the localisation that the text was written with
};

} // namespace pino
