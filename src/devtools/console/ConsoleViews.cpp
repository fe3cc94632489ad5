#include "devtools/console/ConsoleViews.h"

#include "core/assets/Library.h"
#include "devtools/console/ConsoleCommand.h"
#include "events/AppEvent.h"
#include "runtime/World.h"
#include "runtime/input/Input.h"
#include "runtime/text/Text.h"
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
        if (parent->Name().starts_with("POPUP_ADMIN_CONSOLE")) parent->Destroy();
    dispatcher->Dispatch(AppEvent::CONSOLE_COMMAND, ConsoleCommand::FromString(text));
}

void ConsoleKeys::OnFrame() {
    for (const auto& [key, console] : {std::pair(Key::F12, TemplateId::POPUP_ADMIN_CONSOLE_CONTAINER), std::pair(Key::F11, TemplateId::POPUP_ADMIN_CONSOLE)})
        if (GetWorld().System<Input>().WentDown(key) && !GetWorld().Find("POPUP_ADMIN_CONSOLE_CONTAINER") && !GetWorld().Find("POPUP_ADMIN_CONSOLE"))
            Library::Instantiate(console, GetWorld());
}

void FrameRate::OnFrame() {
    const double now = GetWorld().GetClock().RealTime();
    ++frames;
    if (now - since < 0.5) return;
    Object().Require<Text>().SetText(fmt::format("{:.0f}", std::exchange(frames, 0) / (now - std::exchange(since, now))));
}

} // namespace pino
