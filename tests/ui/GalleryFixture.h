/*
 * Builds the gallery on a screen of phone or desktop size and finds, measures and clicks its
 * widgets for the tests derived from it. Show has to come first, since the helpers search what it
 * builds. A second Show destroys the old gallery, and references to its widgets end with it.
 */
#pragma once
#include <gtest/gtest.h>

#include "app/PictureTool.h"
#include "devtools/Driver.h"
#include "runtime/World.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Localisation.h"
#include "runtime/text/Text.h"
#include "ui/Labels.h"
#include "ui/scrolling/DragSnapper.h"

namespace pino {

// The page of the test template test/gallery that has the widgets of a test, for real pointers and keys.
struct GalleryTest : testing::Test {
    void Show(int page, bool isMobile = false) {
        // The parent goes too, and with it whatever a test has put beside the gallery.
        if (gallery) gallery->Parent()->DestroyNow();
        world.System<Screen>().SetMobile(isMobile);
        world.System<Screen>().SetSize(isMobile ? Vec2{390, 844} : Vec2{1280, 720});
        world.System<Localisation>().SetLanguage("de");
        gallery = ShowTemplate(world, "test/gallery");
        driver.Run(0);
        gallery->GetInChildren<DragSnapper>()->SetScreen(page, true);
        driver.Run(0);
    }
    SceneObject& Find(const std::string& name) { return driver.WaitFor(name); }
    template <class T>
    T& Get(const std::string& name) {
        return Find(name).Require<T>();
    }
    Vec2 Middle(const std::string& name) { return world.System<Input>().PlaceOnScreen(Find(name)); }
    void ClickText(const std::string& text) {
        driver.Run(0);
        // Labels that are covered or out of reach are passed over, so the click goes to the first
        // one that a pointer could hit.
        for (Text* label : gallery->Parent()->GetAllInChildren<Text>(false))
            if (label->GetText() == text && world.System<Input>().IsReachable(*label->Object().Parent()))
                return driver.ClickAt(world.System<Input>().PlaceOnScreen(label->Object()));
        ADD_FAILURE() << text << " is not to be seen";
    }
    // Gives a widget the room that a test needs.
    void MoveOut(SceneObject& widget, Vec2 size) {
        widget.SetParent(gallery);
        widget.SetRectangle({{0, 0}, {0, 0}, {0, 0}, {}, size});
        driver.Run(0);
    }
    std::string TextIn(const std::string& name) { return Find(name).GetInChildren<Text>()->GetText(); }

    // Declared in the order of need: the world takes the clock, and the driver takes both.
    Clock clock;
    World world{clock};
    Driver driver{world, clock};
    SceneObject* gallery = nullptr;
};

} // namespace pino
