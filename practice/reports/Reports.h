#pragma once
#include <deque>
#include <nlohmann/json.hpp>

#include "practice/Desk.h"

namespace pino::practice {

struct House;

// What clients tell on their own: errors and statistics.
class Reports {
public:
    explicit Reports(House& house);

    struct Entry {
        int category;
        std::string trace;
    };
    const std::deque<Entry>& Log() const { return log; } // the last ones

    const std::deque<nlohmann::json>& Notes() const { return notes; } // the last statistics, as they came

    // What players write to those who run the service, about others or about what is wrong.
    struct Complaint {
        std::string from = {}, about = {}, text = {}, mail = {};
        int pictures = 0;
    };
    const std::deque<Complaint>& Complaints() const { return complaints; }
    const std::vector<std::string>& LastPictures() const { return lastPictures; } // of the last report, as files

private:
    void Forget(const std::string& uid);
    void Write(const GatewayRequest& request, nlohmann::json& answer);
    void TakeNote(const GatewayRequest& request, nlohmann::json& answer);
    void OnRevenue(const GatewayRequest& request, nlohmann::json& answer);

    void OnPlayer(Player& player, const TypedArray& arguments);
    void OnLetter(const GatewayRequest& request, nlohmann::json& answer);
    void OnReport(const GatewayRequest& request, nlohmann::json& answer);
    void Keep(Complaint complaint);

    std::deque<Entry> log;
    std::deque<nlohmann::json> notes;
    std::deque<Complaint> complaints;
    std::vector<std::string> lastPictures;
};

} // namespace pino::practice
