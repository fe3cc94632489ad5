/*
 * Reads the states of an animator from its template, and works out a track's value at a given
 * time. Reading goes from states to their parts to single words and throws a TemplateError at the
 * first mistake. What comes out therefore keeps the rules that playing relies on: tracks have at
 * least one key, keys and calls are in order of time, and a `next` names a state that exists.
 */
#include "runtime/motion/AnimatorStates.h"

#include <fmt/format.h>
#include <sstream>

#include "runtime/motion/EaseNames.h"
#include "runtime/templates/TemplateNode.h"

namespace pino {

// Looks for the first key later than `time`; after the last one its value stays. Before the first
// key the value comes from `start`, as if that were a key at 0. With the keys "0.5:10 1:20", a
// start of 4 and an even ease, 0.25 gives 7 and 0.75 gives 15. The ease runs anew between each two
// keys.
float AnimatorStates::Track::At(double time, float start) const {
    const auto next = std::ranges::upper_bound(keys, static_cast<float>(time), {}, &Curve::Key::time);
    if (next == keys.end()) return keys.back().value;
    // Of two keys at the same time the later one counts, which makes a jump. The next key is later
    // than `time`, so the division below is never by zero.
    const Curve::Key from = next == keys.begin() ? Curve::Key{0, start} : next[-1];
    return Lerp(from.value, next->value,
                ease.At((static_cast<float>(time) - from.time) / (next->time - from.time)));
}

// The first of that name, or null. The pointer leads into `states` and is good only as long as
// they are.
const AnimatorStates::State* AnimatorStates::Find(std::string_view name) const {
    const auto found = std::ranges::find(states, name, &State::name);
    return found == states.end() ? nullptr : &*found;
}

// --- From the template

namespace {

using Node = const TemplateNode&;

double Number(Node node, const std::string& text) {
    std::istringstream stream(text);
    double number = 0;
    // Space may follow the number but nothing else, so "1.5s" is refused rather than read as 1.5.
    if (!(stream >> number) || !(stream >> std::ws).eof())
        throw TemplateError(node, fmt::format("\"{}\" is no number", text));
    return number;
}

std::vector<Curve::Key> Keys(Node node, const std::string& text) {
    std::vector<Curve::Key> keys;
    std::istringstream stream(text);
    for (std::string word; stream >> word;) {
        const std::size_t colon = word.find(':');
        if (colon == word.npos)
            throw TemplateError(node, fmt::format("\"{}\" is not \"seconds:value\"", word));
        keys.push_back({static_cast<float>(Number(node, word.substr(0, colon))),
                        static_cast<float>(Number(node, word.substr(colon + 1)))});
        // At searches the keys by halves and needs them in order. Equal times are allowed.
        if (keys.back().time < 0 || (keys.size() > 1 && keys.back().time < keys[keys.size() - 2].time))
            throw TemplateError(node, fmt::format("the times of \"{}\" are not in order", text));
    }
    // At takes the last key without asking whether there is one.
    if (keys.empty()) throw TemplateError(node, "no values");
    return keys;
}

Curve ReadEase(Node node) {
    const std::string* text = node.Find("ease");
    if (!text) return {};
    const auto found = std::ranges::find(enumNames<Ease>, *text, &EnumName<Ease>::name);
    if (found == std::end(enumNames<Ease>))
        throw TemplateError(node, fmt::format("unknown ease \"{}\"", *text));
    return found->value;
}

// Words that must all hold: "mode=2" asks for equal, "!mode=2" for unequal. A word without "=" is
// compared with the default value of a condition, and there the sense is reversed: "!visible" asks
// for equal, "visible" for unequal.
std::vector<AnimatorStates::Condition> Conditions(Node node) {
    std::vector<AnimatorStates::Condition> conditions;
    std::istringstream stream(node.Get("when"));
    for (std::string word; stream >> word;) {
        AnimatorStates::Condition condition;
        const bool isNegated = word[0] == '!';
        const std::size_t equals = word.find('=');
        // Without "=", `equals` is npos and the count far too large, which substr cuts at the end
        // of the word.
        condition.parameter = word.substr(isNegated, equals - isNegated);
        condition.isEqual = isNegated;
        if (equals != word.npos) {
            condition.value = static_cast<int>(Number(node, word.substr(equals + 1)));
            condition.isEqual = !isNegated;
        }
        conditions.push_back(std::move(condition));
    }
    return conditions;
}

// A misspelt attribute stops the reading here instead of being ignored. <animate> does without
// this, as its attributes are looked up as properties.
void CheckAttributes(Node node, std::initializer_list<std::string_view> known) {
    for (const auto& [name, value] : node.attributes)
        if (std::ranges::find(known, name) == known.end())
            throw TemplateError(node, fmt::format("<{}> has no attribute \"{}\"", node.tag, name));
}

void ReadPart(AnimatorStates::State& state, Node node) {
    if (node.tag == "animate") {
        // Each property becomes a track of its own: x="0:0 1:100" alpha="0:0 0.5:1" gives two,
        // with the same object and ease.
        for (const auto& [name, value] : node.attributes) {
            if (name == "object" || name == "ease") continue;
            const AnimatedProperty* property = AnimatedProperty::Find(name);
            if (!property) throw TemplateError(node, fmt::format("\"{}\" can't be animated", name));
            state.tracks.push_back({node.Get("object"), property, {}, Keys(node, value), ReadEase(node)});
        }
    } else if (node.tag == "value") {
        CheckAttributes(node, {"name", "keys", "ease"});
        state.tracks.push_back({{}, nullptr, node.Get("name"), Keys(node, node.Get("keys")), ReadEase(node)});
    } else if (node.tag == "call") {
        CheckAttributes(node, {"name", "at"});
        const std::string* at = node.Find("at");
        // A negative time stands for the end of the state, which is known only when all its parts
        // are read; ReadState puts it in.
        state.calls.push_back({node.Get("name"), at ? Number(node, *at) : -1});
    } else {
        throw TemplateError(node, fmt::format("unknown element <{}> in a state", node.tag));
    }
}

AnimatorStates::State ReadState(Node node) {
    if (node.tag != "state")
        throw TemplateError(node, fmt::format("unknown element <{}> in an animator", node.tag));
    CheckAttributes(node, {"name", "when", "next", "length", "loops"});
    AnimatorStates::State state;
    state.name = node.Get("name");
    state.next = node.Get("next");
    state.when = Conditions(node);
    state.length = Number(node, node.Get("length", "0"));
    state.loops = node.Get("loops") == "true";
    for (const TemplateNode& part : node.children) ReadPart(state, part);
    // The given length is only a minimum: with length="1", a last key at 1.5 and a call at 2, the
    // state lasts 2 seconds, and a call without "at" comes at 2.
    for (const auto& track : state.tracks)
        state.length = std::max<double>(state.length, track.keys.back().time);
    for (const auto& call : state.calls) state.length = std::max(state.length, call.time);
    for (auto& call : state.calls)
        if (call.time < 0) call.time = state.length;
    // After the ends are filled in, as they count for the order too. Calls at the same time keep
    // the order of the template.
    std::ranges::stable_sort(state.calls, {}, &AnimatorStates::Call::time);
    return state;
}

} // namespace

std::shared_ptr<const AnimatorStates> ReadAnimatorStates(const TemplateNode& animator) {
    AnimatorStates result;
    for (const TemplateNode& child : animator.children) result.states.push_back(ReadState(child));
    // Only now, because a state may name one that comes after it. States and children share their
    // index, so the error points to the right element.
    for (std::size_t i = 0; i < result.states.size(); ++i)
        if (const std::string& next = result.states[i].next; !next.empty() && !result.Find(next))
            throw TemplateError(animator.children[i], fmt::format("there is no state \"{}\"", next));
    return std::make_shared<const AnimatorStates>(std::move(result));
}

} // namespace pino
