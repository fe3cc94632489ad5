/*
 * Looks over the world as it is shown now and lists what is wrong with its layout as lines of
 * text. The constructor of Inspection does the whole work: it collects texts and surfaces, finds
 * the letters in sight, and then compares texts, sizes, buttons and table dialogs with what
 * surrounds them. What covers what is learned from Drawing::Hit, whose first entry is taken as the
 * frontmost. The findings are kept in a set, so a flaw met at several letters is told once, and
 * the result is sorted.
 */
#include "devtools/Flaws.h"

#include <algorithm>
#include <fmt/format.h>
#include <map>
#include <set>

#include "runtime/World.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/Drawing.h"
#include "runtime/draw/Shape.h"
#include "runtime/input/Selectable.h"
#include "runtime/layout/CanvasScaler.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Text.h"
#include "table/Placement.h"
#include "table/phases/TableDialog.h"
#include "ui/DialogFitter.h"
#include "ui/SlidingPanel.h"
#include "ui/inputs/KavrinDropDown.h"

namespace pino {

namespace {

constexpr float smallest = 8;    // points
constexpr float tolerance = 2;   // pixels
constexpr float leastMargin = 2; // units

float AlphaOf(const SceneObject& object) {
    float alpha = 1;
    // Groups multiply: one of 0.5 inside another of 0.5 leaves 0.25.
    for (const SceneObject* each = &object; each; each = each->Parent())
        if (const auto* group = each->Get<Group>()) alpha *= group->Alpha();
    return alpha;
}

bool IsSeen(Graphic& graphic, float least) {
    float alpha = 0;
    // The strongest corner counts, so a gradient that fades from opaque to nothing is as visible
    // as its opaque end.
    for (const Vertex& corner : graphic.GetMesh().Vertices()) alpha = std::max(alpha, corner.color.a);
    return alpha * graphic.ShownTint().a * AlphaOf(graphic.Object()) >= least;
}

std::string PathOf(const SceneObject& object) {
    std::string path = object.Name();
    // Stops at five names. Objects without a name are passed over and do not count.
    int names = 1;
    for (const SceneObject* each = object.Parent(); each && names < 5; each = each->Parent())
        if (!each->Name().empty()) path = each->Name() + '/' + path, ++names;
    return path;
}

// What comes over all else may cover what it likes of it: popups, tooltips, open lists, and what slides in.
const SceneObject* PopupOf(const SceneObject& object) {
    const auto isOne = [](const SceneObject& each) {
        return each.Name().find("POPUP_") != std::string::npos || each.Name().find("TOOLTIP") != std::string::npos ||
               each.Get<DropDownList>() || each.Get<DialogFitter>() || each.Get<SlidingPanel>();
    };
    // Begins with the object itself and takes the nearest one. Null means that it lies in no
    // popup, so two objects of the plain screen compare as equal.
    const SceneObject* each = &object;
    while (each && !isOne(*each)) each = each->Parent();
    return each;
}

Rect PlaceOf(const SceneObject& object, const Rect& area) { // on the screen
    const Vec2 one = object.ToWorld().Point(area.Min()).XY(), other = object.ToWorld().Point({area.Right(), area.Top()}).XY();
    // Made from two opposite corners in either order, so an object that is mirrored or turned by a
    // quarter still gets a positive size.
    return {std::min(one.x, other.x), std::min(one.y, other.y), std::abs(one.x - other.x), std::abs(one.y - other.y)};
}
Rect PlaceOf(const SceneObject& object) { return PlaceOf(object, object.LocalRect()); }

// Each side may stick out by just under the tolerance of two pixels.
bool IsWithin(const Rect& part, const Rect& whole) {
    return part.x > whole.x - tolerance && part.y > whole.y - tolerance && part.Right() < whole.Right() + tolerance &&
           part.Top() < whole.Top() + tolerance;
}

bool IsCutAway(const SceneObject& object, Vec2 place) {
    for (const SceneObject* each = &object; each; each = each->Parent())
        if (each->Get<Clip>() && !PlaceOf(*each).Contains(place)) return true;
    return false;
}

// Without what a notch or a system bar covers.
Rect FreeScreen(const Screen& screen) {
    const Border covered = screen.SafeInsets();
    return {covered.left, covered.bottom, screen.Size().x - covered.left - covered.right, screen.Size().y - covered.bottom - covered.top};
}

class Inspection {
public:
    explicit Inspection(World& aWorld)
        : drawing(aWorld.System<Drawing>()), screen(FreeScreen(aWorld.System<Screen>())) {
        for (const auto& root : aWorld.Roots())
            for (Text* text : root->GetAllInChildren<Text>(false))
                if (IsShown(*text) && IsSeen(*text, 0.3f)) texts.push_back({text, {}});
        for (const auto& root : aWorld.Roots())
            for (Shape* each : root->GetAllInChildren<Shape>(false))
                if (IsShown(*each) && IsSeen(*each, 0.3f)) surfaces.emplace_back(&each->Object(), PlaceOf(each->Object()));
        std::vector<Graphic*> untouchable; // until Hit has named them, too
        for (const auto& root : aWorld.Roots())
            for (Graphic* each : root->GetAllInChildren<Graphic>(false))
                if (!each->TakesPointer() && IsShown(*each) && (dynamic_cast<Text*>(each) || (dynamic_cast<Shape*>(each) && IsSeen(*each, 0.7f))))
                    untouchable.push_back(each);
        // The list holds only graphics that did not take the pointer, so setting them to false
        // below restores each of them. That has to happen before the buttons are looked at, or
        // mere decoration would count as lying over them.
        for (Graphic* each : untouchable) each->SetTakesPointer(true);
        for (Written& each : texts) Look(each);
        for (Graphic* each : untouchable) each->SetTakesPointer(false);
        // Each pair once. It needs the letters of both texts, so Look must have gone through the
        // whole list before.
        for (auto one = texts.begin(); one != texts.end(); ++one)
            for (auto other = one + 1; other != texts.end(); ++other) Compare(*one, *other);
        // Texts with the same path and font size should come out equally large. The message names
        // one of the smallest and one of the largest.
        for (const auto& [place, bySize] : sizes)
            if (bySize.size() > 1) Tell("different sizes", fmt::format("\"{}\" and \"{}\"", bySize.begin()->second, bySize.rbegin()->second), place.first);
        for (const auto& root : aWorld.Roots()) {
            for (const Selectable* each : root->GetAllInChildren<Selectable>(false))
                if (IsShown(*each) && each->IsInteractable()) LookAtButton(each->Object());
            for (const TableDialogFitter* each : root->GetAllInChildren<TableDialogFitter>(false))
                if (IsShown(*each) && !each->isAfterRound) LookAtDialog(each->Object());
        }
    }
    std::vector<std::string> Result() const { return {flaws.begin(), flaws.end()}; }

private:
    struct Written {
        Text* text;
        std::vector<Rect> letters; // in sight, on the screen
    };

