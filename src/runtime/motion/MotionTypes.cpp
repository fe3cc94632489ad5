/*
 * Makes the motion components known to the templates, tying attribute names to setters, and reads
 * the one attribute format that is defined here, the clips of a Timeline.
 */
#include <sstream>

#include "runtime/motion/Animator.h"
#include "runtime/motion/PathAnimation.h"
#include "runtime/motion/SpriteSequence.h"
#include "runtime/motion/Timeline.h"
#include "runtime/templates/ComponentTypes.h"

namespace pino {

// "start duration" of each clip, such as "0 1.5, 1 2".
static void ParseAttribute(const std::string& text, World&, std::vector<Timeline::Clip>& clips) {
    // "0 1.5, 1 2" gives clips from 0 to 1.5 and from 1 to 3. Empty text adds none.
    std::istringstream list(text);
    for (std::string part; std::getline(list, part, ',');) {
        std::istringstream stream(part);
        Timeline::Clip clip;
        // Reading on to the end of the part rejects leftovers such as "0 1 x"; an empty part
        // between commas fails too.
        if (!(stream >> clip.start >> clip.duration) || !(stream >> std::ws).eof() || clip.duration <= 0)
            throw std::invalid_argument("\"" + part + "\" is not \"start duration\"");
        clips.push_back(clip);
    }
}

void RegisterMotionTypes(ComponentTypes& types) {
    types.Register<Animator>("Animator").Content(&ReadAnimatorStates, &Animator::SetStates);
    // SetFrame ignores a number without a picture, so `frame` takes effect only once `sprites` are
    // set.
    types.Register<SpriteSequence>("SpriteSequence")
        .Attribute("sprites", &SpriteSequence::SetNames)
        .Attribute("frame", &SpriteSequence::SetFrame);
    types.Register<PathAnimation>("PathAnimation")
        .Attribute("spots", &PathAnimation::SetNames)
        .Attribute("position", &PathAnimation::SetPosition);
    types.Register<Timeline>("Timeline").Attribute("clips", &Timeline::SetClips);
}

} // namespace pino
