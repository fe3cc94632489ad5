#pragma once
#include "practice/Desk.h"

namespace pino::practice {

struct House;

// The pages behind a client's legal links, "/de/legal/terms".
class Legal {
public:
    explicit Legal(House& house);

private:
    Desk::Http Answer(const HttpRequest& request);
};

} // namespace pino::practice
