#pragma once
#include <memory>
#include <vector>

#include "base/Clock.h"
#include "base/Random.h"
#include "practice/People.h"

namespace pino::practice {

class Lobby;
struct TableTerms;

// They open tables, join, change their minds and start games among themselves, one after the other and not
// faster than people would.
class ComputerPlayers {
public:
    ComputerPlayers(People& people, const Clock& clock, Random& random, int count);

    void Step(Lobby& lobby);
    // Does at once what would take some minutes.
    void Populate(Lobby& lobby);
    // Somebody free who suits the terms; when there is none, somebody new comes.
    Player& Find(const Lobby& lobby, const TableTerms& terms);
    // Nobody when a clan plays among itself and none of its members is free.
    Player* FindGuest(const Lobby& lobby, const TableTerms& terms);
    std::size_t Count() const { return players.size(); }

private:
    Player* FindFree(const Lobby& lobby, const TableTerms& terms, bool needsPremium = false);
    Player& Add(double skill);
    void Move(Lobby& lobby);
    TableTerms ThinkUpTerms();

    People& people;
    const Clock& clock;
    Random& random;
    std::vector<std::unique_ptr<Player>> players;
    double nextMove = 0;
};

} // namespace pino::practice
