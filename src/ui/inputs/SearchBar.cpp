#include "ui/inputs/SearchBar.h"

#include "base/Encoding.h"
#include "runtime/SceneObject.h"
#include "runtime/World.h"
#include "runtime/input/InputField.h"
#include "runtime/layout/Screen.h"
#include "ui/OnClick.h"

namespace pino {

void SearchBar::OnInstantiate() {
    input = Object().GetInChildren<InputField>();
    StayForNextWord(*input);
    input->onSubmit.AddListener(this, &SearchBar::Search);
    OnClick(*this, "Button_Search", &SearchBar::Search);
}

void SearchBar::Search() { onSearchClicked.Dispatch(std::string(Trimmed(input->GetText()))); }

void StayForNextWord(InputField& field) {
    field.onSubmit.AddListener(&field, [&field] {
        if (field.GetWorld().System<Screen>().IsMobile()) return;
        field.Select();
        field.SelectAll();
    });
}

} // namespace pino
