/*
 * Builds the developer console's two popups and the cells of the larger one, and opens them by
 * key. A cell turns a click, a typed text or a choice into a ConsoleCommand and signals it through
 * onCommand; it does not run anything itself. The container makes its cells from templates in
 * OnInjected, and a foldout then takes over those that belong under its headline. Cells find their
 * controls in OnInstantiate, which has to come before their data is set. The single line signals
 * its raw text instead and then destroys itself.
 */
#include "devtools/console/ConsoleViews.h"

#include "core/assets/Library.h"
#include "core/views/PopupContainer.h"
#include "events/ScreenEvent.h"
#include "runtime/World.h"
#include "runtime/input/Input.h"
#include "runtime/input/Toggle.h"
#include "runtime/text/Text.h"
#include "shop/catalogue/ShopService.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/inputs/KavrinDropDown.h"
#include "ui/inputs/KavrinInputField.h"

namespace pino {

using enum ConsoleCommandType;

// --- Cells

void AdminConsoleCellBaseView::SetLabel(const std::string& text) { SetLabelText(Object(), text); }

void AdminButton::OnInstantiate() {
    // The command is read at the click and not copied here, because AddButton sets it only after
    // the button has been made.
    Object().GetInChildren<KavrinButton>()->onClick.AddListener(this, [this] { onCommand.Dispatch(command); });
}

// The field's own submit and the button beside it both end in Send.
void AdminInput::OnInstantiate() {
    inputField = Object().GetInChildren<KavrinInputField>();
    inputField->onSubmit.AddListener(this, &AdminInput::Send);
    Object().GetInChildren<KavrinButton>()->onClick.AddListener(this, &AdminInput::Send);
}

void AdminInput::OnFirstShown() { inputField->Select(); }

// The text goes to func unchecked, even when empty; a command that needs a word complains when it
// is run.
void AdminInput::Send() { onCommand.Dispatch(func(inputField->GetText())); }

void AdminDropdown::OnInstantiate() {
    dropDown = Object().GetInChildren<KavrinDropDown>();
    Object().GetInChildren<KavrinButton>()->onClick.AddListener(this, [this] {
        // A list can be empty, for instance when the shop has no products; a click then does
        // nothing instead of reading past the end.
        if (!dropDown->Options().empty()) onCommand.Dispatch(func(dropDown->Options()[std::size_t(dropDown->Value())]));
    });
}

// The options go in first, since the selected value is an index into them.
void AdminDropdown::SetOptions(std::vector<std::string> options, int selected) {
    dropDown->SetOptions(std::move(options));
    dropDown->ShowValue(selected);
}

void AdminRadioGroup::OnInstantiate() {
    toggleGroup = Object().GetInChildren<ToggleGroup>();
    Object().GetInChildren<KavrinButton>()->onClick.AddListener(this, &AdminRadioGroup::Send);
}

// Adds one toggle for each option and never removes earlier ones, so it is meant to be called once
// for a group. If no option equals the selected text, none is switched on here.
void AdminRadioGroup::SetData(const std::string& label, ConsoleFunction newFunc, const std::string& selected,
                              const std::vector<std::string>& options) {
    SetLabel(label);
    func = std::move(newFunc);
    for (const std::string& text : options) {
        auto& option = Library::Make<Toggle>(TemplateId::ADMIN_RADIO_GROUP_OPTION, toggleGroup->Object());
        SetLabelText(option.Object(), text);
        // The toggle joins the group before it is switched on, so that the group already knows it
        // when its state changes.
        toggleGroup->Add(option);
        option.SetOn(text == selected);
    }
}

void AdminRadioGroup::Send() {
    // The choice is read back from the label of the active toggle, so the shown text is also what
    // func receives. Without an active toggle nothing is sent.
    if (const Toggle* active = toggleGroup->Active())
        onCommand.Dispatch(func(RequireChild(active->Object(), "Text").Require<Text>().GetText()));
}

// --- Foldout

void Foldout::OnInstantiate() {
    content = &RequireChild(Object(), "Cells");
    toggle = Object().GetInChildren<Toggle>();
}

void Foldout::WriteLabel(const std::string& text) { SetLabelText(toggle->Object(), text); }

// Moves a cell that the container has already made under its own parent; its listeners and data
// stay as they are.
void Foldout::Add(AdminConsoleCellBaseView& cell) { cell.Object().SetParent(content); }

void Foldout::OnToggle(bool on) { toggle->SetOn(on); }

// --- The console

void AdminConsolePopupContainerView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetStretchedPopupParent(Object(), PopupContainer::APP);
    // The cells are made under this object, so it must be found before the first Add call.
    parent = &RequireChild(Object(), "Content");
}

