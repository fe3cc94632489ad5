#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/table/TableData.h"
#include "practice/Player.h"
#include "practice/table/QuickGame.h"

namespace pino::practice {

class TableRoom;

// What whoever opens a table decides.
struct TableTerms {
    int rounds = 3;
    int seats = 3;
    int requiredSkill = 0;
    int requiredTrust = 0; // in percent
    std::vector<int> rules{};
    int stake = 0;
    GamePrivacy privacy = GamePrivacy::PUBLIC;
    int clan = 0; // whose members play among themselves

    pino::rules::RuleSet RuleSet() const { return pino::rules::RuleSet::FromNumbers(rules); }
    // "[1, 6]"
    std::string RulesText() const;
    void ReadRules(const std::string& text); // "1,6"; throws a ProtocolError for what is no rule
};

struct Table;

// Whoever has put people to a table that they did not choose: a tournament.
class IMatch {
public:
    virtual ~IMatch() = default;
    virtual void OnMatchOver(Table& table, const std::vector<int>& points) = 0; // by seat
    virtual void OnMatchLeft(const Player& player, bool isOnPurpose) = 0;        // before it was over
    virtual void OnMatchResumed(Player& player) = 0;                             // by whoever had left it by mishap
    virtual void ReturnFromMatch(Player& player) = 0;                            // who has seen the result
};

// A table waits, listed, until all seats are taken; then it plays, unlisted, until it ends.
struct Table {
    // Somebody who would like to join a private table.
    struct Request {
        Player* asker;
        double end;    // refused when the host has not answered by then
        double answer; // when a computer player answers
    };

    int id = 0;
    TableTerms terms;
    std::vector<Player*> players;
    std::vector<Request> requests;
    // Waiting: when the next computer player comes to people, or when the full table starts. Playing without
    // people: when it ends.
    double nextMove = 0;
    double computersFrom = 0; // until then people wait for people
    bool isPlaying = false;
    std::unique_ptr<TableRoom> room; // while people play
    std::optional<QuickGame> unseen; // where none do, at the end
    IMatch* match = nullptr;         // none at most tables

    Player& Host() const { return *players.front(); }
    bool IsFull() const { return int(players.size()) >= terms.seats; }
    bool HasPeople() const;
};

} // namespace pino::practice
