#pragma once
#include <vector>

#include "runtime/Component.h"
#include "runtime/draw/Canvas.h"
#include "runtime/layout/Groups.h"
#include "runtime/motion/Tweens.h"
#include "runtime/templates/ComponentTypes.h"

namespace pino {

// A player's picture, the name below it, or what he says. Out of sight while a dialog lies over a part of it.
class NamePlate : public Group {
public:
    float rim = 3; // at its edges: may lie beneath something else
    Ref<SceneObject> bubble; // in it: as wide as its words
    void Cover(bool isCovered);
    bool IsCovered() const { return dialogs > 0; }

private:
    int dialogs = 0;
    Tween comingBack;
};

// On what may grow over the own name, as the chat's line does on an upright phone while somebody writes.
class OwnNameCover : public Component {
public:
    void OnFrame() override;
    void OnHidden() override { Cover(nullptr); }

private:
    void Cover(NamePlate* plate);
    Ref<NamePlate> own; // looked for once: this runs in each frame
    Ref<NamePlate> covered;
};

// The place of a dialog at the table: right above the own cards, which the player looks at while he decides. As high as
// its content, and at most as wide as it likes. The own seat stays in sight, beside or below it.
// Without a hand it lies in the middle, after a round in the place of the hand.
class TableDialogFitter : public Component, public ILayoutController {
public:
    float width = 420;          // in layout units, where the screen is higher than wide: all of a phone's
    float landscapeWidth = 364; // on all others, where the own name stands left of it
    float leastWidth = 264;     // where there is less room beside that name, it lies above it
    bool isTight = false;       // no wider than its content
    bool isAboveRaised = false; // also above cards that the mouse raises
    bool isAfterRound = false;  // lies in the hand's place: nobody needs it any more, but all look at the cards laid away
    Ref<SceneObject> title;     // of a page that lies over the table: there it hides nothing else
    Ref<SceneObject> dialog;    // that lies over the table: it sits on top, or hangs below, or stands where the headline is or left of it

    bool IsElsewhere() const { return title || dialog; }

    void OnInstantiate() override;
    void OnShown() override { Object().MarkLayout(); }
    void OnFrame() override;
    void OnHidden() override { Uncover(); }
    void FitSelf() override;

private:
    Rect PlaceOf(const SceneObject& part) const;
    Vec2 Elsewhere(Vec2 size) const; // its middle
    Vec2 OverTitle(Vec2 size, float leftmost) const;
    Vec2 BesideDialog(Vec2 size, float leftmost) const;
    bool IsOver(Rect place, const NamePlate& plate) const;
    bool HidesName(Rect place) const; // one that was in sight
    // The upper right corner of the own name and the won cards beside it.
    std::optional<Vec2> SeatCorner() const;
    float ChatStart() const; // its line grows while he writes
    float RoomBelowOthers(float lowest, float highest, float least, bool isUpright) const;
    void FitBelowTable(Border safe, float wanted, float highest);
    void CoverPlates(Rect place);
    void Put(Rect place);
    void SetPlace(Rect place);
    void Uncover();
    float placedAbove = 0;
    std::optional<Vec2> placedBeside; // that corner
    float placedBeforeChat = 0;
    std::vector<Ref<NamePlate>> covered;
};

// Around a scroll area: asks for as much height as its content needs. The bar lies in the margin of the dialog.
class ContentWish : public Component, public ILayoutElement {
public:
    float least = 30; // in sight, or all that there is

    LayoutWish WidthWish() override { return {}; }
    LayoutWish HeightWish(float width) override;
};

void RegisterDialogTypes(ComponentTypes& types);

} // namespace pino
