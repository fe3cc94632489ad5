#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace pino {

// A file of the program's own, by its path below the assets folder that lies beside the program.
std::filesystem::path AssetPath(std::string_view relative);

// The whole file, or none when it cannot be read.
std::optional<std::string> ReadFile(const std::filesystem::path& path);

} // namespace pino
