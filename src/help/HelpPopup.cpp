/*
 * Opens the manual at the section asked for. HelpPopupCommand derives a section from the event and
 * its data, makes the popup and calls Init, which chooses the tab. OnPageMade then unfolds the
 * fitting cell on a page that has been made. The mediator closes the popup when another page, the
 * tutorial or certain lobby buttons take over.
 */
#include "help/HelpPopup.h"

#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/LegalEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/SettingsEvent.h"
#include "events/TableEvents.h"
#include "help/HelpPages.h"

namespace pino {

namespace {

// The values are tab indices and must keep the order of the templates in HelpPopupView::Init.
// SPECIAL_RULE, for instance, gives RULES, which is 1 and so the second template, HELP_RULES.
enum Page { WELCOME, RULES, FAQ, ABOUT };

Page PageOf(HelpSection section) {
    switch (section) {
        case HelpSection::BIDDING:
        case HelpSection::SPECIAL_RULE: return RULES;
        case HelpSection::ABOUT: return ABOUT;
        // QUICK_PLAY, OVERVIEW and NONE all land on the first page.
        default: return WELCOME;
    }
}

} // namespace

void HelpPopupView::OnInstantiate() {
    TabPopupView::OnInstantiate();
    SetPagePopupParent(Object(), PopupContainer::APP);
}

void HelpPopupView::Init(HelpSection section) {
    // Stored before the pages are set up, because OnPageMade reads it.
    helpSection = section;
    TabPopupView::Init({TemplateId::HELP_INSTRUCTIONS, TemplateId::HELP_RULES, TemplateId::HELP_FAQ, TemplateId::HELP_ABOUT});
    SetScreen(PageOf(section), true);
}

// Goes by the page and not only by the section: the rules page opens its bidding cell even if the
// manual was opened at ABOUT. The FAQ and ABOUT pages start with no cell opened from here.
void HelpPopupView::OnPageMade(int index, SceneObject& page) {
    auto& category = page.Require<HelpCategoryBaseView>();
    if (index == WELCOME && helpSection == HelpSection::QUICK_PLAY) category.OpenCell(TemplateId::CELL_INSTRUCTIONS_QUICKPLAY);
    if (index == RULES)
        category.OpenCell(helpSection == HelpSection::SPECIAL_RULE ? TemplateId::CELL_SPECIAL_RULES
                                                                   : TemplateId::CELL_RULES_BIDDING);
}

void HelpPopupMediator::OnInstantiate() {
    priority = PopupPriority::READING;
    BecomePage();
}

// It makes room for what it leads to.
void HelpPopupMediator::UpdateListeners(bool toAdd) {
    // The same calls add and remove the listeners, depending on toAdd, so both lists stay equal.
    for (const LegalEvent page : {LegalEvent::EULA, LegalEvent::PRIVACY, LegalEvent::IMPRINT, LegalEvent::PRIVACY_SETTINGS})
        dispatcher->UpdateListener(toAdd, page, this, &HelpPopupMediator::Leave);
    dispatcher->UpdateListener(toAdd, AppEvent::ENTERED_TUTORIAL, this, &HelpPopupMediator::Leave);
    for (const LobbyButtonEvent button : {LobbyButtonEvent::USER_REPORTING_POPUP, LobbyButtonEvent::SETTINGS})
        dispatcher->UpdateListener(toAdd, button, this, &HelpPopupMediator::Leave);
}

void HelpPopupCommand::Execute() {
    const EnumValue event = TriggeringEvent().Key();
    const auto* chosen = FindData<HelpSection>();
    // The two special events fix the section, whatever data they carry. Only otherwise does a
    // given HelpSection count, and without one it is OVERVIEW.
    const HelpSection section = event == GameEvent::HELP_RULE              ? HelpSection::SPECIAL_RULE
                                : event == SettingsEvent::QUICK_PLAY_HELP ? HelpSection::QUICK_PLAY
                                : chosen                                  ? *chosen
                                                                          : HelpSection::OVERVIEW;
    const TemplateId popup = config->ForFlow(TemplateId::POPUP_HELP, TemplateId::POPUP_HELP_DESKTOP);
    Library::Make<HelpPopupView>(popup, *world).Init(section);
}

} // namespace pino
