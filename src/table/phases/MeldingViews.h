#pragma once
#include "game/rules/Melds.h"
#include "runtime/Component.h"

namespace pino {

// Names a meld, with its sign: the suit of a run, the value of four alike. "Label", "Suit_Icon", "Value_Icon",
// "Special_Icon" and perhaps "Value_Text" below it.
class MeldingView : public Component {
public:
    void Init(MeldingType type);
    void SetPoints(int points);

private:
    void ShowSigns(MeldingType type);
};

// The same as something to choose: the template TOGGLE_MELDING has it beside its Toggle.
class MeldingToggleView : public MeldingView {
public:
    void Init(MeldingType newType, int points);
    MeldingType Type() const { return type; }

private:
    MeldingType type = MeldingType::NONE;
};

} // namespace pino
