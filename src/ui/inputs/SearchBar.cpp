#include "ui/inputs/SearchBar.h"

#include "runtime/SceneObject.h"
#include "runtime/input/Button.h"
#include "runtime/input/InputField.h"
#include "ui/Labels.h"

namespace pino {

void SearchBar::OnInstantiate() {
    input = Object().GetInChildren<InputField>();
    input->onSubmit.AddListener(this, &SearchBar::Search);
    RequireChild(Object(), "Button_Search").Require<Button>().onClick.AddListener(this, &SearchBar::Search);
}

void SearchBar::Search() { onSearchClicked.Dispatch(input->GetText()); }

} // namespace pino
