#include "devtools/Flaws.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <set>

#include "runtime/World.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/Drawing.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Text.h"

namespace pino {

namespace {

constexpr float smallest = 8; // points

float AlphaOf(const SceneObject& object) {
    float alpha = 1;
    for (const SceneObject* each = &object; each; each = each->Parent())
        if (const auto* group = each->Get<Group>()) alpha *= group->Alpha();
    return alpha;
}

bool IsSeen(Graphic& graphic, float least) {
    float alpha = 0;
    for (const Vertex& corner : graphic.GetMesh().Vertices()) alpha = std::max(alpha, corner.color.a);
    return alpha * graphic.ShownTint().a * AlphaOf(graphic.Object()) >= least;
}

std::string PathOf(const SceneObject& object) {
    std::string path = object.Name();
    int names = 1;
    for (const SceneObject* each = object.Parent(); each && names < 5; each = each->Parent())
        if (!each->Name().empty()) path = each->Name() + '/' + path, ++names;
    return path;
}

// A popup may cover what it likes of the rest.
const SceneObject* PopupOf(const SceneObject& object) {
    const SceneObject* each = &object;
    while (each && each->Name().find("POPUP_") == std::string::npos) each = each->Parent();
    return each;
}

class Inspection {
public:
    explicit Inspection(World& aWorld) : drawing(aWorld.System<Drawing>()), screen(aWorld.System<Screen>().Size()) {
        for (const auto& root : aWorld.Roots())
            for (Text* text : root->GetAllInChildren<Text>(false))
                if (text->IsRunning() && text->Object().GetInParents<Canvas>() && IsSeen(*text, 0.3f)) texts.push_back(text);
        for (Text* text : texts)
            if (!text->TakesPointer()) untouchable.push_back(text);
        for (Text* text : untouchable) text->SetTakesPointer(true); // so that Hit names it
        for (Text* text : texts) Look(*text);
        for (Text* text : untouchable) text->SetTakesPointer(false);
        for (const auto& [place, bySize] : sizes)
            if (bySize.size() > 1) Tell("different sizes", fmt::format("\"{}\" and \"{}\"", bySize.begin()->second, bySize.rbegin()->second), place.first);
    }
    std::vector<std::string> Result() const { return {flaws.begin(), flaws.end()}; }

private:
    void Tell(const char* what, const std::string& words, const std::string& path) { flaws.insert(fmt::format("{}: {} in {}", what, words, path)); }
    void Tell(const char* what, Text& text) { Tell(what, '"' + text.GetText() + '"', PathOf(text.Object())); }

    void Look(Text& text) {
        const Matrix& toScreen = text.Object().ToWorld();
        const bool isInList = text.Object().GetInParents<Clip>();
        int inSight = 0, covered = 0;
        for (const Rect& letter : text.AreasOf(0, text.GetText().size())) {
            const Vec2 place = toScreen.Point(letter.Center()).XY();
            if (!Rect{0, 0, screen.x, screen.y}.Contains(place)) {
                if (!isInList) Tell("leaves the screen", text);
                continue;
            }
            const auto hits = drawing.Hit(place);
            const auto own = std::ranges::find(hits, &text);
            if (own == hits.end()) continue; // cut off by its list
            ++inSight;
            const auto cover = std::find_if(hits.begin(), own, [&](Graphic* each) { return !dynamic_cast<Text*>(each) && IsSeen(*each, 0.7f); });
            if (cover != own) {
                if (PopupOf((*cover)->Object()) == PopupOf(text.Object())) ++covered;
                else --inSight;
                continue;
            }
            for (auto each = hits.begin(); each != own; ++each)
                if (auto* other = dynamic_cast<Text*>(*each); other && PopupOf(other->Object()) == PopupOf(text.Object()) && HasLetterAt(*other, place))
                    Tell("over one another", text), Tell("over one another", *other);
        }
        if (covered == inSight) return;
        if (covered > 0) Tell("half covered", text);
        if (text.IsCut()) Tell("cut off", text);
        const float size = text.ShownSize() * toScreen.axisX.XY().Length();
        if (size < smallest) Tell("too small", text);
        if (isInList) sizes[{PathOf(text.Object()), text.FontSize()}].emplace(int(size + 0.5f), text.GetText());
    }
    bool HasLetterAt(Text& text, Vec2 place) const {
        const Vec2 point = text.Object().ToWorld().Inverse().Point(place).XY();
        return std::ranges::any_of(text.AreasOf(0, text.GetText().size()), [&](const Rect& letter) { return letter.Contains(point); });
    }

    Drawing& drawing;
    const Vec2 screen;
    std::vector<Text*> texts, untouchable;
    std::map<std::pair<std::string, float>, std::map<int, std::string>> sizes; // of texts that stand below one another in a list
    std::set<std::string> flaws;
};

} // namespace

std::vector<std::string> FindFlaws(World& world) {
    return Inspection(world).Result();
}

} // namespace pino
