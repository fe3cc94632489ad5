/*
 * Lets the computer players take part in the clans. At the start it founds a few clans when the
 * book holds none; after that the desk calls `Step`, which looks about once a second for
 * applications, invitations, requests and talk that wait for a computer player. Less often it
 * stirs the clan of somebody who is online and not playing. Actions that a person could take as
 * well go through `Clans` and its rules, which throw, and the news is then sent from here because
 * no client will report it.
 */
#include "practice/clans/ClanLife.h"

#include <algorithm>

#include "practice/House.h"

namespace pino::practice {

namespace {

constexpr int thinkingTime = 8; // seconds
constexpr int fewMembers = 8;   // what a player's clan grows to by itself

constexpr std::pair<const char*, const char*> talk[]{{"Wer hat heute Abend Zeit für eine Partie?", "Who has time for a game tonight?"},
                                                     {"Gestern hatte ich zweimal hintereinander acht Asse!", "Yesterday I held eight aces twice in a row!"},
                                                     {"Schön, dass hier etwas los ist.", "Nice to see some life in here."},
                                                     {"Ich bin dabei!", "Count me in!"},
                                                     {"Viel Glück euch allen!", "Good luck to all of you!"}};

// `members` counts the leader too. `chips` is what the bank starts with.
struct FirstClan {
    const char *name, *tag, *biography, *status;
    ClanFocus focus;
    int members, chips;
};
// The order matters: `Settle` stops at the first clan that doesn't fit, and those after it are not
// tried.
constexpr FirstClan firstClans[]{
    {"Trumpf und Tee", "TEE", "Jeden Abend um acht, mit einer Kanne Tee. Neue sind herzlich willkommen.", "Heute Abend gibt es Kuchen!",
     ClanFocus::CLUB_HOUSE, 9, 2400},
    {"The Lucky Dabb", "DABB", "We play for fun and never count the losses.", "Welcome to all new members!", ClanFocus::FUN, 8, 1750},
    {"Herzdamen und Buben", "HDB", "Freunde seit der ersten Karte.", "", ClanFocus::FRIENDSHIP, 6, 900},
    {"Royal Marriage", "KQ", "Serious players who meld before breakfast.", "Training on Sunday at six.", ClanFocus::COMPETITION, 8, 5200},
    {"Stammtisch Isartal", "ISAR", "Für alle zwischen Wolfratshausen und München.", "", ClanFocus::LOCAL_GROUP, 7, 1300}};

} // namespace

ClanLife::ClanLife(House& aHouse, Clans& theClans)
    : house(aHouse), clans(theClans), book(clans.Book()), random(house.options.seed + 1) {
    if (book.All().empty() && !house.people.Computers().empty()) Settle();
    // `ComputersIn` goes by `account->clan.id`, so this has to come after the founding and before
    // the first step.
    for (const Player* computer : house.people.Computers())
        book.Complete(*computer->account);
    // Some computer players only come when a table lacks one: those of the last run are not here to be answered.
    for (const auto& letter : book.Applications())
        if (!house.people.AccountOf(letter.uid)) book.DropApplication(letter.cid, letter.uid);
    house.desk.OnStep(this, &ClanLife::Step);
}

// They have been here for a while.
void ClanLife::Settle() {
    std::size_t next = 0;
    const auto& computers = house.people.Computers();
    house.database.Transact([&] {
        for (const FirstClan& first : firstClans) {
            // At least a third of the computer players stay without a clan and can apply later.
            // With 30 of them 20 may be used: the first two clans take 17, the third would make it
            // 23 and ends the loop.
            if (next + std::size_t(first.members) > computers.size() * 2 / 3) break;
            const int cid = book.Found(first.name, first.tag, Clans::Config().memberSlotsDefault);
            for (int i = 0; i < first.members; ++i)
                book.SetRole(cid, computers[next++]->uid,
                             i == 0  ? ClanRole::LEADER
                             : i < 3 ? ClanRole::OFFICER
                                     : ClanRole::MEMBER);
            const std::string leader = book.MembersOf(cid).front().uid;
            ClanBook::Clan clan = *book.Find(cid);
            clan.data.foundationDate = house.clock.Now() - std::chrono::hours(24 * (400 + random.Below(1500)));
            clan.data.focus = first.focus;
            clan.data.biography = first.biography;
            clan.data.status = first.status;
            clan.data.statusPlayerName = house.people.AccountOf(leader)->name;
            clan.data.statusDate = house.clock.Now() - std::chrono::hours(5 + random.Below(60));
            clan.data.isLeagueSubscriptionActive = true;
            clan.data.leagueEnd = std::chrono::duration<double>((house.clock.Now() + std::chrono::days(30)).time_since_epoch()).count();
            book.Save(clan);
            // Without `isPaidByPlayer` the bank gets its chips and no player loses any.
            std::ignore = book.Book(Ledger::NewKey("clan"), cid, leader, first.chips, ClanBooking::DONATION);
        }
    });
}

bool ClanLife::HasSeen(std::int64_t written) const {
    // Counted from the second it was written: what came at 1000 is left alone until 1008.
    return house.clock.Now() >= Clock::WallTime(std::chrono::seconds(written + thinkingTime));
}

// Who plays today.
bool ClanLife::IsComputer(const std::string& uid) const {
    const Player* player = house.people.Find(uid);
    return player && player->IsComputer();
}

void ClanLife::Step() {
    const double now = house.clock.RealTime();
    if (now < nextLook) return;
    nextLook = now + 1;
    AnswerApplications();
    AnswerInvitations();
    AnswerRequests();
    AnswerTalk();
    if (now < nextDeed) return;
    // 60 to 179 seconds, set before the loop, so the wait starts anew even when nobody is there to
    // see a deed.
    nextDeed = now + 60 + random.Below(120);
    // Only where somebody sees it: whoever plays is left in peace.
    for (const Player* player : house.people.Online()) {
        if (player->IsPlaying()) continue;
        const auto own = book.OwnClanOf(player->uid);
        // Caught inside the loop, so that a refusal in one clan doesn't keep the others from their
        // turn.
        try {
            if (own) DoSomething(own->cid);
        } catch (const BackendErrorType) { // he is a guest there, or has too little
        }
    }
}

void ClanLife::AnswerApplications() {
    for (const auto& letter : book.Applications()) {
        if (!HasSeen(letter.written)) continue;
        const auto members = book.MembersOf(letter.cid);
        const auto clan = book.Find(letter.cid);
        // `MembersOf` begins with the strongest role, so the front is the leader. A computer
        // leader who isn't here today answers nothing either.
        if (!clan || members.empty() || !IsComputer(members.front().uid)) continue; // people decide for themselves
        const std::string& leader = members.front().uid;
        // Whoever has a clan of his own can only come as a guest: `Invite` would throw for a
        // second membership.
        const ClanRole role = book.OwnClanOf(letter.uid) ? ClanRole::GUEST : ClanRole::MEMBER;
        bool isInvited = true;
        try {
            clans.Invite(leader, letter.uid, role);
        } catch (const BackendErrorType) {
            isInvited = false;
        }
        // Dropped whether the invitation worked or not; otherwise the same letter would be tried
        // again at the next look.
        book.DropApplication(letter.cid, letter.uid);
        if (isInvited) clans.TellInvitation(letter.cid, leader, letter.uid);
        else clans.TellRefusal(letter.uid);
        clans.TellChange(letter.cid);
        clans.TellApplications(letter.cid);
    }
}

void ClanLife::AnswerInvitations() {
    for (const auto& letter : book.Invitations()) {
        if (!IsComputer(letter.uid) || !HasSeen(letter.written)) continue;
        try {
            clans.Join(letter.uid, letter.cid);
            clans.TellChange(letter.cid);
        } catch (const BackendErrorType) {
            // `Join` clears the letter when it succeeds. After a refusal, say because the clan is
            // full, it has to go here or it would come up every second.
            book.DropInvitation(letter.cid, letter.uid);
        }
    }
}

void ClanLife::AnswerRequests() {
    for (const auto& [request, uid] : book.OpenRequests()) {
        // Each gets up to 19 seconds more, always the same for his uid within a run, so that not
        // all give at once. With a remainder of 7, a request written at 1000 is answered from 1015
        // on.
        if (!IsComputer(uid) || !HasSeen(request.written + std::int64_t(std::hash<std::string>()(uid) % 20))) continue;
        try {
            clans.Donate(*house.people.AccountOf(uid), request.cid, request.amount, request.id);
        } catch (const BackendErrorType) { // he has too little
            // `Donate` answers the request within the transaction that has just failed, so it is
            // still open and would be tried without end.
            book.Answer(request.id, uid);
        }
        clans.TellChange(request.cid);
        return; // one after the other
    }
}

std::vector<Player*> ClanLife::ComputersIn(int cid) const {
    std::vector<Player*> computers;
    std::ranges::copy_if(house.people.Computers(), std::back_inserter(computers),
                         [cid](const Player* computer) { return computer->account->clan.id == cid; });
    return computers;
}

void ClanLife::AnswerTalk() {
    // `OnChat` enters the clan and the time. `Talk` speaks through `Say`, not through `OnChat`, so
    // an answer never starts another wait. A clan without computer members loses its entry in
    // silence.
    std::erase_if(clans.waitingForAnswer, [this](const auto& waiting) {
        const auto& [cid, time] = waiting;
        if (house.clock.RealTime() < time) return false;
        Talk(cid);
        return true;
    });
}

void ClanLife::Talk(int cid) {
    const auto members = ComputersIn(cid);
    if (members.empty()) return;
    // Goes round the list over all clans together: after the fifth line comes the first again.
    const auto& [german, english] = talk[said++ % std::size(talk)];
    clans.Say(cid, *members[std::size_t(random.Below(int(members.size())))]->account,
              [&](const Account& reader) { return reader.language == "de" ? german : english; });
}

void ClanLife::DoSomething(int cid) {
    const std::vector<Player*> members = ComputersIn(cid), free = ComputersIn(0);
    // Needs a list that isn't empty; both uses check that first.
    const auto one = [&](const std::vector<Player*>& all) { return all[std::size_t(random.Below(int(all.size())))]; };
    const auto clan = book.Find(cid);
    // Grows to eight members, or to its slots if these are fewer, and by one applicant at a time:
    // while an application is open nobody else applies.
    const bool isSmall = clan->data.members < std::min(fewMembers, clan->data.memberSlots) && clan->data.numApplications == 0;
    // A small clan gets an applicant in half of the cases, and talk or a donation in a quarter
    // each. Any other clan gets talk or a donation, half and half.
    if (isSmall && !free.empty() && random.Below(2) == 0) {
        const std::string who = one(free)->uid;
        // `Apply` would throw for somebody who is already invited here.
        if (std::ranges::any_of(book.InvitationsOf(who), [&](const auto& letter) { return letter.cid == cid; })) return;
        clans.Apply(who, cid);
        clans.TellApplications(cid);
    } else if (random.Below(2) == 0) {
        Talk(cid);
    } else if (!members.empty()) {
        // 5 to 50 chips in steps of five. The 0 says that no request is being answered.
        clans.Donate(*one(members)->account, cid, 5 * (1 + random.Below(10)), 0);
        clans.TellChange(cid);
    }
}

} // namespace pino::practice