    void Tell(const char* what, const std::string& words, const std::string& path) { flaws.insert(fmt::format("{}: {} in {}", what, words, path)); }
    void Tell(const char* what, const Text& text) { Tell(what, '"' + text.GetText() + '"', PathOf(text.Object())); }

    static bool IsShown(const Component& component) {
        const auto* canvas = component.Object().GetInParents<Canvas>();
        // Being switched on is not enough: it also needs a canvas on the screen, and groups that
        // leave at least 0.3 of it.
        return component.IsRunning() && canvas && !canvas->IsOffScreen() && AlphaOf(component.Object()) >= 0.3f;
    }

    // The surface that the object lies on. None in lists, which cut off what is too much.
    static const SceneObject* PanelOf(const SceneObject& object) {
        for (const SceneObject* each = object.Parent(); each && !each->Get<Clip>(); each = each->Parent())
            if (auto* shape = each->Get<Shape>(); shape && IsSeen(*shape, 0.7f)) return each;
        return nullptr;
    }

    void Look(Written& written) {
        Text& text = *written.text;
        const SceneObject& object = text.Object();
        const bool isInList = object.GetInParents<Clip>();
        const SceneObject* panel = PanelOf(object);
        int covered = 0;
        // Letters are judged one by one by their centres, so one that sticks out by less than half
        // is still accepted.
        for (const Rect& letter : text.AreasOf(0, text.GetText().size())) {
            const Rect area = PlaceOf(object, letter);
            const Vec2 place = area.Center();
            if (!screen.Contains(place)) {
                // In a list, what has been scrolled away may lie beyond the screen.
                if (!isInList) Tell("leaves the screen", text);
                continue;
            }
            if (IsCutAway(object, place)) continue;
            const auto hits = drawing.Hit(place);
            const auto own = std::ranges::find(hits, &text); // not there beside its own box
            // Searches only what lies in front of the text, or all hits when the text itself is
            // not among them. Other texts are left to Compare, and surfaces that contain the text
            // are its own background.
            const auto cover = std::find_if(hits.begin(), own, [&](Graphic* each) {
                return !dynamic_cast<Text*>(each) && !object.IsInside(each->Object()) && IsSeen(*each, 0.7f);
            });
            if (cover != own) {
                // Hidden by another popup: the letter is neither a flaw nor in sight. Within the
                // same popup it counts as covered only if the text was hit here too; otherwise it
                // is not known which one is in front, and the letter is kept.
                if (PopupOf((*cover)->Object()) != PopupOf(object)) continue;
                if (own != hits.end()) {
                    ++covered;
                    continue;
                }
            }
            written.letters.push_back(area);
            if (panel && !PlaceOf(*panel).Contains(place)) Tell("leaves its panel", text);
        }
        // With nothing in sight there is no more to check, so a text that is covered completely is
        // not reported either.
        if (written.letters.empty()) return;
        if (covered > 0) Tell("half covered", text);
        if (IsAtSide(text)) Tell("touches the side", text);
        if (text.IsCut()) Tell("cut off", text);
        // Brings the size from the object's own units to the screen, with the scale of its
        // parents.
        const float size = text.ShownSize() * object.ToWorld().axisX.XY().Length();
        if (size < smallest) Tell("too small", text);
        // Rounded to whole numbers, so 13.6 and 14.2 are the same size. For each size the first
        // text is kept as the example.
        if (isInList) sizes[{PathOf(object), text.FontSize()}].emplace(int(size + 0.5f), text.GetText());
    }

