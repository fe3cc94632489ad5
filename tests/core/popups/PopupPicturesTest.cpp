// Looks at the popups as a player would: every text complete, everything on the screen. With PINO_PICTURES set to a
// folder they are written there.
#include <cstdlib>
#include <filesystem>

#include "core/config/ClientSetup.h"
#include "core/popups/LoadingPopup.h"
#include "core/popups/PopupFixture.h"
#include "core/popups/ScrollableTextPopup.h"
#include "core/views/PopupContainer.h"
#include "devtools/scenes/Scene.h"
#include "events/LegalEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/TableEvents.h"
#include "help/HelpPages.h"
#include "help/HelpPopup.h"
#include "login/LoginErrors.h"
#include "people/PlayerInfo.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/Drawing.h"
#include "runtime/draw/Picture.h"
#include "runtime/draw/Shape.h"
#include "runtime/layout/CanvasScaler.h"
#include "runtime/layout/Screen.h"
#include "runtime/templates/Templates.h"
#include "runtime/templates/Theme.h"
#include "runtime/text/Localisation.h"
#include "runtime/text/Text.h"
#include "ui/inputs/KavrinInputField.h"
#include "ui/scrolling/DragSnapper.h"

namespace pino {
namespace {

// The size and the mobile switch go together: Look sets both before it opens a popup, so the two
// phone shapes are laid out as mobile and 1280 by 720 as desktop.
struct View {
    const char* name;
    Vec2 size;
    bool isMobile;
};
constexpr View views[] = {{"portrait", {390, 844}, true}, {"landscape", {844, 390}, true}, {"desktop", {1280, 720}, false}};

// Progress stays at 0.42 however long the frames run, so the loading popup is drawn with its bar
// under way and every picture of it shows the same state.
struct HalfDone : IProgress {
    void Stop() override {}
    float Progress() const override { return 0.42f; }
    ProgressType Type() const override { return ProgressType::NORMAL; }
};

// Puts a felt ground under the popups: a canvas of its own on the background layer, with one
// stretched shape shaded between two colours of the theme. The scene types are registered here,
// before a test body can ask for the template "test/gallery".
struct PopupPictures : PopupTest {
    PopupPictures() {
        devtools::RegisterSceneTypes(World().System<Templates>().Types()); // for the gallery
        SceneObject& canvas = World().CreateRoot("Canvas_Felt");
        canvas.AddComponent<Canvas>().SetLayer(Layer::BACKGROUND);
        canvas.AddComponent<CanvasScaler>();
        SceneObject& felt = canvas.AddChild("Felt");
        felt.SetRectangle(RectSettings::Stretched());
        auto& shape = felt.AddComponent<Shape>();
        shape.SetColor(World().System<Theme>().GetColor("felt"));
        shape.SetBottomColor(World().System<Theme>().GetColor("felt-deep"));
    }

