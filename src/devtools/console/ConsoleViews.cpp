#include "devtools/console/ConsoleViews.h"

#include "core/assets/Library.h"
#include "devtools/console/ConsoleCommand.h"
#include "events/AppEvent.h"
#include "runtime/World.h"
#include "runtime/input/Input.h"
#include "shop/catalogue/ShopService.h"
#include "ui/KavrinButton.h"
#include "ui/inputs/KavrinDropDown.h"
#include "ui/inputs/KavrinInputField.h"

namespace pino {

void ConsoleCell::OnInstantiate() {
    Object().GetInChildren<KavrinButton>()->onClick.AddListener(this, &ConsoleCell::Send);
    if (auto* input = Object().GetInChildren<KavrinInputField>()) input->onSubmit.AddListener(this, &ConsoleCell::Send);
}

// The line for any command waits for it.
void ConsoleCell::OnFirstShown() {
    if (command == "$") Object().GetInChildren<KavrinInputField>()->Select();
}

// What is on sale is known by now.
void ConsoleCell::OnInjected() {
    SceneObject* list = Object().FindDeepChild("Products");
    if (!list) return;
    std::vector<std::string> items;
    for (const KavrinProduct& product : shop->GetProducts())
        if (std::ranges::find(items, product.itemId) == items.end()) items.push_back(product.itemId);
    list->Require<KavrinDropDown>().SetOptions(std::move(items));
}

void ConsoleCell::Send() {
    std::string value;
    if (const auto* input = Object().GetInChildren<KavrinInputField>()) value = input->GetText();
    if (const auto* list = Object().GetInChildren<KavrinDropDown>(); list && !list->Options().empty())
        value = list->Options()[std::size_t(list->Value())];
    std::string text = command;
    if (const std::size_t place = text.find('$'); place != text.npos) text.replace(place, 1, value);
    // Whatever it does is to be seen. The event runs in this frame, while the cell still lives.
    for (SceneObject* parent = &Object(); parent; parent = parent->Parent())
        if (parent->Name() == "POPUP_ADMIN_CONSOLE_CONTAINER") parent->Destroy();
    dispatcher->Dispatch(AppEvent::CONSOLE_COMMAND, ConsoleCommand::FromString(text));
}

void ConsoleKey::OnFrame() {
    if (GetWorld().System<Input>().WentDown(Key::F12) && !GetWorld().Find("POPUP_ADMIN_CONSOLE_CONTAINER"))
        Library::Instantiate(TemplateId::POPUP_ADMIN_CONSOLE_CONTAINER, GetWorld());
}

} // namespace pino
