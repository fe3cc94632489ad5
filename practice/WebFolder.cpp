/*
 * Reads the regular files directly inside a folder into memory when built and answers browser
 * requests from that map. A request path serves only as a key, so Find never touches the disk, and
 * a file changed later shows up only in a new object.
 */
#include "practice/WebFolder.h"

#include <stdexcept>

#include "base/AssetFiles.h"

namespace pino::practice {

static std::string ContentType(const std::string& ending) {
    if (ending == ".html") return "text/html; charset=utf-8";
    if (ending == ".js") return "text/javascript";
    if (ending == ".json") return "application/json";
    if (ending == ".svg") return "image/svg+xml";
    if (ending == ".png") return "image/png";
    return "application/octet-stream";
}

WebFolder::WebFolder(const std::filesystem::path& folder) {
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        if (!entry.is_regular_file()) continue;
        const auto& path = entry.path();
        files["/" + path.filename().string()] = {
            .status = 200, .body = ReadFile(path).value_or(""), .contentType = ContentType(path.extension())};
    }
    // Subfolders are skipped above, so the page must lie directly in the folder. Find counts on
    // this entry for "/".
    if (!files.contains("/index.html")) throw std::invalid_argument(folder.string() + " holds no page");
}

std::optional<HttpResponse> WebFolder::Find(const HttpRequest& request) const {
    if (request.IsPost()) return {};
    const std::string path = request.Path();
    const auto found = files.find(path == "/" ? "/index.html" : path);
    if (found == files.end()) return {};
    HttpResponse answer = found->second;
    // "/app.js?v=3" is lasting, "/app.js" is not, and the page never is.
    answer.isLasting = found->first != "/index.html" && request.url.find('?') != request.url.npos; // with a version
    return answer;
}

} // namespace pino::practice
