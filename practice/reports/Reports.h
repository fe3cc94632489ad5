#pragma once
#include <deque>

#include "practice/Desk.h"

namespace pino::practice {

struct House;

// What clients tell on their own: errors, and statistics that nobody keeps here.
class Reports {
public:
    explicit Reports(House& house);

    struct Entry {
        int category;
        std::string trace;
    };
    const std::deque<Entry>& Log() const { return log; } // the last ones

private:
    void Write(const GatewayRequest& request, nlohmann::json& answer);
    void TakeNote(const GatewayRequest&, nlohmann::json&) {}

    std::deque<Entry> log;
};

} // namespace pino::practice
