/*
 * Makes the layout components available by name and binds attribute names to their setters, so
 * that a template can create and configure them. The tables first pair the words for enum values
 * with their enumerators. RegisterLayoutTypes then enters the components into the ComponentTypes
 * that it is given, and the groups share a helper for the attributes that they have in common.
 * Templates depend on the strings: a setter may be renamed without touching them, a string may
 * not.
 */
#include "runtime/layout/AlignmentNames.h"
#include "runtime/layout/CanvasScaler.h"
#include "runtime/layout/DynamicLayoutGroup.h"
#include "runtime/layout/Fitters.h"
#include "runtime/layout/Groups.h"
#include "runtime/layout/RecyclingList.h"
#include "runtime/layout/ScrollArea.h"
#include "runtime/layout/ScrollBar.h"
#include "runtime/templates/ComponentTypes.h"

namespace pino {

// A specialisation has to be declared before the first use that would instantiate it, so these
// tables stand above the registrations. A new enumerator has no word until it gets a row here.
template <>
inline constexpr EnumName<GridConstraint> enumNames<GridConstraint>[] = {
    {"flexible", GridConstraint::FLEXIBLE},
    {"columns", GridConstraint::COLUMNS},
    {"rows", GridConstraint::ROWS}};
template <>
inline constexpr EnumName<Fit> enumNames<Fit>[] = {
    {"none", Fit::NONE}, {"min", Fit::MIN}, {"preferred", Fit::PREFERRED}};
// The words are shorter than the enumerators: "fit" is FIT_IN_PARENT and "envelope"
// ENVELOPE_PARENT.
template <>
inline constexpr EnumName<AspectMode> enumNames<AspectMode>[] = {
    {"width-controls-height", AspectMode::WIDTH_CONTROLS_HEIGHT},
    {"height-controls-width", AspectMode::HEIGHT_CONTROLS_WIDTH},
    {"fit", AspectMode::FIT_IN_PARENT},
    {"envelope", AspectMode::ENVELOPE_PARENT}};
// "match" is a mode here and also the name of a CanvasScaler attribute; they don't clash, as one
// is a value and the other a name.
template <>
inline constexpr EnumName<ScaleMode> enumNames<ScaleMode>[] = {{"standard", ScaleMode::STANDARD},
                                                               {"constant", ScaleMode::CONSTANT},
                                                               {"match", ScaleMode::MATCH},
                                                               {"expand", ScaleMode::EXPAND}};
template <>
inline constexpr EnumName<Orientation> enumNames<Orientation>[] = {{"portrait", Orientation::PORTRAIT},
                                                                   {"landscape", Orientation::LANDSCAPE}};
template <>
inline constexpr EnumName<ScrollMovement> enumNames<ScrollMovement>[] = {
    {"elastic", ScrollMovement::ELASTIC}, {"clamped", ScrollMovement::CLAMPED}};

namespace {

// T needs the eight setters named here, its own or inherited, or the instantiation doesn't
// compile. The entry is returned so that the caller can chain what its own group has besides.
template <class T>
ComponentTypes::Entry<T> RegisterGroup(ComponentTypes& types, std::string name) {
    return types.Register<T>(std::move(name))
        .Attribute("padding", &T::SetPadding)
        .Attribute("spacing", &T::SetSpacing)
        .Attribute("align", &T::SetAlignment)
        .Attribute("reverse", &T::SetReverse)
        .Attribute("controlsWidth", &T::SetControlsWidth)
        .Attribute("controlsHeight", &T::SetControlsHeight)
        .Attribute("expandsWidth", &T::SetExpandsWidth)
        .Attribute("expandsHeight", &T::SetExpandsHeight);
}

} // namespace

void RegisterLayoutTypes(ComponentTypes& types) {
    types.Register<LayoutElement>("LayoutElement")
        .Attribute("min", &LayoutElement::SetMin)
        .Attribute("preferred", &LayoutElement::SetPreferred)
        .Attribute("flexible", &LayoutElement::SetFlexible)
        .Attribute("minWidth", &LayoutElement::SetMinWidth)
        .Attribute("minHeight", &LayoutElement::SetMinHeight)
        .Attribute("preferredWidth", &LayoutElement::SetPreferredWidth)
        .Attribute("preferredHeight", &LayoutElement::SetPreferredHeight)
        .Attribute("flexibleWidth", &LayoutElement::SetFlexibleWidth)
        .Attribute("flexibleHeight", &LayoutElement::SetFlexibleHeight)
        .Attribute("ignoresLayout", &LayoutElement::SetIgnoresLayout)
        .Attribute("touch", &LayoutElement::SetTouch);
    RegisterGroup<Row>(types, "Row");
    RegisterGroup<Column>(types, "Column");
    RegisterGroup<DynamicLayoutGroup>(types, "DynamicLayoutGroup")
        .Attribute("verticalWhen", &DynamicLayoutGroup::SetVerticalWhen)
        .Attribute("verticalOnDesktop", &DynamicLayoutGroup::SetVerticalOnDesktop);
    RegisterGroup<Flow>(types, "Flow").Attribute("even", &Flow::SetEven);
    RegisterGroup<Grid>(types, "Grid")
        .Attribute("cell", &Grid::SetCellSize)
        .Attribute("constraint", &Grid::SetConstraint)
        .Attribute("count", &Grid::SetCount)
        .Attribute("fillsWidth", &Grid::SetFillsWidth)
        .Attribute("touch", &Grid::SetTouch);
    types.Register<ContentSizeFitter>("ContentSizeFitter")
        .Attribute("width", &ContentSizeFitter::SetWidth)
        .Attribute("height", &ContentSizeFitter::SetHeight);
    types.Register<AspectRatioFitter>("AspectRatioFitter")
        .Attribute("ratio", &AspectRatioFitter::SetRatio)
        .Attribute("mode", &AspectRatioFitter::SetMode);
    types.Register<ScrollRoom>("ScrollRoom");
    types.Register<CanvasScaler>("CanvasScaler")
        .Attribute("mode", &CanvasScaler::SetMode)
        .Attribute("factor", &CanvasScaler::SetFactor)
        .Attribute("reference", &CanvasScaler::SetReference)
        .Attribute("match", &CanvasScaler::SetMatch);
    // Without "movement" the area chooses when it is instantiated: elastic on a mobile screen,
    // clamped elsewhere. "deceleration" is the share of speed left after a second, so 0.1 slows
    // 1000 units per second to 100.
    types.Register<ScrollArea>("ScrollArea")
        .Attribute("horizontal", &ScrollArea::SetHorizontal)
        .Attribute("vertical", &ScrollArea::SetVertical)
        .Attribute("movement", &ScrollArea::SetMovement)
        .Attribute("deceleration", &ScrollArea::SetDeceleration)
        .Attribute("wheelStep", &ScrollArea::SetWheelStep);
    // "value" goes to ShowValue, by which a ScrollArea also moves its bar.
    types.Register<ScrollBar>("ScrollBar")
        .Attribute("vertical", &ScrollBar::SetVertical)
        .Attribute("value", &ScrollBar::ShowValue)
        .Attribute("size", &ScrollBar::SetSize)
        .Attribute("interactable", &ScrollBar::SetInteractable);
    // The source of the rows can't come from an attribute: code hands it over with SetSource and
    // then calls Reload, from which spacing and padding count too.
    types.Register<RecyclingList>("RecyclingList")
        .Attribute("spacing", &RecyclingList::SetSpacing)
        .Attribute("padding", &RecyclingList::SetPadding)
        .Attribute("reusesCells", &RecyclingList::SetReusesCells);
}

} // namespace pino
