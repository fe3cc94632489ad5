/*
 * Connects the manual with the rest of the program. MapHelp ties the popup to its mediator and
 * three events to the command that opens it. RegisterHelpTypes gives the components the names and
 * attributes by which templates refer to them.
 */
#include "help/HelpBindings.h"

#include "events/SettingsEvent.h"
#include "events/TableEvents.h"
#include "help/HelpPages.h"
#include "help/HelpPictures.h"
#include "help/HelpPopup.h"
#include "runtime/templates/ComponentTypes.h"
#include "wiring/BaseContext.h"

namespace pino {

// Has to stand before the registration of "points" below: a specialization must be declared before
// its first use.
template <>
inline constexpr EnumName<HelpCardRendererView::Points> enumNames<HelpCardRendererView::Points>[] = {
    {"none", HelpCardRendererView::Points::NONE},
    {"german", HelpCardRendererView::Points::GERMAN},
    {"american", HelpCardRendererView::Points::AMERICAN}};

void MapHelp(BaseContext& context) {
    auto& commands = context.commandBinder;
    context.mediationBinder.Bind<HelpPopupView>().To<HelpPopupMediator>();
    // One command serves all three events and tells them apart by the key of the event that
    // triggered it.
    commands.Bind(GameEvent::HELP).To<HelpPopupCommand>();
    commands.Bind(GameEvent::HELP_RULE).To<HelpPopupCommand>();
    commands.Bind(SettingsEvent::QUICK_PLAY_HELP).To<HelpPopupCommand>();
}

void RegisterHelpTypes(ComponentTypes& types) {
    types.Register<HelpPopupView>("HelpPopupView");
    types.Register<HelpCategoryBaseView>("HelpCategory").Attribute("cells", &HelpCategoryBaseView::SetCells);
    types.Register<HelpCellBaseView>("HelpCell");
    // SetCards is overloaded, so the cast picks the version that takes text. The other attributes
    // are bound to plain fields.
    types.Register<HelpCardRendererView>("HelpCards")
        .Attribute("cards", static_cast<void (HelpCardRendererView::*)(const std::string&)>(&HelpCardRendererView::SetCards))
        .Attribute("points", &HelpCardRendererView::points)
        .Attribute("small", &HelpCardRendererView::areSmall)
        .Attribute("cardHeight", &HelpCardRendererView::cardHeight);
    types.Register<HelpMeldsView>("HelpMelds").Attribute("american", &HelpMeldsView::isAmerican);
    types.Register<HelpSpecialRulesView>("HelpSpecialRules");
    types.Register<HelpLinks>("HelpLinks");
    types.Register<TutorialButtonView>("TutorialButtonView");
    types.Register<HelpCellGit>("HelpCellGit");
}

} // namespace pino