    // `open` makes it, in every view and language.
    void Look(const std::string& name, const std::function<SceneObject&()>& open) {
        // Three views times two languages make six rounds for each name. `open` is called anew in
        // each round, so it has to build or fetch a fresh popup and must not hand back the one of
        // the round before, which is destroyed by then.
        for (const View& view : views)
            for (const char* language : {"de", "en"}) {
                // Screen and language are set before `open` runs, so the popup is built for them
                // from the start and not converted afterwards.
                World().System<Screen>().SetMobile(view.isMobile);
                World().System<Screen>().SetSize(view.size);
                World().System<Localisation>().SetLanguage(language);
                SceneObject& popup = open();
                // Openers often return right after their last call. This half second gives layout
                // and opening movements time before anything is measured.
                driver.Run(0.5);
                Check(popup, name + "_" + view.name + "_" + language);
                // The old popup has to go before the next round, because some openers find theirs
                // by name or as the top of the model and could otherwise get the old one.
                popup.Destroy();
                driver.Run(0);
            }
    }
    // Takes the picture first and then judges texts and boxes. The label is made of name, view and
    // language, such as "legal_portrait_de", and stands in the failure messages as well as in the
    // file name.
    void Check(const SceneObject& popup, const std::string& label) {
        // Without the variable no picture is taken, and the checks below run all the same.
        if (const char* folder = std::getenv("PINO_PICTURES"))
            WritePng(World().System<Drawing>().Capture(), std::filesystem::path(folder) / (label + ".png"));
        // Texts that are not running are passed over, so a hidden part of a popup may hold a text
        // that would not fit.
        for (Text* text : popup.GetAllInChildren<Text>(false))
            EXPECT_FALSE(text->IsRunning() && text->IsCut()) << label << ": " << text->GetText();
        const Vec2 screen = World().System<Screen>().Size();
        for (Graphic* graphic : popup.GetAllInChildren<Graphic>(false)) {
            // Graphics below a Clip are left out: scrolled content may well lie beyond the screen,
            // since the clip cuts it off there.
            if (!graphic->IsRunning() || graphic->Object().GetInParents<Clip>()) continue;
            const Rect box = graphic->Object().LocalRect();
            // Two opposite corners of the box are taken to world coordinates and held against the
            // screen with one unit to spare. In portrait, x may run from -1 to 391 and y from -1
            // to 845.
            const Vec2 min = graphic->Object().ToWorld().Point(box.Min()).XY();
            const Vec2 max = graphic->Object().ToWorld().Point(box.Min() + graphic->Object().Size()).XY();
            EXPECT_TRUE(min.x >= -1 && min.y >= -1 && max.x <= screen.x + 1 && max.y <= screen.y + 1)
                << label << ": " << graphic->Object().Name() << " leaves the screen";
        }
    }
};

TEST_F(PopupPictures, AreCompleteAndOnTheScreen) {
    // Returns an opener for Look, and does not open anything itself. Mode, icon and term are
    // captured by value, because the parameters of this lambda are gone by the time Look calls the
    // opener.
    const auto message = [&](MessagePopupMode mode, IconType icon, const char* term) {
        return [=, this]() -> SceneObject& {
            auto& popup = OpenMessage();
            popup.SetMode(mode);
            popup.SetIcon(icon);
            popup.SetMessageTerm(term, {1234});
            return popup.Object();
        };
    };
    Look("message_question", message(MessagePopupMode::YES_NO, IconType::HOURGLASS, "lang/message/codes/SFS_ROUNDS_LIMITED"));
    Look("message_error", message(MessagePopupMode::OKAY, IconType::NEGATIVE, "lang/errors/deck_loading_failed"));
    Look("message_chips", message(MessagePopupMode::OKAY_X, IconType::CHIP, "lang/message/codes/SUPPORT_ADDED_CHIPS"));
    Look("message_long", [&]() -> SceneObject& {
        auto& popup = OpenMessage();
        popup.SetMode(MessagePopupMode::YES_NO);
        popup.SetHeadlineTerm("A headline that needs a second line");
        std::string text;
        // The loop ends at 29, which makes about 1400 characters under a two-line headline: far
        // more than a usual message, so the popup has to cope with it even in the 390 high
        // landscape view.
        for (int i = 1; i < 30; ++i) text += "Sentence " + std::to_string(i) + " of a message that has a lot to tell. ";
        popup.SetMessage(text);
        return popup.Object();
    });
    Look("announcement", [&]() -> SceneObject& {
        auto& popup = OpenMessage();
        popup.SetMode(MessagePopupMode::OKAY);
        popup.SetImage(driver.Shared<ClientSetup>().webAddress + "avatar_get.php?uid=3&size=128&isNpc=1");
        popup.SetTimer(3725, "");
        return popup.Object();
    });
    Look("ban_notice", [&]() -> SceneObject& {
        // ShowBan gives nothing back to hold on to, so the popup is awaited by its name.
        ShowBan(World(), PlayerInfo::Guest("Ada", "", "1234567"), "lang/message/banned/banned_2", 5400);
        return driver.WaitFor("POPUP_BANNED");
    });
    Look("legal", [&]() -> SceneObject& {
        driver.Dispatch(LobbyButtonEvent::LEGAL);
        SceneObject& popup = driver.WaitFor("POPUP_LEGAL");
        SetPopupParent(popup, PopupContainer::APP); // there is no lobby
        return popup;
    });
    // Nothing is returned by the event. After a short run the popup lies on top of the popup model
    // and is taken from there; asked for at once, the model might not have it yet.
    Look("settings", [&]() -> SceneObject& {
        driver.Dispatch(LobbyButtonEvent::SETTINGS);
        driver.Run(0.1);
        return Model().Top()->Go();
    });
    Look("legal_page", [&]() -> SceneObject& {
        driver.Dispatch(LegalEvent::EULA);
        driver.Run(0.1);
        return Model().Top()->Go();
    });
    Look("scrollable_text", [&]() -> SceneObject& {
        // Made straight from its template, past the popup model, so the opener must hang it into a
        // container itself. The 29 numbered lines make the text long enough to need scrolling.
        auto& popup = Library::Make<ScrollableTextPopupView>(TemplateId::POPUP_SCROLLABLE_TEXT, World());
        SetPopupParent(popup.Object(), PopupContainer::APP);
        std::string text;
        for (int i = 1; i < 30; ++i) text += std::to_string(i) + ". Anna, Bernd, Clara, David, Emma, Fritz, Greta.\n";
        popup.SetHeaderText("Pinochle");
        popup.SetContentText(text);
        return popup.Object();
    });
    Look("loading", [&]() -> SceneObject& {
        auto& popup = Library::Make<LoadingPopupView>(TemplateId::POPUP_LOADING, World());
        popup.Init(std::make_shared<HalfDone>());
        return popup.Object();
    });
    // The number is turned into a HelpSection by a cast, so this list has to follow the values of
    // that enum. `section` is captured by value, unlike the rest.
    for (const int section : {1, 2, 3, 4})
        Look("help_" + std::to_string(section), [&, section]() -> SceneObject& {
            driver.Dispatch(GameEvent::HELP, static_cast<HelpSection>(section));
            driver.Run(0.5);
            return Model().Top()->Go();
        });
    // Help is opened at the bidding section first, because the cell can only be found once the
    // popup stands. Opening the cell may put another popup on top, so the top is asked for after
    // that. The cell's name also names the pictures.
    for (const char* cell : {"CELL_RULES_MELDING_AMERICAN", "CELL_RULES_RESULT"})
        Look(cell, [&, cell]() -> SceneObject& {
            driver.Dispatch(GameEvent::HELP, HelpSection::BIDDING);
            driver.Run(0.5);
            World().Find(cell)->Require<HelpCellBaseView>().Open();
            return Model().Top()->Go();
        });
    // Makes a new gallery for each call and turns it to the page asked for. The run in between
    // lets the new object start before its snapper is told to move.
    const auto openGallery = [&](int page) -> SceneObject& {
        SceneObject& gallery = *World().System<Templates>().Instantiate("test/gallery", FindPopupContainer(World(), PopupContainer::APP));
        driver.Run(0);
        gallery.GetInChildren<DragSnapper>()->SetScreen(page, true);
        return gallery;
    };
    for (const int page : {0, 1, 2, 3}) Look("gallery_" + std::to_string(page), [&, page]() -> SceneObject& { return openGallery(page); });
    Look("text_menu", [&]() -> SceneObject& {
        SceneObject& gallery = openGallery(2);
        auto& field = driver.WaitFor("Input_Mail").Require<KavrinInputField>();
        // The text has to be there before SelectAll, and the selection before the menu, so that
        // the menu opens for a field with something selected. The gallery is what Look then checks
        // and destroys, not the field.
        field.SetText("anna@example.com");
        field.Select();
        field.SelectAll();
        field.OpenMenu();
        return gallery;
    });
    // Both openers are on page 1 of the gallery. They are clicked like a player would, so they
    // must be reachable there in each of the six rounds.
    for (const char* opener : {"Dropdown_Country", "Button_Spinner"})
        Look(opener, [&, opener]() -> SceneObject& {
            SceneObject& gallery = openGallery(1);
            driver.Click(opener);
            return gallery;
        });
}

} // namespace
} // namespace pino
