/*
 * Turns the wishes of the children into the group's own wish, and later into their rectangles.
 * Both ways run through the same steps: MakeItems collects the children with their width wishes,
 * ArrangeWidths settles the widths, and only then does AskHeights ask for heights, since these
 * depend on them. Subclasses supply the measuring and arranging without padding. Answers are
 * remembered, because nested groups ask for them repeatedly.
 */
#include "runtime/layout/LayoutGroup.h"

namespace pino {

namespace {

// Makes a wish fit for arithmetic: nothing negative, and preferred no less than the minimum, which
// LayoutAxis relies on when it shrinks items.
LayoutWish Complete(LayoutWish wish, bool expands) {
    wish.min = std::max(wish.min, 0.0f);
    wish.preferred = std::max(wish.preferred, wish.min);
    wish.flexible = std::max(wish.flexible, expands ? 1.0f : 0.0f);
    return wish;
}

LayoutWish Padded(LayoutWish wish, float padding) {
    wish.min += padding;
    wish.preferred += padding;
    return wish;
}

} // namespace

const LayoutGroup* LayoutGroup::Around(const SceneObject& object) {
    const auto* group = object.Parent() ? object.Parent()->Get<LayoutGroup>() : nullptr;
    if (!group || !group->IsEnabled()) return nullptr;
    return IgnoresLayout(object) ? nullptr : group;
}

LayoutGroup::Items LayoutGroup::MakeItems() const {
    Items items;
    Object().VisitChildren([&](SceneObject& child) {
        if (!child.IsActive() || IgnoresLayout(child)) return;
        // A child that keeps its own size must fit itself before that size is read, or the group
        // would arrange it by an old one.
        if (!controlsWidth || !controlsHeight) LayoutSystem::FitSelf(child);
        LayoutItem item{&child, {}, {}};
        const float width = child.Size().x;
        item.wishX = Complete(controlsWidth ? WidthWishOf(child) : LayoutWish{width, width}, expandsWidth);
        items.push_back(item);
    });
    if (isReverse) std::reverse(items.begin(), items.end());
    return items;
}

void LayoutGroup::AskHeights(Items& items) const {
    for (LayoutItem& item : items) {
        const float height = item.object->Size().y;
        item.wishY =
            Complete(controlsHeight ? HeightWishOf(*item.object, item.width) : LayoutWish{height, height},
                     expandsHeight);
    }
}

// Reuses an answer only for the same width. One taken while dirty and outside a pass is returned
// but not kept, as more may change before the layout.
template <class F>
LayoutWish LayoutGroup::Measure(Measured& measured, float width, F measure) {
    const std::uint32_t pass = GetWorld().System<LayoutSystem>().Pass();
    const bool isDirty = LayoutSystem::IsDirty(Object());
    // While it's dirty, an answer is good for the rest of the pass.
    const bool isGood = measured.isKnown && (!isDirty || (pass && pass == measured.pass));
    if (!isGood || measured.width != width) measured = {measure(), width, pass, pass || !isDirty};
    return measured.wish;
}

LayoutWish LayoutGroup::WidthWish() {
    // The width wish depends on no given width, so a constant 0 serves as the key.
    return Measure(measuredWidth, 0,
                   [&] { return Padded(MeasureWidth(MakeItems()), padding.left + padding.right); });
}

LayoutWish LayoutGroup::HeightWish(float width) {
    return Measure(measuredHeight, width, [&] {
        const float room = width - padding.left - padding.right;
        Items items = MakeItems();
        ArrangeWidths(items, room);
        AskHeights(items);
        return Padded(MeasureHeight(items, room), padding.top + padding.bottom);
    });
}

void LayoutGroup::ArrangeChildren() {
    const std::uint32_t pass = GetWorld().System<LayoutSystem>().Pass();
    // The group stops being dirty after this, and an answer from an earlier pass would then look
    // good again, so it is dropped here.
    for (Measured* measured : {&measuredWidth, &measuredHeight}) measured->isKnown &= measured->pass == pass;

    const Vec2 room = Object().Size() - Vec2{padding.left + padding.right, padding.top + padding.bottom};
    Items items = MakeItems();
    ArrangeWidths(items, room.x);
    AskHeights(items);
    ArrangeHeights(items, room);
    for (const LayoutItem& item : items) {
        RectSettings settings = item.object->Rectangle();
        // Anchors the child to the upper left corner, where y grows upwards and places below are
        // negative. With padding 10, y 20, height 40 and a pivot in the middle, the position is
        // -10 - 20 - 20 = -50.
        settings.anchorMin = settings.anchorMax = {0, 1};
        settings.sizeDelta = {item.width, item.height};
        settings.anchoredPosition = {padding.left + item.x + item.width * settings.pivot.x,
                                     -padding.top - item.y - item.height * (1 - settings.pivot.y)};
        item.object->SetRectangle(settings);
    }
}

} // namespace pino