    // Of the narrowest surface around it, which need not be its parent: such as the golden border of what is chosen.
    bool IsAtSide(Text& text) const {
        const SceneObject& object = text.Object();
        // The width comes from the drawn letters, as the box may be much wider; the height is that
        // of the box. Look calls this only when a letter is in sight, since minmax needs at least
        // one vertex.
        const auto [left, right] = std::ranges::minmax(text.GetMesh().Vertices(), {}, [](const Vertex& corner) { return corner.position.x; });
        const Rect box = object.LocalRect(), ink = PlaceOf(object, {left.position.x, box.y, right.position.x - left.position.x, box.height});
        const Rect* narrowest = nullptr;
        // Only surfaces of the same popup and the same list count, and they must contain the
        // centre of the text.
        for (const auto& [surface, place] : surfaces)
            if (place.Contains(ink.Center()) && (!narrowest || place.width < narrowest->width) && PopupOf(*surface) == PopupOf(object) &&
                surface->GetInParents<Clip>() == object.GetInParents<Clip>())
                narrowest = &place;
        // The smaller of the two gaps decides. Because of abs, a slight overhang counts like a
        // narrow gap, while a text far over the edge is not a matter of this check. At a scale of
        // 1.5 the limit is 3 pixels.
        return narrowest && std::abs(std::min(ink.x - narrowest->x, narrowest->Right() - ink.Right())) <
                                leastMargin * object.ToWorld().axisX.XY().Length();
    }

    void Compare(const Written& one, const Written& other) {
        if (PopupOf(one.text->Object()) != PopupOf(other.text->Object())) return;
        const auto meets = [&](const Rect& letter) {
            // A letter has to have its centre inside a letter of the other text, so boxes that
            // merely overlap at their edges are fine.
            return std::ranges::any_of(other.letters, [&](const Rect& each) { return each.Contains(letter.Center()); });
        };
        if (std::ranges::any_of(one.letters, meets)) Tell("over one another", *one.text), Tell("over one another", *other.text);
    }

    void LookAtButton(const SceneObject& button) {
        auto* face = button.Get<Graphic>();
        if (!face || !IsSeen(*face, 0.3f)) return; // its area may be larger than what it shows
        const Rect place = PlaceOf(button);
        // The button reaches over the whole free screen.
        if (IsWithin(screen, place)) return; // around a popup: closes it
        int reached = 0;
        std::set<std::string> covers;
        for (const float x : {0.1f, 0.5f, 0.9f})
            for (const float y : {0.1f, 0.5f, 0.9f}) {
                const auto hits = drawing.Hit({place.x + x * place.width, place.y + y * place.height});
                // The first hit that belongs to the button, be it the button itself or something
                // inside it, such as its label.
                const auto own = std::ranges::find_if(hits, [&](const Graphic* each) { return each->Object().IsInside(button); });
                // Nothing of the button can be hit at this point, for instance because a list cuts
                // it off there.
                if (own == hits.end()) continue;
                const SceneObject& front = hits.front()->Object();
                // Covers of another popup are passed over without counting the point as reached.
                if (own == hits.begin()) ++reached;
                else if (PopupOf(front) == PopupOf(button)) covers.insert(PathOf(front));
            }
        // Completely behind something else or out of sight, which is taken as intended: only a
        // button that can partly be pressed is judged.
        if (reached == 0) return;
        const std::string path = PathOf(button);
        for (const std::string& cover : covers) Tell("half covered", "button", path + " by " + cover);
        if (!button.GetInParents<Clip>() && !IsWithin(place, screen)) Tell("leaves the screen", "button", path);
        if (const SceneObject* panel = PanelOf(button); panel && !IsWithin(place, PlaceOf(*panel))) Tell("leaves its panel", "button", path);
    }

    void LookAtDialog(const SceneObject& dialog) {
        const auto* canvas = dialog.GetInParents<CanvasScaler>();
        // HandTop is in layout units, and the factor of the canvas turns it into pixels. With 200
        // units and a factor of 1.5, a dialog whose lower edge is below 298 is reported.
        if (canvas && PlaceOf(dialog).y < HandTop(dialog) * canvas->Factor() - tolerance) Tell("over the own cards", "dialog", PathOf(dialog));
    }

    Drawing& drawing;
    const Rect screen;
    std::vector<Written> texts;
    std::vector<std::pair<const SceneObject*, Rect>> surfaces;
    std::map<std::pair<std::string, float>, std::map<int, std::string>> sizes; // of texts that stand below one another in a list
    std::set<std::string> flaws;
};

} // namespace

std::vector<std::string> FindFlaws(World& world) {
    // The inspection is complete once it is constructed, and it keeps pointers into the world, so
    // it does not outlive this line.
    return Inspection(world).Result();
}

} // namespace pino
