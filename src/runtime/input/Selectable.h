#pragma once
#include <array>

#include "base/Signal.h"
#include "runtime/Component.h"
#include "runtime/draw/Canvas.h"
#include "runtime/input/Keys.h"
#include "runtime/input/PointerEvents.h"

namespace pino {

enum class Look { NORMAL, HOVER, PRESSED, DISABLED }; // HOVER: also while it is selected

// Base of what the player can use: buttons, toggles, text fields. It shows by its look how it stands.
class Selectable : public Component,
                   public IPointerDown,
                   public IPointerUp,
                   public IPointerEnter,
                   public IPointerExit,
                   public IPointerCursor,
                   public IGroupListener,
                   public ISelectionHandler {
public:
    // Off: it swallows the pointer but does nothing. Also while a Group around it is off.
    virtual bool IsInteractable() const;
    void SetInteractable(bool interactable);

    Look GetLook() const { return look; }
    Signal<Look> onLookChanged;

    // --- Settings of the looks; the theme makes them. A tint multiplies the tints of the object and of all
    // below it, up to the next thing that can be used. Children named "Hover", "Pressed" and "Disabled" fade
    // in with their look.
    Color hoverTint, pressedTint, disabledTint{1, 1, 1, 0.4f};
    float fadeSeconds = 0.1f;
    // Whether the arrow keys reach it; Return and Space then click it.
    bool isNavigable = true;
    // Closes what he reads, or shows him somebody: with nothing selected the keys begin with something else.
    bool leadsAway = false;
    // Whether Tab stops at it on its way through a form.
    virtual bool IsTabStop() const { return false; }
    // What the player sees of it, in its own units: the arrow keys measure by it, and it is pressed there.
    virtual Rect Area() const;

    void OnRegister() override;
    void OnShown() override;
    void OnHidden() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent& event) override;
    Cursor PointerCursor() const override { return IsInteractable() ? Cursor::HAND : Cursor::ARROW; }
    void OnSelected() override { UpdateLook(); }
    void OnDeselected() override { UpdateLook(); }
    bool OnSelectedKey(const KeyEvent& event) override;
    void OnGroupChanged() override { UpdateLook(); }

protected:
    virtual bool IsDisabledLook() const { return !IsInteractable(); }
    void UpdateLook(bool atOnce = false);

private:
    // What is shown between two looks: a tint, and how much of each look's own child.
    struct Mix {
        Color tint;
        std::array<float, 4> shares{};
        friend bool operator==(const Mix&, const Mix&) = default;
    };
    Routine Fade();
    void Show(const Mix& newMix);
    void ShowOn(const SceneObject& branch, Color shade);

    bool isInteractable = true, isHovered = false, isPressed = false;
    double shownSince = 0;
    Look look = Look::NORMAL;
    Mix mix, fadeFrom, fadeTo;
    RoutineHandle fade;
};

} // namespace pino
