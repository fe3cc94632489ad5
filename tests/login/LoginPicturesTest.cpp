// The login as players see it, in three sizes. With PINO_PICTURES set to a folder the pictures are written
// there.
#include <cstdlib>
#include <gtest/gtest.h>

#include "core/assets/Library.h"
#include "core/popups/IPopup.h"
#include "core/popups/PopupModel.h"
#include "events/LoginEvent.h"
#include "events/ServerEvent.h"
#include "login/LoginErrors.h"
#include "people/PlayerInfo.h"
#include "runtime/draw/Drawing.h"
#include "runtime/draw/Picture.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Localisation.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

struct View {
    const char* name;
    Vec2 size;
    bool isMobile;
};
constexpr View views[] = {
    {"portrait", {390, 844}, true}, {"landscape", {844, 390}, true}, {"desktop", {1280, 720}, false}};

// Skipped rather than passed when the variable is unset, and nothing is expected of the pictures.
// Seven looks in two languages and three views make 42 files, named such as login_portrait_en.png.
TEST(LoginPictures, All) {
    const char* folder = std::getenv("PINO_PICTURES");
    if (!folder) GTEST_SKIP() << "PINO_PICTURES names no folder";
    for (const View& view : views) {
        // A client of its own for each view, so no popup, language or size is left over from the
        // view before.
        ClientDriver driver;
        World& world = driver.client.GetWorld();
        world.System<Screen>().SetMobile(view.isMobile);
        world.System<Screen>().SetSize(view.size);
        driver.Run(1);
        const auto look = [&](const std::string& name, const std::function<void()>& open) {
            for (const char* language : {"en", "de"}) {
                world.System<Localisation>().SetLanguage(language);
                // Whatever the last look left open would be in the next picture. The loop walks a
                // copy, so a popup may leave the model's list while it is destroyed.
                for (IPopup* popup : std::vector(driver.Shared<PopupModel>().OpenPopups()))
                    popup->Go().Destroy();
                open();
                // Half a second for what was opened to settle before it is captured.
                driver.Run(0.5);
                WritePng(world.System<Drawing>().Capture(),
                         std::filesystem::path(folder) / (name + "_" + view.name + "_" + language + ".png"));
            }
        };
        // The id is captured by value, since the returned function is called after make has ended.
        const auto make = [&](TemplateId id) { return [&world, id] { Library::Instantiate(id, world); }; };
        look("login", [&] { driver.Dispatch(LoginEvent::LOGIN_POPUP, false); });
        look("newcomer", make(TemplateId::POPUP_ASK_FOR_PROFILE));
        look("register", make(TemplateId::POPUP_REGISTER));
        look("forgot", make(TemplateId::POPUP_FORGOT_PASSWORD));
        look("connecting", [&] {
            make(TemplateId::POPUP_CONNECTING)();
            // The popup has to be there before the event comes, or the picture would show its
            // first state.
            driver.Run(0.1);
            driver.Dispatch(LoginEvent::SALT_REQUEST_COMPLETE);
        });
        look("no_connection", make(TemplateId::POPUP_NO_CONNECTION));
        look("banned", [&] {
            ShowBan(world, PlayerInfo::Guest("Ada", "", "1234567"), "lang/message/banned/banned_2", 3600);
            make(TemplateId::POPUP_BAD_CONNECTION)();
        });
    }
}

} // namespace
} // namespace pino
