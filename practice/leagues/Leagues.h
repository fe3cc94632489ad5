#pragma once
#include <chrono>
#include <nlohmann/json_fwd.hpp>
#include <string>

#include "practice/Desk.h"

namespace pino::practice {

class Clans;
class Lobby;
struct House;

// Ranks all who have played, by what they have reached in a month or in a quarter.
class Leagues {
public:
    Leagues(House& house, Lobby& lobby, Clans& clans);

    // In the quarter that begins with this month, as clients read a champion; empty when no clan has played.
    TypedArray BestClan(std::chrono::year_month first) const;

private:
    using Json = nlohmann::json;
    enum Kind { SCORE = 0, SKILL = 2, CHIPS = 3 }; // of ranking, as clients number them

    static const char* RankingOf(int kind);

    void OnGamePlayed(const PlayedGame& game);
    void Step();
    void GetPage(const GatewayRequest& request, Json& answer);
    void GetMyPage(const GatewayRequest& request, Json& answer);
    void GetHallOfFame(const GatewayRequest& request, Json& answer);

    void BeginPast();
    // Who looks first in a month finds that the league has begun.
    void Begin();
    int ThisMonth() const;
    // Or the page on which somebody is found.
    void WritePage(Json& answer, int kind, int page, const std::string& wanted = {});
    Json Row(const std::string& uid, const std::string& name) const;
    // The period's score, as the profile shows it.
    void Complete(Account& account) const;

    // --- Clans

    void GetClanHall(int cid, bool isInternal, Json& answer) const;
    void RankClans(Json& answer, int page);
    void GetClanMembers(const GatewayRequest& request, Json& answer);
    void BuyTicket(const GatewayRequest& request, Json& answer);
    void EndSubscription(const GatewayRequest& request, Json& answer);
    bool HasTicket(int cid) const;
    bool IsLedByComputer(int cid) const;
    void RenewTickets(); // that are over
    void StopTickets(int cid);
    void KeepClanResults() const; // of quarters that are over
    bool PayTicket(int cid, const std::string& uid);
    Json ClanRow(int cid) const;

    House& house;
    Lobby& lobby;
    Clans& clans;
    int currentQuarter; // that all who are here have their score of
    double nextRenewal = 0;
};

} // namespace pino::practice
