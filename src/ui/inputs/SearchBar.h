#pragma once
#include "base/Signal.h"
#include "runtime/Component.h"

namespace pino {

class InputField;

// A field for what is looked for, and the button that looks. The element `search-bar`.
class SearchBar : public Component {
public:
    Signal<const std::string&> onSearchClicked; // also by Return

    void OnInstantiate() override;

private:
    void Search();
    InputField* input = nullptr;
};

// After Return the next word replaces the last one, except on phones, whose keyboard would cover what is found.
void StayForNextWord(InputField& field);

} // namespace pino
