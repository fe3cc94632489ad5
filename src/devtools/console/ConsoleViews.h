#pragma once
#include "core/popups/BasePopupView.h"
#include "devtools/console/ConsoleCommand.h"

namespace pino {

class KavrinDropDown;
class KavrinInputField;
class Toggle;
class ToggleGroup;

// Makes a command of what was written or chosen.
using ConsoleFunction = std::function<ConsoleCommand(const std::string&)>;

// --- What the console consists of

class AdminConsoleCellBaseView : public BaseView {
public:
    Signal<const ConsoleCommand&> onCommand;
    void SetLabel(const std::string& text);
};

class AdminButton : public AdminConsoleCellBaseView {
public:
    ConsoleCommand command;
    void OnInstantiate() override;
};

class AdminInput : public AdminConsoleCellBaseView {
public:
    ConsoleFunction func;
    void OnInstantiate() override;
    void OnFirstShown() override; // waits for what is typed

private:
    void Send();
    KavrinInputField* inputField = nullptr;
};

class AdminDropdown : public AdminConsoleCellBaseView {
public:
    ConsoleFunction func;
    void OnInstantiate() override;
    void SetOptions(std::vector<std::string> options, int selected);

private:
    KavrinDropDown* dropDown = nullptr;
};

class AdminRadioGroup : public AdminConsoleCellBaseView {
public:
    void OnInstantiate() override;
    void SetData(const std::string& label, ConsoleFunction newFunc, const std::string& selected,
                 const std::vector<std::string>& options);

private:
    void Send();
    ConsoleFunction func;
    ToggleGroup* toggleGroup = nullptr;
};

// Cells that can be hidden below their headline.
class Foldout : public BaseView {
public:
    void OnInstantiate() override;
    void WriteLabel(const std::string& text);
    void Add(AdminConsoleCellBaseView& cell);
    void Open() { OnToggle(true); }
    void Close() { OnToggle(false); }
    void OnToggle(bool on);

    SceneObject* content = nullptr;
    Toggle* toggle = nullptr;
};

// --- Its popups

// Prepared commands. Another one is a line in the .cpp.
class AdminConsolePopupContainerView : public BasePopupView {
public:
    void OnInstantiate() override;
    void OnInjected() override;

    AdminInput& AddInput(const std::string& label, ConsoleFunction func);
    AdminButton& AddButton(const std::string& label, ConsoleCommand command);
    AdminDropdown& AddDropdown(const std::string& label, ConsoleFunction func, int selected, std::vector<std::string> options);
    AdminRadioGroup& AddRadioGropup(const std::string& label, ConsoleFunction func, const std::string& selected,
                                    const std::vector<std::string>& options);
    Foldout& AddFoldout(const std::string& label);
    void AddInfoText(const std::string& text, SceneObject* under = nullptr);
    void AddDividingLine(SceneObject* under = nullptr);

private:
    void AddGameDebugs();
    void AddLinks();
    Inject<class ShopService> shopService{this};
    SceneObject* parent = nullptr;
};

// A single line for any command.
class AdminConsolePopupView : public BasePopupView {
public:
    Signal<const std::string&> onSubmit;
    void OnInstantiate() override;
    void OnFirstShown() override;
    void OnFrame() override;

private:
    void OnReturn();
    KavrinInputField* inputfield = nullptr;
};

// The keys that open both. They exist for developers only.
class AdminConsoleView : public BaseView {
public:
    void OnFrame() override;
};

// How many pictures were drawn in a second.
class FrameRate : public Component {
public:
    void OnFrame() override;

private:
    int frames = 0;
    double since = 0;
};

} // namespace pino
