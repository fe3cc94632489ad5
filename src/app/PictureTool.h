#pragma once
#include <filesystem>
#include <string>

#include "runtime/World.h"

namespace pino {

// A canvas of its own for one template, on the felt of the table; or a developer's scene: "test/trick". None when it cannot
// be made.
SceneObject* ShowTemplate(World& world, const std::string& templateId);

// Writes the screen to a PNG; the reason is logged when that fails.
bool WriteScreen(World& world, const std::filesystem::path& file);

} // namespace pino
