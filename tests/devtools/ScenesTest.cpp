#include <gtest/gtest.h>

#include <filesystem>

#include "base/AssetFiles.h"
#include "base/Log.h"
#include "runtime/input/Button.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

// Whoever opens one presses its buttons and tries the keys.
TEST(DeveloperScenes, AllRunWithoutATrouble) {
    std::vector<std::string> complaints;
    std::string name;
    log::SetListener([&](LogLevel level, std::string_view text) {
        if (level >= LogLevel::WARNING) complaints.push_back(name + ": " + std::string(text));
    });
    for (const auto& file : std::filesystem::directory_iterator(AssetPath("templates/test"))) {
        name = file.path().stem().string();
        if (!name.starts_with("scene_")) continue;
        StartedClient started({.scene = "test/" + name}, {});
        World& world = started.client.GetWorld();
        Driver driver(world, [&](double seconds) { started.client.Step(seconds); });
        driver.Run(6);
        for (const Key key : {Key::SPACE, Key::UP, Key::DOWN, Key::RIGHT, Key::LEFT, Key::SPACE, Key::SPACE, Key::SPACE}) {
            driver.Press(key);
            driver.Run(0.5);
        }
        // The template's own; what they open may cover the others.
        for (Button* button : world.Roots().front()->GetAllInChildren<Button>()) {
            button->onClick.Dispatch();
            driver.Run(3);
        }
    }
    log::SetListener(nullptr);
    EXPECT_EQ(complaints, std::vector<std::string>());
}

} // namespace
} // namespace pino
