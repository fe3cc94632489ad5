#include "ui/inputs/SearchBar.h"

#include "base/Encoding.h"
#include "runtime/SceneObject.h"
#include "runtime/input/InputField.h"
#include "ui/OnClick.h"

namespace pino {

void SearchBar::OnInstantiate() {
    input = Object().GetInChildren<InputField>();
    input->onSubmit.AddListener(this, &SearchBar::Search);
    OnClick(*this, "Button_Search", &SearchBar::Search);
}

void SearchBar::Search() { onSearchClicked.Dispatch(std::string(Trimmed(input->GetText()))); }

} // namespace pino
