#pragma once
#include <limits>

#include "runtime/input/Button.h"
#include "runtime/text/Localisation.h"

namespace pino {

// For what opens a page, copies or shares. Browsers allow it at the press of a mouse, but a finger has to let go: until then
// it may as well be scrolling.
bool ActsAtPress(const PointerEvent& event, World& world);

// The client's button: the element `button` of the templates. Its label is the child "Text".
class KavrinButton : public Button {
public:
    // For what opens a page, copies or shares: with a desktop's mouse at the press, otherwise at the click.
    Signal<> onLinkClick;
    bool isGolden = false; // what most players want next: in a dialog Return presses it

    // While it is held, for buttons that repeat.
    bool IsHolding() const { return isHolding; }
    double PressTime() const { return pressTime; } // frame time; infinity when it is not

    void SetTerm(const std::string& term, const TextValues& values = {});
    void SetText(const std::string& text);
    // The colours of "primary" or another style of the theme, or of plain buttons. Not what Return presses: isGolden.
    void ShowStyle(const std::string& style);

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;
    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent& event) override;
    void OnHidden() override;

private:
    void EndHolding();
    bool isHolding = false;
    double pressTime = std::numeric_limits<double>::infinity();
};

} // namespace pino