// Like the other Add methods it returns the new cell, so that the caller can hand it on to
// Foldout::Add.
AdminInput& AdminConsolePopupContainerView::AddInput(const std::string& label, ConsoleFunction func) {
    auto& cell = Library::Make<AdminInput>(TemplateId::INPUT_FIELD_BUTTON_ADMIN, *parent);
    cell.SetLabel(label);
    cell.func = std::move(func);
    return cell;
}

AdminButton& AdminConsolePopupContainerView::AddButton(const std::string& label, ConsoleCommand command) {
    auto& cell = Library::Make<AdminButton>(TemplateId::BUTTON_ADMIN, *parent);
    cell.SetLabel(label);
    cell.command = std::move(command);
    return cell;
}

AdminDropdown& AdminConsolePopupContainerView::AddDropdown(const std::string& label, ConsoleFunction func, int selected,
                                                           std::vector<std::string> options) {
    auto& cell = Library::Make<AdminDropdown>(TemplateId::DROPDOWN_ADMIN, *parent);
    cell.SetLabel(label);
    cell.func = std::move(func);
    cell.SetOptions(std::move(options), selected);
    return cell;
}

AdminRadioGroup& AdminConsolePopupContainerView::AddRadioGropup(const std::string& label, ConsoleFunction func,
                                                                const std::string& selected,
                                                                const std::vector<std::string>& options) {
    auto& cell = Library::Make<AdminRadioGroup>(TemplateId::RADIO_GROUP_ADMIN, *parent);
    cell.SetData(label, std::move(func), selected, options);
    return cell;
}

Foldout& AdminConsolePopupContainerView::AddFoldout(const std::string& label) {
    auto& foldout = Library::Make<Foldout>(TemplateId::FOLDOUT_ADMIN_CONSOLE, *parent);
    foldout.WriteLabel(label);
    return foldout;
}

// Without a parent of its own the text lies directly in the console; a foldout's content puts it
// among that foldout's cells.
void AdminConsolePopupContainerView::AddInfoText(const std::string& text, SceneObject* under) {
    SetLabelText(*Library::Instantiate(TemplateId::TEXT_INFO_ADMIN, under ? *under : *parent), "Text_Label", text);
}

void AdminConsolePopupContainerView::AddDividingLine(SceneObject* under) {
    Library::Instantiate(TemplateId::DIVIDING_LINE, under ? *under : *parent);
}

// The cells are built here and not in OnInstantiate because AddLinks reads the injected shop
// service. The order of the calls is the order in which the parts are made.
void AdminConsolePopupContainerView::OnInjected() {
    // Makes a function that sends the whole text as one parameter, blanks included: "0.5 x" stays
    // a single word, unlike in ConsoleCommand::FromString.
    const auto asParameter = [](ConsoleCommandType type) {
        return [type](const std::string& text) { return ConsoleCommand{type, {text}}; };
    };
    AddInput("Admin Console", &ConsoleCommand::FromString);
    AddGameDebugs();
    AddLinks();

    Foldout& cheats = AddFoldout("Cheat Popups");
    cheats.Add(AddButton("Cheats DB", {CHEATS_DB}));
    cheats.Add(AddButton("Cheats Game", {CHEATS_GAME}));
    cheats.Add(AddButton("Cheats Infos", {CHEATS_INFOS}));
    cheats.Add(AddButton("Cheats Popups", {CHEATS_POPUPS}));

    Foldout& slots = AddFoldout("Slot machine");
    // The no-break spaces keep each letter on the same line as its name when the text wraps.
    AddInfoText("Cherry:\u00a0A   Seven:\u00a0I   Bonus:\u00a0X   Bananas:\u00a0C   Dollar:\u00a0G   "
                "Bar:\u00a0F   Watermelon:\u00a0B   Diamond:\u00a0H   Lemon:\u00a0E",
                slots.content);
    slots.Add(AddInput("Slotmachine result", asParameter(SLOTMACHINE_SET_RESULT)));

    Foldout& rating = AddFoldout("Rating Flow");
    rating.Add(AddButton("Trigger Rating Flow start", {RATEFLOW}));
    rating.Add(AddButton("IOS native Rating", {RATEUS}));

    AddFoldout("Connection Settings").Add(AddInput("Ping delay In Seconds", asParameter(DELAY_PING)));
}

