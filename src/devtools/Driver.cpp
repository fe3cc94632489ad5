/*
 * Moves time forward in small steps and feeds pointer and key events into Input. Nothing advances
 * except through step, so each action is followed by a short Run that lets the world react before
 * the next one. Searches go through the running objects from the roots down, in the order of the
 * children. The waiting methods alternate between such a search and a step until it succeeds or
 * the time is over.
 */
#include "devtools/Driver.h"

#include <cmath>
#include <fmt/format.h>

#include "runtime/draw/Drawing.h"
#include "runtime/draw/SpriteRenderer.h"

namespace pino {

void Driver::Run(double seconds) {
    constexpr double longest = 0.05, shortest = 0.001;
    // The tiny subtraction keeps a rounding error from adding a step when the quotient lies a hair
    // above a whole number. 0.12 seconds become three steps of 0.04; 0 seconds become one step of
    // 0.001.
    const int steps = std::max(1, static_cast<int>(std::ceil(seconds / longest - 1e-9)));
    for (int i = 0; i < steps; ++i) step(std::max(shortest, seconds / steps));
}

bool Driver::RunUntil(const std::function<bool()>& isDone, double seconds) {
    // Asks before the first step and once more after the last, so something already done costs no
    // time, and a limit of 0 only asks once.
    for (double passed = 0; !isDone(); passed += 0.05) {
        if (passed >= seconds) return false;
        Run(0.05);
    }
    return true;
}

// --- Finding

namespace {

template <class F>
SceneObject* FirstShown(SceneObject& object, std::string_view path, const F& accepts) {
    if (!object.IsRunning()) return nullptr;
    const std::size_t slash = path.find('/');
    // A matched part is taken off for everything below, at any depth: under POPUP_MESSAGE only
    // "Button_OK" is still looked for, and other objects may lie between. The path is a copy, so
    // the siblings still look for all of it.
    if (object.Name() == path.substr(0, slash)) {
        if (slash == path.npos && accepts(object)) return &object;
        if (slash != path.npos) path.remove_prefix(slash + 1);
    }
    for (SceneObject* child : object.Children())
        if (SceneObject* found = FirstShown(*child, path, accepts)) return found;
    return nullptr;
}

template <class F>
SceneObject* FirstShown(const World& world, std::string_view name, const F& accepts) {
    const std::size_t end = std::min(name.find('#'), name.size());
    // "Button_Add#3" gives 2: two accepted matches are passed over and the third is taken. Without
    // a number it is 0, the first match.
    int others = end < name.size() ? std::stoi(std::string(name.substr(end + 1))) - 1 : 0;
    // Counts only what is accepted, hence the order of the two conditions. The counter runs on
    // from one root to the next.
    const auto isWanted = [&](const SceneObject& object) { return accepts(object) && others-- == 0; };
    for (const auto& root : world.Roots())
        if (SceneObject* found = FirstShown(*root, name.substr(0, end), isWanted)) return found;
    return nullptr;
}

bool AcceptsAll(const SceneObject&) {
    return true;
}

} // namespace

SceneObject* Driver::FindShown(const std::string& name) const {
    return FirstShown(world, name, AcceptsAll);
}

SceneObject& Driver::WaitFor(const std::string& name, double seconds) {
    if (!RunUntil([&] { return FindShown(name) != nullptr; }, seconds))
        throw std::runtime_error(fmt::format("\"{}\" {} after {} seconds", name,
                                             world.Find(name) ? "is still hidden" : "does not exist",
                                             seconds));
    // Nothing has moved since the last check, so it is still found.
    return *FindShown(name);
}

void Driver::WaitUntilGone(const std::string& name, double seconds) {
    if (!RunUntil([&] { return !FindShown(name); }, seconds))
        throw std::runtime_error(fmt::format("\"{}\" is still there after {} seconds", name, seconds));
}

std::optional<Vec2> Driver::FindPlace(const SceneObject& object) const {
    // The middle is tried first, then points nearer to the edges, 25 for each graphic. A partly
    // covered object is thus pressed where it is free.
    constexpr float shares[] = {0.5f, 0.1f, 0.9f, 0.3f, 0.7f};
    for (const Graphic* graphic : object.GetAllInChildren<Graphic>(false)) {
        if (!graphic->TakesPointer()) continue;
        const auto* sprite = dynamic_cast<const SpriteRenderer*>(graphic);
        const Rect area = sprite ? sprite->Area() : graphic->Object().LocalRect();
        for (const float x : shares) {
            for (const float y : shares) {
                const Vec2 place = GetInput().PlaceOnScreen(
                    graphic->Object(), {area.x + x * area.width, area.y + y * area.height});
                if (GetInput().IsReachable(object, place)) return place;
            }
        }
    }
    return {};
}

// --- Doing

void Driver::Click(const std::string& name, double seconds) {
    Run(0); // what was just made has no place on the screen yet
    SceneObject* target = nullptr;
    const auto isReachable = [&](const SceneObject& object) { return GetInput().IsReachable(object); };
    WaitFor(name, seconds);
    // The number in a name counts reachable objects here, while WaitFor counted shown ones. The
    // separate wait before lets the error tell a missing or hidden object from a covered one.
    if (!RunUntil([&] { return (target = FirstShown(world, name, isReachable)) != nullptr; }, seconds)) {
        // It may have vanished in the meantime, hence the check.
        const SceneObject* covered = FindShown(name);
        const Vec2 place = covered ? GetInput().PlaceOnScreen(*covered) : Vec2();
        const auto hits = world.System<Drawing>().Hit(place);
        throw std::runtime_error(fmt::format("\"{}\" at {}, {} cannot be clicked: there is {}", name, place.x,
                                             place.y,
                                             hits.empty() ? "nothing" : hits.front()->Object().Name()));
    }
    ClickAt(GetInput().PlaceOnScreen(*target));
}

void Driver::MoveTo(Vec2 point) {
    GetInput().MovePointer(point);
    Run(0);
}

void Driver::ClickAt(Vec2 point, PointerButton button) {
    if (!isFinger) MoveTo(point);
    GetInput().PressPointer(point, button, isFinger);
    // A frame between press and release, so that the world sees the pointer held down before it is
    // let go.
    Run(0);
    GetInput().ReleasePointer(point, button, isFinger);
    Run(0);
}

void Driver::Drag(Vec2 from, Vec2 to, double seconds) {
    if (!isFinger) MoveTo(from);
    GetInput().PressPointer(from, PointerButton::LEFT, isFinger);
    Run(0);
    constexpr int steps = 10;
    // Ten equal moves: a drag of 0.2 seconds takes 0.02 for each. The last one lands on the target
    // itself, so the release happens where the pointer already is.
    for (int i = 1; i <= steps; ++i) {
        GetInput().MovePointer(Lerp(from, to, float(i) / steps), isFinger);
        Run(seconds / steps);
    }
    GetInput().ReleasePointer(to, PointerButton::LEFT, isFinger);
    Run(0);
}

void Driver::Type(const std::string& text) {
    GetInput().TypeText(text);
    Run(0);
}

void Driver::Press(Key key, KeyModifiers modifiers) {
    GetInput().PressKey(key, modifiers);
    // The key is held for one frame, so that going down and going up fall into different frames.
    Run(0);
    GetInput().ReleaseKey(key, modifiers);
    Run(0);
}

} // namespace pino
