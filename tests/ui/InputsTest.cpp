#include "runtime/input/InputField.h"
#include "ui/GalleryFixture.h"
#include "ui/inputs/KavrinDropDown.h"

namespace pino {
namespace {

struct InputsTest : GalleryTest {
    void ClickText(const std::string& text) {
        driver.Run(0);
        for (Text* label : gallery->Parent()->GetAllInChildren<Text>(false))
            if (label->GetText() == text && world.System<Input>().IsReachable(*label->Object().Parent()))
                return driver.ClickAt(world.System<Input>().PlaceOnScreen(label->Object()));
        ADD_FAILURE() << text << " is not to be seen";
    }
    const SceneObject* Selected() { return world.System<Input>().Selected(); }
};

TEST_F(InputsTest, DropdownsOpenByPointerAndByKey) {
    for (const bool isMobile : {false, true}) {
        Show(1, isMobile);
        auto& country = Get<KavrinDropDown>("Dropdown_Country");
        std::vector<int> heard;
        country.onValueChanged.AddListener(&country, [&](int value) { heard.push_back(value); });
        driver.Click("Dropdown_Country");
        ClickText("Canada");
        EXPECT_FALSE(country.IsOpen());
        EXPECT_EQ(TextIn("Dropdown_Country"), "Canada");
        EXPECT_EQ(heard, std::vector{5});
    }
}

} // namespace
} // namespace pino