void AdminConsolePopupContainerView::AddGameDebugs() {
    // "Tutorial" gives TUTORIAL and any other choice GAME. Neither command reads its parameter, so
    // an empty one will do.
    AddFoldout("Custom Games").Add(AddDropdown("Start Game", [](const std::string& text) {
        return ConsoleCommand{text == "Tutorial" ? TUTORIAL : GAME, {""}};
    }, 0, {"Test Game", "Tutorial"}));
}

void AdminConsolePopupContainerView::AddLinks() {
    Foldout& links = AddFoldout("Deeplinking");
    std::vector<std::string> screens;
    // Counts from 0, so an entry's index equals the number of its screen. That is why
    // int(AppScreen::TOURNAMENT) can serve below as the preselected index; "NONE" comes after it
    // and does not shift it.
    for (int screen = 0; screen <= int(AppScreen::TOURNAMENT); ++screen) screens.push_back(EnumValue(AppScreen(screen)).Member());
    screens.push_back("NONE");
    links.Add(AddDropdown("Goto Scene", [](const std::string& text) {
        return ConsoleCommand{DEEPLINK, {"dl://?action=goto&scene=" + text}};
    }, int(AppScreen::TOURNAMENT), screens));

    std::vector<std::string> items;
    // The products are read once, when the console is built; opening it again reads them anew.
    for (const KavrinProduct& product : shopService->GetProducts()) items.push_back(product.itemId);
    links.Add(AddDropdown("Deeplink Buy", [](const std::string& text) { return ConsoleCommand{DEEPLINKBUY, {text}}; }, 0, items));
}

// --- A single line

void AdminConsolePopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::APP);
    inputfield = RequireChild(Object(), "InputField_Chat").GetInChildren<KavrinInputField>();
    // Return in the field and the button both lead to OnReturn.
    inputfield->onSubmit.AddListener(this, &AdminConsolePopupView::OnReturn);
    OnClick(*this, "Button_Send", &AdminConsolePopupView::OnReturn);
}

void AdminConsolePopupView::OnFirstShown() { inputfield->Select(); }

// Also when the field has been left.
void AdminConsolePopupView::OnFrame() {
    if (GetWorld().System<Input>().WentDown(Key::RETURN)) OnReturn();
}

void AdminConsolePopupView::OnReturn() {
    // The text is signalled before the object is destroyed, since the field belongs to it.
    onSubmit.Dispatch(inputfield->GetText());
    Object().Destroy();
}

void AdminConsoleView::OnFrame() {
    // Neither key opens anything while one of the two consoles is there. They are found by their
    // object names, which therefore have to stay as the templates have them.
    for (const auto& [key, console] : {std::pair(Key::F12, TemplateId::POPUP_ADMIN_CONSOLE_CONTAINER),
                                       std::pair(Key::F11, TemplateId::POPUP_ADMIN_CONSOLE)})
        if (GetWorld().System<Input>().WentDown(key) && !GetWorld().Find("POPUP_ADMIN_CONSOLE_CONTAINER") &&
            !GetWorld().Find("POPUP_ADMIN_CONSOLE"))
            Library::Instantiate(console, GetWorld());
}

// Counts frames until at least half a second of real time has passed, then writes the average and
// begins again. 30 frames in 0.5 seconds give "60".
void FrameRate::OnFrame() {
    const double now = GetWorld().GetClock().RealTime();
    ++frames;
    if (now - since < 0.5) return;
    // Each exchange hands out the old value while setting the new one: the count returns to 0 and
    // the next span starts now. As since begins at 0, the first number is measured from the
    // clock's zero.
    Object().Require<Text>().SetText(fmt::format("{:.0f}", std::exchange(frames, 0) / (now - std::exchange(since, now))));
}

} // namespace pino
