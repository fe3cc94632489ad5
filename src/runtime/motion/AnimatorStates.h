#pragma once
#include <memory>
#include <string>
#include <vector>

#include "runtime/motion/AnimatedProperty.h"
#include "runtime/motion/Curve.h"

namespace pino {

struct TemplateNode;

// What an Animator can show, as its template lists it:
//
//     <Animator>
//         <state name="Hidden" when="!visible"> <animate alpha="0.2:0"/> </state>
//         <state name="Shown" when="visible" next="Glow">
//             <animate alpha="0.2:1"/>
//             <animate object="Image_Star" scale="0:0 0.3:1.2 0.4:1" ease="out-cubic"/>
//             <call name="PlaySound" at="0.3"/>
//         </state>
//         <state name="Glow" loops="true"> <animate object="Image_Star" rotation="0:0 6:360"/> </state>
//     </Animator>
//
// - `when`: the parameters that bring the state on, all of them: "visible" (on), "!visible", "place=2",
// "!place=2".
//   The first state that fits is shown. A state without `when` comes by `next` or Animator::Play.
// - `animate`: properties (see AnimatedProperty) of one object below the animator, or of its own, as
// "seconds:value".
//   Without a value at 0 the property starts from what it is. `ease` is the way between two values.
// - `value`: name and keys (`<value name="opening" keys="0:0 0.2:1"/>`) of a number for Animator::OnValue.
// - `call`: tells Animator::OnCall; without `at` at the end.
// - `length`: seconds, if longer than what happens in it. `loops`: starts over at its end.
struct AnimatorStates {
    struct Track {
        std::string object; // none: the animator's own
        const AnimatedProperty* property = nullptr;
        std::string value; // without a property: the name of the number
        std::vector<Curve::Key> keys;
        Curve ease;

        float At(double time, float start) const; // `start` stands before the first key
    };
    struct Call {
        std::string name;
        double time = 0;
    };
    struct Condition {
        std::string parameter;
        int value = 0;
        bool isEqual = true;
    };
    struct State {
        std::string name, next;
        std::vector<Condition> when;
        double length = 0;
        bool loops = false;
        std::vector<Track> tracks;
        std::vector<Call> calls; // in the order of their times
    };
    std::vector<State> states;

    const State* Find(std::string_view name) const;
};

// Throws TemplateError.
std::shared_ptr<const AnimatorStates> ReadAnimatorStates(const TemplateNode& animator);

} // namespace pino
