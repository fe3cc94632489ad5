#pragma once
#include <optional>

#include "runtime/SceneObject.h"
#include "runtime/templates/ComponentTypes.h"

namespace pino {

class Screen;

// The table is laid out in one way for phones held upright, and in another for all that is wide. Windows count as wide,
// whatever their shape: they get more room above and below.
bool IsUpright(const Screen& screen);

// The upper edge of the own cards above the lower one of the screen, in the layout units of an element's canvas. 0 while
// there are none. Whether one is lifted does not count.
float HandTop(const SceneObject& element);
// The same with one of them raised, where there is room for that: not on phones. While there are none, of those to come.
float RaisedHandTop(const SceneObject& element);

// Lifts an element that stands at the lower edge when the own cards get higher than its place.
class AboveHand : public Component {
public:
    bool isClearOfRaised = false; // also when one of the cards is raised

    void OnLateFrame() override; // the cards are in their places
    float WayToGo() const { return wayToGo; } // up, or down: it goes softly

private:
    float base = 0, shown = -1; // heights: as the template or the screen's shape wants it, and as it is
    float wayToGo = 0;
};

// Lifts a message from the middle of an upright phone so far that the own seat with its clock stays in sight, or as far as
// there is room.
class AboveOwnSeat : public Component {
public:
    void OnFirstShown() override; // it is seen nowhere else before
    void OnLateFrame() override;  // the seat is in its place

private:
    bool isLifted = false;
};

// Keeps a window that is hardly wider than high, or less, from cutting off the sides of the table: the Camera beside it
// sees more above and below instead.
class CameraFitter : public Component {
public:
    void OnInstantiate() override;

private:
    void Fit();
    float size = 0; // as the template has it
};

// Gives its object one rectangle on phones held upright, and another one on all other screens; desktops may have one of
// their own, and so may tablets that lie.
class RectByOrientation : public Component {
public:
    RectSettings portrait, landscape;
    std::optional<RectSettings> tablet, desktop;

    void OnShown() override;
    void OnHidden() override;

private:
    void Apply();
};

void RegisterPlacementTypes(ComponentTypes& types);

} // namespace pino
