/*
 * Finds the program's own files and reads files whole, as bytes.
 */
#include "base/AssetFiles.h"

#include <SDL.h>
#include <algorithm>
#include <fstream>

namespace pino {

std::filesystem::path AssetPath(std::string_view relative) {
    // Worked out at the first call and then kept; without a base path from SDL, the working
    // directory serves.
    static const std::filesystem::path folder = [] {
        char* base = SDL_GetBasePath();
        std::filesystem::path found = base ? base : ".";
        SDL_free(base);
        return found / "assets";
    }();
    return folder / relative;
}

std::optional<std::string> ReadFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file || std::filesystem::is_directory(path)) return std::nullopt;
    // Opened at its end, the file tells its size; a failed tellg gives -1, taken as 0.
    std::string content(std::size_t(std::max<std::streamoff>(file.tellg(), 0)), '\0');
    file.seekg(0);
    file.read(content.data(), std::streamsize(content.size()));
    // If 100 bytes were expected and 80 came, 80 remain.
    content.resize(std::size_t(file.gcount()));
    return content;
}

} // namespace pino
