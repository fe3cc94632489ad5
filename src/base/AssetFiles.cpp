#include "base/AssetFiles.h"

#include <SDL.h>
#include <fstream>
#include <sstream>

namespace pino {

std::filesystem::path AssetPath(std::string_view relative) {
    static const std::filesystem::path folder = [] {
        char* base = SDL_GetBasePath();
        std::filesystem::path found = base ? base : ".";
        SDL_free(base);
        return found / "assets";
    }();
    return folder / relative;
}

std::optional<std::string> ReadFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file || std::filesystem::is_directory(path)) return std::nullopt;
    std::ostringstream content; // whole blocks at a time
    content << file.rdbuf();
    return std::move(content).str();
}

} // namespace pino
