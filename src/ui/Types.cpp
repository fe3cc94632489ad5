/*
 * Ties the tags and attributes that templates may write to the components of the user interface.
 * RegisterUiTypes hands classes to the registry under their tags and chains an Attribute call for
 * each attribute, with a pointer either to a field or to a setter. Tags and attribute names are
 * plain strings, so the compiler can't compare them with the templates: whoever renames one has to
 * change the templates too. A new component needs its include and its registration here before a
 * template can name it. The parser at the top serves attributes that name an event.
 */
#include "ui/Types.h"

#include "events/SharedEvents.h"
#include "runtime/input/SelectableTypes.h"
#include "runtime/motion/EaseNames.h"
#include "ui/AvatarView.h"
#include "ui/BesideRow.h"
#include "ui/ButtonViews.h"
#include "ui/CanvasToPngView.h"
#include "ui/ChipsCounterView.h"
#include "ui/CopyButton.h"
#include "ui/DialogFitter.h"
#include "ui/FoldOut.h"
#include "ui/FullscreenButton.h"
#include "ui/ImageView.h"
#include "ui/KavrinButton.h"
#include "ui/KavrinSliderView.h"
#include "ui/KavrinToggle.h"
#include "ui/LobbyUIReferences.h"
#include "ui/OpenLinks.h"
#include "ui/OtherGames.h"
#include "ui/ParticleToCanvas.h"
#include "ui/SafeRoom.h"
#include "ui/ScreenCaptureView.h"
#include "ui/SlidingPanel.h"
#include "ui/Spinner.h"
#include "ui/SwitchView.h"
#include "ui/Timers.h"
#include "ui/graphs/LineGraph.h"
#include "ui/graphs/PieGraph.h"
#include "ui/inputs/InputfieldSelector.h"
#include "ui/inputs/KavrinDropDown.h"
#include "ui/inputs/KavrinInputField.h"
#include "ui/inputs/SearchBar.h"
#include "ui/lists/FoldOutPage.h"
#include "ui/lists/PageItemScrollerView.h"
#include "ui/pickers/ConfigurableValueView.h"
#include "ui/pickers/CycleSelectorView.h"
#include "ui/pickers/Pager.h"
#include "ui/pickers/SpinnerView.h"
#include "ui/pickers/StepperView.h"
#include "ui/players/ClanView.h"
#include "ui/players/SkillRatingView.h"
#include "ui/players/SkillSelectorView.h"
#include "ui/scrolling/DragSnapper.h"
#include "ui/scrolling/DragView.h"
#include "ui/texts/LocalizedImage.h"
#include "ui/tooltips/Tooltips.h"

