#pragma once
#include "base/Random.h"
#include "practice/clans/Clans.h"

namespace pino::practice {

// The computer players' part in the clans: they found the first clans, let people in, follow invitations, apply and donate.
class ClanLife {
public:
    ClanLife(House& house, Clans& clans);

private:
    void Settle();
    void Step();
    void AnswerApplications();
    void AnswerInvitations();
    void AnswerRequests();
    void AnswerTalk();
    void Talk(int cid);
    std::vector<Player*> ComputersIn(int cid) const;
    void DoSomething(int cid);
    bool IsComputer(const std::string& uid) const;
    bool HasSeen(std::int64_t written) const; // computer players need a moment

    House& house;
    Clans& clans;
    ClanBook& book;
    Random random;
    std::size_t said = 0; // of what they talk about
    double nextLook = 0, nextDeed = 0;
};

} // namespace pino::practice
