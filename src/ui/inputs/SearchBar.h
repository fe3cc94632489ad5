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

} // namespace pino
