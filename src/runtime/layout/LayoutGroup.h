#pragma once
#include <vector>

#include "runtime/layout/LayoutAxis.h"
#include "runtime/layout/LayoutSystem.h"

namespace pino {

enum class ChildAlignment {
    TOP_LEFT,
    TOP,
    TOP_RIGHT,
    LEFT,
    CENTER,
    RIGHT,
    BOTTOM_LEFT,
    BOTTOM,
    BOTTOM_RIGHT,
};

// Arranges the visible children of its object. They need only say how much room they want (ILayoutElement);
// in a group that does not control their size, they keep the one they have.
class LayoutGroup : public Component, public ILayoutElement, public ILayoutController {
public:
    const Border& Padding() const { return padding; }
    void SetPadding(const Border& value) { Set(padding, value); }
    Vec2 Spacing() const { return spacing; }
    void SetSpacing(Vec2 value) { Set(spacing, value); } // between neighbours, and between rows
    ChildAlignment Alignment() const { return alignment; }
    void SetAlignment(ChildAlignment value) { Set(alignment, value); }
    void SetReverse(bool reverse) { Set(isReverse, reverse); } // the last child comes first

    // Whether the group sets the size of its children. It does unless told otherwise.
    bool ControlsWidth() const { return controlsWidth; }
    bool ControlsHeight() const { return controlsHeight; }
    void SetControlsWidth(bool controls) { Set(controlsWidth, controls); }
    void SetControlsHeight(bool controls) { Set(controlsHeight, controls); }
    // Whether children share the room that nobody asked for.
    void SetExpandsWidth(bool expands) { Set(expandsWidth, expands); }
    void SetExpandsHeight(bool expands) { Set(expandsHeight, expands); }

    LayoutWish WidthWish() final;
    LayoutWish HeightWish(float width) final;
    void ArrangeChildren() final;

    // The group that decides about the object's size, or none.
    static const LayoutGroup* Around(const SceneObject& object);

protected:
    using Items = std::vector<LayoutItem>;

    // Without the padding. Heights are asked for after ArrangeWidths.
    virtual LayoutWish MeasureWidth(const Items& items) const = 0;
    virtual LayoutWish MeasureHeight(const Items& items, float width) const = 0;
    // Sets x and width, then y and height of the items.
    virtual void ArrangeWidths(Items& items, float width) const = 0;
    virtual void ArrangeHeights(Items& items, Vec2 room) const = 0;

    template <class T>
    void Set(T& field, const T& value) {
        if (field == value) return;
        field = value;
        Object().MarkLayout();
    }
    LayoutAxis AxisX() const {
        return {&LayoutItem::wishX, &LayoutItem::x, &LayoutItem::width, AlignX(), controlsWidth};
    }
    LayoutAxis AxisY() const {
        return {&LayoutItem::wishY, &LayoutItem::y, &LayoutItem::height, AlignY(), controlsHeight};
    }
    // What part of spare room lies before the children: from the left, from the top.
    float AlignX() const { return static_cast<int>(alignment) % 3 / 2.0f; }
    float AlignY() const { return static_cast<int>(alignment) / 3 / 2.0f; }

private:
    struct Measured {
        LayoutWish wish;
        float width = 0;        // that it was asked for
        std::uint32_t pass = 0; // in which it was measured
        bool isKnown = false;
    };
    template <class F>
    LayoutWish Measure(Measured& measured, float width, F measure);
    Items MakeItems() const;
    void AskHeights(Items& items) const;

    Border padding;
    Vec2 spacing;
    ChildAlignment alignment = ChildAlignment::TOP_LEFT;
    bool isReverse = false, controlsWidth = true, controlsHeight = true, expandsWidth = false,
         expandsHeight = false;
    Measured measuredWidth, measuredHeight;
};

} // namespace pino
