#pragma once
#include "runtime/Component.h"

namespace pino {

// Writes a number of chips on the text of its object. What was won is counted up before the player's eyes; what was paid
// is gone at once.
class ChipsCounterView : public Component {
public:
    float endScale = 3; // how large the number becomes with each step

    void SetChips(int chips); // the first number is there without counting

    // On: keeps what it is given for later. While chips fly to it, the number waits for the first one to land.
    void SetAnimationMode(bool waits) { animationMode = waits; }
    void AnimateToTarget(); // shows it now

    void OnInstantiate() override;
    void OnHidden() override { Settle(); } // nobody watches

    // What is shown after a part of the time, 0 to 1: ten steps.
    static int ValueAt(int from, int to, float part);
    // How large it is then: it grows and shrinks with each unit, ten times at most.
    static float SizeAt(int from, int to, float part, float largest);

private:
    void Show(float part);
    void Settle(); // at the last number

    int start = 0, visibleChips = -1, targetChips = -1;
    bool animationMode = false;
};

} // namespace pino
