/*
 * Knows which pages the lobby can have and which of them exist for the present flow. OfferedPages
 * filters the fixed table by the templates that the library has, and HasPage searches that result,
 * so the two cannot disagree. IsLobbyVisible combines the current screen with the state of the
 * popups.
 */
#include "lobby/screens/LobbyPages.h"

#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/popups/PopupModel.h"
#include "core/screens/ScreenModel.h"

namespace pino {

namespace {

// The order matters: OfferedPages keeps it, and LobbyScreensView lays out its pages and counts
// their indices by it.
constexpr LobbyPage allPages[] = {
    {AppScreen::SHOP, TemplateId::MOBILE_SHOP_SCREEN, TemplateId::DESKTOP_SHOP_SCREEN, "Button_Shop",
     "Text_New_Message_Info_Shop"},
    {AppScreen::COMPETITION, TemplateId::COMPETITION_SCREEN, TemplateId::DESKTOP_COMPETITION_SCREEN, "Button_Liga",
     "Text_New_Message_Info_Liga"},
    {AppScreen::MENU, TemplateId::MOBILE_MENU_SCREEN, TemplateId::DESKTOP_GAMELIST_SCREEN, "Button_Menu_Main",
     "Text_New_Message_Info_Main"},
    {AppScreen::FRIEND, TemplateId::MOBILE_FRIENDS_SCREEN, TemplateId::DESKTOP_FRIENDS_SCREEN, "Button_Friends",
     "Text_New_Message_Info_Friends"},
    {AppScreen::SLOTMACHINE, TemplateId::MOBILE_SLOTMACHINE_SCREEN, TemplateId::DESKTOP_SLOTMACHINE_SCREEN, "Button_Slotmachine",
     "Text_New_Message_Info_Slotmachine"}};

} // namespace

std::vector<LobbyPage> OfferedPages(World& world) {
    const auto& config = world.System<AppConfig>();
    std::vector<LobbyPage> offered;
    // Only the template of the present flow is looked up, so a page may be offered on phones and
    // be absent on desktops.
    for (const LobbyPage& page : allPages)
        if (Library::Has(config.ForFlow(page.mobile, page.desktop), world)) offered.push_back(page);
    return offered;
}

bool HasPage(World& world, AppScreen screen) { return std::ranges::count(OfferedPages(world), screen, &LobbyPage::screen) > 0; }

bool IsLobbyVisible(const ScreenModel& screens, const PopupModel& popups) {
    return IsLobbyScreen(screens.Screen()) && !popups.HasActiveFullScreen();
}

} // namespace pino
