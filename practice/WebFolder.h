#pragma once
#include <filesystem>
#include <map>
#include <optional>
#include <string>

#include "net/Http.h"

namespace pino::practice {

// The files of one folder for browsers, read once: nothing else on the machine can be asked for.
class WebFolder {
public:
    explicit WebFolder(const std::filesystem::path& folder);
    // "/" is index.html.
    std::optional<HttpResponse> Find(const HttpRequest& request) const;

private:
    std::map<std::string, HttpResponse, std::less<>> files; // by their path
};

} // namespace pino::practice
