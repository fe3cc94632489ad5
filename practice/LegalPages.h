#pragma once
#include <string_view>

namespace pino {

// The pages behind a client's legal links, "/de/legal/terms"; empty when there is no such page.
std::string_view LegalPage(std::string_view path);

} // namespace pino
