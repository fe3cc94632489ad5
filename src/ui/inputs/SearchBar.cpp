/*
 * Leads Return and the button to one method, which sends the field's trimmed text to
 * onSearchClicked, even when nothing is left of it.
 */
#include "ui/inputs/SearchBar.h"

#include "base/Encoding.h"
#include "runtime/SceneObject.h"
#include "ui/OnClick.h"
#include "ui/inputs/KavrinInputField.h"

namespace pino {

void SearchBar::OnInstantiate() {
    input = Object().GetInChildren<InputField>();
    MakeSearchField(*input);
    input->onSubmit.AddListener(this, &SearchBar::Search);
    OnClick(*this, "Button_Search", &SearchBar::Search);
}

void SearchBar::Search() { onSearchClicked.Dispatch(std::string(Trimmed(input->GetText()))); }

} // namespace pino