namespace pino {

// For members that hold an optional EnumValue. The result of the lookup is stored before it is
// checked, so an unknown name both empties the event and throws; whoever catches the exception
// can't count on the earlier value.
static void ParseAttribute(const std::string& text, World&, std::optional<EnumValue>& event) {
    event = FindSharedEvent(text);
    // The message quotes the text, so that a misspelt name can be searched for in the templates.
    if (!event) throw std::invalid_argument("there is no event \"" + text + "\"");
}

// An attribute that points to a field is simply written, and the component runs no code of its own
// at that moment; one that points to a setter runs that method. So an attribute that must do more
// than store its value has to point to a method.
void RegisterUiTypes(ComponentTypes& types) {
    types.Register<EventButton>("EventButton")
        .Attribute("event", &EventButton::event)
        .Attribute("optional", &EventButton::isOptional)
        .Attribute("pause", &EventButton::pause);
    // The button, the toggle, the drop-down and its options go through RegisterSelectable instead
    // of Register. Its result takes further attributes in the same way.
    RegisterSelectable<KavrinButton>(types, "Button").Attribute("golden", &KavrinButton::isGolden);
    // The setter is a member of Toggle, not of KavrinToggle: attributes may point to inherited
    // members too.
    RegisterSelectable<KavrinToggle>(types, "Toggle").Attribute("on", &Toggle::SetOnSilently);
    types.Register<ToggleButtonView>("ToggleButtonView");
    types.Register<AvatarView>("AvatarView");
    types.Register<BesideRow>("BesideRow").Attribute("row", &BesideRow::row).Attribute("hides", &BesideRow::hides);
    types.Register<CanvasToPngView>("CanvasToPngView");
    types.Register<ChipsCounterView>("ChipsCounterView").Attribute("endScale", &ChipsCounterView::endScale);
    // No header above bears this name, so the class comes in with another one. The same goes for
    // TimerView, UpdateView and PageRow.
    types.Register<FlyTarget>("FlyTarget").Attribute("name", &FlyTarget::name);
    types.Register<CopyButton>("CopyButton").Attribute("from", &CopyButton::from);
    types.Register<FullscreenButton>("FullscreenButton");
    types.Register<ClanView>("ClanView");
    types.Register<SkillRatingView>("SkillRatingView");
    types.Register<SkillSelectorView>("SkillSelectorView");
    // Templates write Dialog and get a DialogFitter: tags needn't match the class names.
    types.Register<DialogFitter>("Dialog")
        .Attribute("width", &DialogFitter::SetWidth)
        .Attribute("sideways", &DialogFitter::SetSidewaysWidth)
        .Attribute("margin", &DialogFitter::SetMargin)
        .Attribute("page", &DialogFitter::SetPage);
    types.Register<LocalizedImage>("LocalizedImage").Attribute("sprite", &LocalizedImage::SetSprite);
    types.Register<SlidingPanel>("SlidingPanel").Attribute("hiddenBy", &SlidingPanel::hiddenBy);
    // Templates say `seconds` for members with different names: secondsPerTurn here, totalTime and
    // animationTime further down.
    types.Register<Spinner>("Spinner").Attribute("seconds", &Spinner::secondsPerTurn).Attribute("after", &Spinner::after);
    types.Register<TimerView>("TimerView").Attribute("seconds", &TimerView::totalTime);
    types.Register<CountDownTimerView>("CountDownTimerView");
    types.Register<ImageView>("ImageView");
    types.Register<LineGraph>("LineGraph").Attribute("axes", &LineGraph::SetHasAxes);
    types.Register<PieGraph>("PieGraph");
    types.Register<ParticleToCanvas>("ParticleToCanvas");
    types.Register<UpdateView>("UpdateView");
    types.Register<OtherGamesView>("OtherGamesView");
    types.Register<OpenLinks>("OpenLinks").Attribute("changesColor", &OpenLinks::changesColor);
    // The tag Tooltip stands for the TooltipCreatorView; the TooltipView has a tag of its own
    // below.
    types.Register<TooltipCreatorView>("Tooltip")
        .Attribute("header", &TooltipCreatorView::SetHeaderTerm)
        .Attribute("content", &TooltipCreatorView::SetContentTerm);
    types.Register<TooltipTriggerView>("TooltipTrigger");
    types.Register<TooltipView>("TooltipView").Attribute("mostWidth", &TooltipView::SetMostWidth);
    types.Register<SafeRoom>("SafeRoom");
    types.Register<ScreenCaptureView>("ScreenCaptureView");
    RegisterSelectable<KavrinDropDown>(types, "DropDown")
        .Attribute("upperCase", &KavrinDropDown::SetUpperCase)
        .Attribute("menu", &KavrinDropDown::SetMenu)
        .Attribute("options", &KavrinDropDown::SetOptionList)
        .Attribute("value", &KavrinDropDown::ShowValue);
    // No tag is passed here, because the helper brings its own.
    RegisterInputField<KavrinInputField>(types);
    types.Register<TextMenuView>("TextMenuView");
    types.Register<SwitchView>("SwitchView");
    types.Register<DropDownList>("DropDownList");
    RegisterSelectable<DropDownOption>(types, "DropDownOption");
    types.Register<InputfieldSelector>("InputfieldSelector");
    types.Register<KavrinSliderView>("KavrinSliderView").Attribute("seconds", &KavrinSliderView::animationTime);
    types.Register<FoldOutView>("FoldOutView");
    types.Register<DropDownView>("DropDownView");
    types.Register<FoldOutPage>("FoldOutPage");
    types.Register<FoldoutItem>("FoldoutItem");
    types.Register<FoldoutItemRow>("FoldoutItemRow");
    types.Register<PageItemScrollerView>("PageItemScrollerView");
    types.Register<SearchBar>("SearchBar");
    types.Register<SpinnerView>("SpinnerView");
    types.Register<SpinnerElement>("SpinnerElement");
    types.Register<StepperView>("StepperView");
    types.Register<ConfigurableValueView>("ConfigurableValueView");
    types.Register<CycleSelectorView>("CycleSelectorView")
        .Attribute("seconds", &CycleSelectorView::animationTime)
        .Attribute("selectionSlot", &CycleSelectorView::selectionSlot);
    // `pages` goes through a setter, but `page` is written straight into pageIndex, so nothing
    // compares the index with the number of pages at that moment.
    types.Register<Pager>("Pager")
        .Attribute("pages", &Pager::SetPages)
        .Attribute("page", &Pager::pageIndex)
        .Attribute("endless", &Pager::endlessCycling);
    types.Register<DragView>("DragView")
        .Attribute("vertical", &DragView::vertical)
        .Attribute("horizontal", &DragView::horizontal)
        .Attribute("threshold", &DragView::threshold);
    types.Register<DragSnapper>("DragSnapper")
        .Attribute("speed", &DragSnapper::speed)
        .Attribute("curve", &DragSnapper::SetEase);
    types.Register<PageRow>("PageRow").Attribute("gap", &PageRow::gap);
}

} // namespace pino
