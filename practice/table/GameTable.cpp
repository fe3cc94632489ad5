/*
 * Drives one table of the card game by its own clock: the caller keeps calling Step, which adds
 * the time passed and then starts a round, lets a computer player act, replaces a person whose
 * time is up or ends a vote. People's requests arrive through OnRequest and computer players get
 * the table itself in TakeTurn, so both use the same methods, such as Bid and Play. Such a method
 * asks the TableRound first, sends its message only if the move is accepted, and then has Wait set
 * the times of the next turn. EndRound leads back to StartRound until no rounds are left; EndGame
 * then opens a vote on another game.
 */
#include "practice/table/GameTable.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "base/Random.h"
#include "game/cards/CardCodes.h"
#include "practice/table/ComputerPlayer.h"
#include "practice/table/RoundRecord.h"
#include "practice/table/RunningRound.h"
#include "protocol/TableRecords.h"

namespace pino::practice {

using enum ServerCommandTypes;

namespace {

// Seconds on the game's clock. The clients still show what happened while the table could go on; who acts
// earlier overtakes them.
constexpr double DEALING = 3, READING_RULES = 8, SHOWING_DABB = 7, CALLING = 10, ASKING_PLAYER = 2, GIVING_BACK = 5;
constexpr double SHOWING_TRICK = 2, SHOWING_RESULT = 13, SHOWING_LAID_AWAY = 7, SHOWING_VOTE = 3;
// People read the result for so much longer.
constexpr double READING_RESULT = 11;
// At least, for whoever comes back in his turn, or whose turn goes on because somebody else ends a pause.
constexpr double LOOKING_AROUND = 15;
// Nobody waits longer for somebody who only has to press a button.
constexpr double LONGEST_CONFIRMATION = 15, LONGEST_VOTE = 120, LONGEST_PAUSE = 300;

// The cast picks the type that the argument has in a message. It does not check the range, so the
// number must fit: 300 would become 44.
Byte ToByte(int number) {
    return static_cast<Byte>(number);
}
Short ToShort(int number) {
    return static_cast<Short>(number);
}

ByteArray WriteMelds(std::span<const MeldingType> types) {
    ByteArray bytes;
    for (const MeldingType type : types) bytes.push_back(ToByte(static_cast<int>(type)));
    return bytes;
}

// What does not exist finds no cards later.
std::vector<MeldingType> ReadMelds(const ByteArray& bytes) {
    // Only numbers below the count are cast to the enumeration. Order and duplicates stay as they
    // came; judging them is left to the round.
    std::vector<MeldingType> types;
    for (const Byte byte : bytes)
        if (byte < MELDING_TYPE_COUNT) types.push_back(static_cast<MeldingType>(byte));
    return types;
}

} // namespace

// The round knows the cards and the rules; time, points, votes and pauses are kept here. Both
// change together, so a method that moves the round on also has to set the times that belong to
// the new step.
struct GameTable::Implementation {
    // Belongs to the chair and not to a person: when somebody leaves, the points stay and only
    // isComputer changes. The computer player exists from the start, so it can take over at any
    // moment.
    struct Seat {
        bool isComputer = false;
        ComputerPlayer player;
        // On the table's time, and read only while melds are being confirmed. For a computer
        // player it is the moment it confirms, for a person the moment the table does it for him.
        double confirmsAt = 0;
        int points = 0;
        bool hasVoted = false;
        bool hasLookedBack = false; // at the last trick, since the trick before
    };
    // BETWEEN_ROUNDS also covers the time before the first round and after a vote for another
    // game. CLOSED is final: Step does nothing more in it.
    enum class Stage { BETWEEN_ROUNDS, ROUND, VOTE, CLOSED };

    // Host and clock are kept by reference, so both must outlive the table.
    ITableHost& host;
    const TableOptions options;
    const rules::TableForm form;
    const Clock& clock;
    Random random;
    std::vector<Seat> seats;
    // Empty until the first deal. A finished round stays here until the next one replaces it, so
    // whether a round is running is told by stage and not by this.
    std::optional<TableRound> round;
    // StartRound moves this on as soon as it has dealt, so during a round it already names the
    // forehand of the next one.
    int forehand;
    // Does not count the running round: of three rounds, two are left while the first is played,
    // and zero marks the last.
    int roundsLeft;

    Stage stage = Stage::BETWEEN_ROUNDS;
    // The table's own time stands still during a pause.
    double now = 0, lastFrameTime;
    double actsAt = 0;   // when a computer player takes its turn, or the table goes on
    double deadline = 0; // when a person's turn ends
    // How many warnings this turn has had: 0 for none, 1 after the one at ten seconds, 2 after the
    // one at five.
    int warnings = 0;
    // The seat that asked for the pause, or -1 when there is none.
    int pausedBy = -1;
    int pausesLeft = PAUSES;
    double pausedFor = 0;

    // Members are set in the order of their declaration, so form must stand before forehand and
    // clock before lastFrameTime. The forehand is drawn first and then one seed for each seat;
    // another order of draws would give another game for the same seed. As actsAt begins at 0, the
    // first Step deals at once.
    Implementation(ITableHost& aHost, const TableOptions& someOptions, std::uint64_t seed,
                   const Clock& aClock)
        : host(aHost),
          options(someOptions),
          form{options.players, options.rules},
          clock(aClock),
          random(seed),
          forehand(random.Below(form.players)),
          roundsLeft(options.rounds),
          lastFrameTime(clock.FrameTime()) {
        if (!form.IsPlayable() || options.rounds < 1) throw std::invalid_argument("no such table");
        for (int i = 0; i < form.players; ++i)
            seats.push_back(
                {.isComputer = options.isComputer[i], .player = ComputerPlayer(random.Engine()())});
    }

    nlohmann::json Save() const {
        // Deadlines and the clock are left out, since the times of one run mean nothing in
        // another. Restore sets them anew.
        nlohmann::json saved{{"forehand", forehand}, {"roundsLeft", roundsLeft}, {"pausesLeft", pausesLeft},
                             {"isRunning", stage == Stage::ROUND}};
        for (const Seat& seat : seats) {
            // The first push_back turns the missing entry into an array; from then on the position
            // is the seat.
            saved["points"].push_back(seat.points);
            saved["isComputer"].push_back(seat.isComputer);
        }
        if (stage == Stage::ROUND) saved["round"] = WriteRecord(round->Record());
        return saved;
    }

    void Restore(const nlohmann::json& saved) {
        // Runs after the ordinary constructor, so the seats already exist and what was drawn for
        // the forehand is overwritten. A missing key makes at() throw.
        forehand = saved.at("forehand");
        roundsLeft = saved.at("roundsLeft");
        pausesLeft = saved.at("pausesLeft");
        for (std::size_t i = 0; i < seats.size(); ++i) {
            seats[i].points = saved.at("points").at(i);
            seats[i].isComputer = saved.at("isComputer").at(i);
        }
        actsAt = now + DEALING;
        if (!saved.at("isRunning")) return;
        // The round is not stored as it stood but rebuilt from its record. It must be in place
        // before Wait, which looks at the current step.
        round = PlayAgain(ReadRoundRecord(saved.at("round").get<std::string>()));
        stage = Stage::ROUND;
        Wait(0);
        // The record holds no times for confirming. With the initial 0 the table would confirm for
        // everybody in the next Step, before people had seen the melds.
        for (Seat& seat : seats) seat.confirmsAt = now + (seat.isComputer ? 1 : LONGEST_CONFIRMATION);
    }

    const OpenRound& Open() const { return round->Open(); }
    void Broadcast(ServerCommandTypes command, TypedArray arguments = {}) {
        host.Send(-1, command, std::move(arguments));
    }
    int People() const {
        return static_cast<int>(
            std::count_if(seats.begin(), seats.end(), [](auto& seat) { return !seat.isComputer; }));
    }

    // --- Time

    // Over their cards; what everybody does soon takes less.
    double ThinkingTime() {
        // Draws anew at each call, so two calls in a row differ. A draw of 0.5 gives 0.35 seconds
        // for bids and melds and 1.65 for anything else; before the first round the slower range
        // applies.
        const bool isQuick = round && (Open().step == RoundStep::BID || Open().step == RoundStep::MELD);
        return isQuick ? 0.2 + 0.3 * random.Unit() : 0.8 + 1.7 * random.Unit();
    }

    // The next turn begins when the clients have shown what happened.
    void Wait(double seconds) {
        // Call this after the round has moved on, because the new step decides how long the turn
        // is. Example: a trick ends at 100 and is shown for 2 seconds; with 30 seconds for a card
        // the deadline is 132, while a computer player acts between 102.8 and 104.5.
        actsAt = now + seconds + ThinkingTime();
        deadline = now + seconds + (Open().step == RoundStep::PLAY ? SHORT_TURN : LONG_TURN) / 1000.0;
        warnings = 0;
    }

    void Step() {
        const double passed = clock.FrameTime() - lastFrameTime;
        // Taken over before the pause is looked at. Otherwise the first Step after a pause would
        // add its whole length to the table's time and let deadlines pass.
        lastFrameTime = clock.FrameTime();
        if (pausedBy >= 0) {
            pausedFor += passed;
            if (pausedFor >= LONGEST_PAUSE && People() > 1) Continue(pausedBy); // computer players wait
            return;
        }
        now += passed;
        switch (stage) {
            case Stage::BETWEEN_ROUNDS:
                if (now >= actsAt) StartRound();
                break;
            case Stage::ROUND:
                StepRound();
                break;
            case Stage::VOTE:
                if (now >= deadline) EndVote(VoteResultType::REJECT);
                break;
            case Stage::CLOSED:
                break;
        }
    }

    void StepRound() {
        if (Open().step == RoundStep::CONFIRM) {
            // A confirmation can end this step or even the round in the middle of the loop, so the
            // step is read again for each seat.
            for (int seat = 0; seat < form.players; ++seat)
                if (Open().step == RoundStep::CONFIRM && !Open().hasConfirmed[seat] &&
                    now >= seats[seat].confirmsAt)
                    ConfirmMelds(seat);
            return;
        }
        const int seat = Open().turn;
        // As long as nobody has bid, the table makes the opening bid for the seat whose turn it
        // is, even if a person sits there. It therefore waits for actsAt and not for the deadline.
        const bool isOpening = Open().step == RoundStep::BID && Open().bidding.Value() == 0;
        if (isOpening || seats[seat].isComputer) {
            if (now < actsAt) return;
            if (isOpening)
                Bid(seat, rules::OPENING_BID);
            else
                TakeTurn(seats[seat].player, round->SeenBy(seat), *this);
        } else if (now >= deadline) {
            // The seat becomes a computer's before the host hears of it. OnLeave also moves actsAt
            // into the future, so the new player does not act within this Step.
            OnLeave(seat);
            host.OnTimeExpired(seat);
        } else if (warnings < 1 && now >= deadline - 10) {
            // One warning per Step at most. If a slow frame jumps from twelve seconds before the
            // deadline to four, this one goes out now and the next in the following Step.
            warnings = 1;
            host.Send(seat, TEN_SECONDS_WARNING, TypedArray());
        } else if (warnings < 2 && now >= deadline - 5) {
            warnings = 2;
            host.Send(seat, FIVE_SECONDS_WARNING, TypedArray());
        }
    }

    void OnLeave(int seat) {
        // A second call for the same seat changes nothing, so a leave after expired time does no
        // more than the first.
        if (seats[seat].isComputer) return;
        seats[seat].isComputer = true;
        // The limit for a person may be far off; a computer player confirms soon. An earlier time
        // stays as it is.
        seats[seat].confirmsAt = std::min(seats[seat].confirmsAt, now + ThinkingTime());
        // The later time wins, so that the clients can still finish showing what happened last.
        actsAt = std::max(actsAt, now + ThinkingTime());
        // The seat no longer counts as a person here, so People() is 0 when the last one goes.
        // Without this, a pause could last although nobody is left to end it.
        if (pausedBy == seat || (pausedBy >= 0 && People() == 0)) Continue(pausedBy);
        // Leaving can complete a vote: when two of three people have said yes and the third goes,
        // it stands at two of two.
        if (stage == Stage::VOTE) CountVotes();
    }

    void OnReturn(int seat) {
        // Without this, the next Step would count the time asleep as time played, and the
        // returning player's turn could be over at once.
        lastFrameTime = clock.FrameTime(); // the table may have slept
        seats[seat].isComputer = false;
        if (stage != Stage::ROUND || Open().turn != seat) return;
        // The others have seen his clock run; only who was away to its end needs time to look around.
        deadline = std::max(deadline, now + LOOKING_AROUND);
        warnings = 0;
    }
    int UsedTime() const {
        const int whole = Open().step == RoundStep::PLAY ? SHORT_TURN : LONG_TURN;
        // Reckoned back from the deadline: with 12 of 30 seconds left, 18000 are used. While the
        // clients still show the last event the deadline is further off than a whole turn, and the
        // clamp gives 0.
        return std::clamp(whole - static_cast<int>((deadline - now) * 1000), 0, whole);
    }
    void RepeatQuestion(int seat) const {
        if (pausedBy >= 0) host.Send(seat, PAUSE, {ToShort(pausedBy), ToShort(pausesLeft)});
        if (stage == Stage::VOTE) return SendVotes(VoteResultType::NONE, seat);
        if (stage != Stage::ROUND) return;
        if (Open().step == RoundStep::CONFIRM) {
            // During the confirmations the turn stays with the melder, so it tells whose melds to
            // show again.
            host.Send(seat, PINO_MELD, {WriteMelds(Open().melds[Open().turn])});
            for (int other = 0; other < form.players; ++other)
                if (Open().hasConfirmed[other]) host.Send(seat, PINO_MELD_SEEN, {ToByte(other)});
        }
        if (Open().step == RoundStep::GIVE_UP) host.Send(seat, PINO_GIVE_UP, {true});
    }

    // --- The steps of a round, whoever takes them: what the rules forbid is ignored

    void StartRound() {
        stage = Stage::ROUND;
        // Counted down at the start, so EndRound can tell the last round by a zero.
        --roundsLeft;
        // Has to be read before emplace fills the round. After a vote for another game the old
        // round is still there, so the time for reading rules is not given twice.
        const bool isFirst = !round; // with the cards come the special rules, until somebody bids
        round.emplace(form, forehand, rules::ShuffleAndDeal(form, random.Engine()));
        // Each seat gets a message of its own, with nothing but its own hand.
        for (int seat = 0; seat < form.players; ++seat)
            host.Send(seat, ROUND_START, {WriteCards(round->SeenBy(seat).hand), ToByte(forehand)});
        forehand = form.Next(forehand);
        // With special rules the first turn waits 3 + 8 = 11 seconds for the clients, without them
        // or in later rounds 3.
        Wait(DEALING + (isFirst && form.rules != rules::RuleSet() ? READING_RULES : 0));
    }

    // The clients know whose turn it is, so bids and passes carry no seat.
    void Bid(int seat, int value) {
        if (!round->Bid(seat, value)) return;
        Broadcast(PINO_BID, {ToShort(value)});
        Wait(0);
    }
    void Pass(int seat) {
        if (!round->Pass(seat)) return;
        Broadcast(PINO_PASS);
        Wait(0);
    }

    void TakeDabb(int seat) {
        if (!round->TakeDabb(seat)) return;
        // The dabb is shown to everybody, not only to the one who takes it.
        Broadcast(PINO_REQUEST_DAPP, {WriteCards(Open().dabb)});
        Wait(SHOWING_DABB);
    }
    void LayAway(int seat, std::span<const CardFace> cards) {
        if (!round->LayAway(seat, cards)) return;
        // Only the fact is sent. The cards themselves become known with the result in EndRound.
        Broadcast(PINO_SEND_DAPP);
        Wait(0);
    }

    void Call(int seat, std::optional<CardFace> card) {
        if (!round->Call(seat, card)) return;
        // Calling without a card is a choice of its own and is sent without arguments; nobody has
        // to be asked then.
        if (!card) {
            Broadcast(PINO_CALLING);
            return Wait(0);
        }
        const int holder = round->CardHolder();
        Broadcast(PINO_CALLING, WriteCard<Byte>(*card).Add(ToByte(holder)));
        // The number of seats from the caller to the holder, going round. With four players,
        // caller 3 and holder 1 it is (1 - 3 + 4) % 4 = 2, so one player is asked in vain first
        // and the wait is 10 + 2 * 1 = 12 seconds.
        const int asked = (holder - seat + form.players) % form.players;
        Wait(CALLING + ASKING_PLAYER * (asked - 1));
    }
    void GiveBack(int seat, CardFace card) {
        if (!round->GiveBack(seat, card)) return;
        Broadcast(PINO_CALLING_TRADE, WriteCard<Byte>(card));
        Wait(GIVING_BACK);
    }

    void Announce(int seat, PinoGameType game) {
        if (!round->Announce(seat, game)) return;
        Broadcast(PINO_ANNOUNCEMENT, {ToByte(static_cast<int>(game))});
        Wait(0.5);
    }

    void Trade(int seat, std::span<const CardFace> cards) {
        if (!round->Trade(seat, cards)) return;
        const int receiver = Open().Partner(seat);
        // Everybody learns who gave cards to whom, but only the declarer's side sees which. The
        // others get an empty list, so not even their number shows.
        for (int each = 0; each < form.players; ++each)
            host.Send(each, PINO_TRADING,
                      {ToShort(seat), ToShort(receiver),
                       Open().IsDeclarers(each) ? WriteCards(cards) : ByteArray()});
        Wait(1);
    }

    void Meld(int seat, std::span<const MeldingType> types) {
        if (!round->Meld(seat, types)) return;
        // Sends what the round has recorded for the seat, not the list that was asked for.
        Broadcast(PINO_MELD, {WriteMelds(Open().melds[seat])});
        // The times must be set before the first confirmation, since those of an earlier meld have
        // long passed. A computer player has nothing to look at when no meld was shown and
        // confirms in the next Step.
        for (Seat& each : seats)
            each.confirmsAt = now + (!each.isComputer ? LONGEST_CONFIRMATION : types.empty() ? 0 : 0.5 + 0.5 * random.Unit());
        ConfirmMelds(seat); // the clients count the melder, who has nothing to confirm
    }
    void ConfirmMelds(int seat) {
        // Reached from the melder, from a request and from StepRound when time is up. The round
        // refuses what it does not accept, so nothing is sent for that.
        if (!round->ConfirmMelds(seat)) return;
        Broadcast(PINO_MELD_SEEN, {ToByte(seat)});
        // Until the last one has confirmed no new turn begins, so the times stay untouched.
        if (Open().step == RoundStep::CONFIRM) return;
        if (Open().step == RoundStep::OVER) return EndRound();
        if (Open().step == RoundStep::GIVE_UP) Broadcast(PINO_GIVE_UP, {true});
        Wait(0.5);
    }
    void DecideGiveUp(int seat, bool isGivenUp) {
        if (!round->DecideGiveUp(seat, isGivenUp)) return;
        if (Open().step == RoundStep::OVER) return EndRound();
        Wait(0);
    }

    void Play(int seat, CardFace card) {
        if (!round->Play(seat, card)) return;
        Broadcast(PLAY_CARD, WriteCard<Short>(card));
        // The round empties the trick once its last card has fallen. No card on the table
        // therefore means that a trick is complete; only then may everybody look back again, and
        // only then can the round be over here.
        if (!Open().trick.empty()) return Wait(0);
        for (Seat& each : seats) each.hasLookedBack = false;
        if (Open().step == RoundStep::OVER) return EndRound();
        Wait(SHOWING_TRICK);
    }

    void EndRound() {
        const OpenRound& open = Open();
        // The client reads this list by position, so the order is part of the protocol.
        TypedArray result{WriteCards(round->LaidAway()), WriteCards(open.dabb), ToShort(open.contract.bid)};
        for (int team = 0; team < form.Teams(); ++team) {
            const int score = round->Score(team);
            std::vector<MeldingType> melds;
            std::size_t members = 0;
            for (int seat = 0; seat < form.players; ++seat) {
                if (form.Team(seat) != team) continue;
                ++members;
                // Every member gets the whole score of the team: 120 points for a team of two add
                // 120 to both seats.
                seats[seat].points += score;
                melds.insert(melds.end(), open.melds[seat].begin(), open.melds[seat].end());
            }
            // Named only for the teams against a declarer who gave up. For the others a zero keeps
            // the place in the list.
            const bool hasBonus = rules::IsGiveUp(open.contract.game) && team != form.Team(open.declarer);
            result.Add(TypedArray{FloatArray(members), ShortArray(members), Value(), score, WriteMelds(melds),
                                  WriteCards(round->WonCards(team)), open.hauls[team].hasLastTrick,
                                  ToByte(hasBonus ? rules::GIVE_UP_BONUS : 0)});
        }
        // The list is longer at tables that play with trading; others end with the last team.
        if (form.rules.Has(PinoRule::TRADING))
            result.Add(TypedArray{WriteCards(round->Traded(false)), WriteCards(round->Traded(true))});
        Broadcast(END_ROUND, std::move(result));

        // Set before EndGame, which replaces it by the vote after the last round.
        stage = Stage::BETWEEN_ROUNDS;
        // With people at the table and a dabb the next deal comes after 13 + 11 + 7 = 31 seconds,
        // with computer players alone and no dabb after 13.
        actsAt = now + SHOWING_RESULT + (People() > 0 ? READING_RESULT : 0) + (open.dabb.empty() ? 0 : SHOWING_LAID_AWAY);
        if (roundsLeft == 0) EndGame();
    }

    // --- After the game

    void EndGame() {
        TableResult result;
        for (const Seat& seat : seats) result.points.push_back(seat.points);
        // People can play on during a pause, so a game may end in one. Step lets no time pass
        // then, and the vote would never reach its deadline.
        if (pausedBy >= 0) Continue(pausedBy);
        stage = Stage::VOTE;
        deadline = now + LONGEST_VOTE;
        for (Seat& seat : seats) seat.hasVoted = false;
        // The vote is fully set up before the host is told, so that it may let seats leave within
        // this call.
        host.OnGameOver(result);
        if (options.isSingleGame) {
            stage = Stage::CLOSED;
            return host.OnClosed();
        }
        // The host may have ended the vote during OnGameOver, so the stage is checked again.
        // Otherwise this sends the first count, or closes a table without people.
        if (stage == Stage::VOTE) CountVotes();
    }

    // A yes counts only while its person is still there.
    int Votes() const {
        return static_cast<int>(std::count_if(seats.begin(), seats.end(),
                                              [](auto& seat) { return !seat.isComputer && seat.hasVoted; }));
    }
    void SendVotes(VoteResultType result, int seat = -1) const {
        const VoteRestartDTO votes{options.rounds, Votes(), People(), Int(result)};
        host.Send(seat, COMMON_S_VOTE_RESTART, TypedObject{{std::string(params::RECORD), WriteRecord(votes)}});
    }
    // Another game needs the yes of all who are still there.
    void CountVotes() {
        // With nobody left both counts are 0 and seem to agree; the second look at People() makes
        // that a rejection.
        if (People() == 0 || Votes() == People()) EndVote(People() > 0 ? VoteResultType::AGREE : VoteResultType::REJECT);
        else SendVotes(VoteResultType::NONE);
    }
    void EndVote(VoteResultType result) {
        if (People() > 0) SendVotes(result);
        if (result != VoteResultType::AGREE) {
            stage = Stage::CLOSED;
            return host.OnClosed();
        }
        // Cleared only after everybody agreed, so the final points can be read during the whole
        // vote.
        for (Seat& seat : seats) seat.points = 0;
        roundsLeft = options.rounds;
        pausesLeft = PAUSES;
        stage = Stage::BETWEEN_ROUNDS;
        actsAt = now + SHOWING_VOTE;
        host.OnAnotherGame();
    }
    void Vote(int seat, bool isYes) {
        if (stage != Stage::VOTE || seats[seat].hasVoted) return;
        // A single no ends the vote for everybody, without waiting for the rest.
        if (!isYes) return EndVote(VoteResultType::REJECT);
        seats[seat].hasVoted = true;
        CountVotes();
    }

    // --- Pauses

    void Pause(int seat) {
        // The pauses belong to the whole table, not to each seat, and a running one cannot be
        // replaced. It only stops the time: moves are still accepted.
        if (pausedBy >= 0 || pausesLeft == 0 || (stage != Stage::ROUND && stage != Stage::BETWEEN_ROUNDS))
            return;
        pausedBy = seat;
        pausedFor = 0;
        // Tells how many are left after this one: the first pause of three sends 2.
        Broadcast(PAUSE, {ToShort(seat), ToShort(--pausesLeft)});
    }
    void Continue(int seat) {
        // Any seat may end a pause, not only the one that began it.
        if (pausedBy < 0) return;
        pausedBy = -1;
        // Who goes on in his own turn is ready, so his clock just runs on. Otherwise the one to
        // act gets at least 15 seconds: 4 left become 15, 20 stay 20.
        if (stage == Stage::ROUND && Open().turn != seat) {
            deadline = std::max(deadline, now + LOOKING_AROUND);
            warnings = 0;
        }
        Broadcast(CONTINUE, {ToShort(seat)});
    }

    // --- What the clients ask for

    void OnRequest(int seat, ServerCommandTypes command, const TypedArray& arguments) {
        // Messages still under way when a computer player took the seat end here.
        if (seat < 0 || seat >= form.players || seats[seat].isComputer) return;
        // All of these end with the client's message counter, which says nothing that their order does not.
        const auto expect = [&](std::size_t size) {
            // The size given is without the counter: a bid has one argument of its own, so two
            // must arrive.
            if (arguments.Size() != size + 1) throw ProtocolError("wrong number of arguments");
            arguments.Get<Short>(size);
        };
        switch (command) {
            case COMMON_C_PAUSE:
                // The comma makes the check run to its end before the right side is evaluated, so
                // no argument is read from a list of the wrong length.
                return expect(0), Pause(seat);
            case COMMON_C_CONTINUE:
                return expect(0), Continue(seat);
            case COMMON_C_VOTE_YES:
                return expect(0), Vote(seat, true);
            case COMMON_C_VOTE_NO:
                return expect(0), Vote(seat, false);
            default:
                break;
        }
        // What follows needs a round in progress; pauses and votes above also come at other times.
        if (stage != Stage::ROUND) return;
        if (pausedBy == seat && command != CHECK_LAST_TRICK) Continue(seat); // who plays on has ended his break
        switch (command) {
            case PINO_BID:
                return expect(1), Bid(seat, arguments.Get<Short>(0));
            case PINO_PASS:
                return expect(0), Pass(seat);
            case PINO_REQUEST_DAPP:
                return expect(0), TakeDabb(seat);
            case PINO_SEND_DAPP:
                return expect(1), LayAway(seat, ReadCards(arguments.Get<ByteArray>(0)));
            case PINO_CALLING:
                // The counter alone means a call without a card. With a card there are three
                // arguments.
                if (arguments.Size() == 1) return expect(0), Call(seat, {});
                return expect(2), Call(seat, ReadCard<Byte>(arguments));
            case PINO_CALLING_TRADE:
                return expect(2), GiveBack(seat, ReadCard<Byte>(arguments));
            case PINO_ANNOUNCEMENT:
                return expect(1), Announce(seat, static_cast<PinoGameType>(arguments.Get<Byte>(0, 0, 9)));
            case PINO_TRADING:
                return expect(1), Trade(seat, ReadCards(arguments.Get<ByteArray>(0)));
            case PINO_MELD:
                return expect(1), Meld(seat, ReadMelds(arguments.Get<ByteArray>(0)));
            case PINO_MELD_SEEN:
                return expect(0), ConfirmMelds(seat);
            case PINO_GIVE_UP:
                return expect(1), DecideGiveUp(seat, arguments.Get<bool>(0));
            case PLAY_CARD:
                return expect(2), Play(seat, ReadCard<Short>(arguments));
            case CHECK_LAST_TRICK:
                expect(0);
                // Once each trick: the clients show only so many messages a second.
                if (std::exchange(seats[seat].hasLookedBack, true)) return;
                return Broadcast(CHECK_LAST_TRICK, {ToShort(seat)});
            default:
                break;
        }
    }
};

GameTable::GameTable(ITableHost& host, const TableOptions& options, std::uint64_t seed, const Clock& clock)
    : implementation(std::make_unique<Implementation>(host, options, seed, clock)) {}
// The other constructor has finished when Restore runs, so the destructor still cleans up if the
// saved state makes it throw.
GameTable::GameTable(ITableHost& host, const TableOptions& options, std::uint64_t seed, const Clock& clock, const nlohmann::json& saved)
    : GameTable(host, options, seed, clock) {
    implementation->Restore(saved);
}
// Defined here because unique_ptr needs the complete Implementation to destroy it.
GameTable::~GameTable() = default;

nlohmann::json GameTable::Save() const {
    return implementation->Save();
}

void GameTable::OnRequest(int seat, ServerCommandTypes command, const TypedArray& arguments) {
    implementation->OnRequest(seat, command, arguments);
}
void GameTable::OnLeave(int seat) {
    implementation->OnLeave(seat);
}
void GameTable::OnReturn(int seat) {
    implementation->OnReturn(seat);
}
void GameTable::Step() {
    implementation->Step();
}
int GameTable::UsedTime() const {
    // Outside a round there may be no step to look at, and the deadline can be that of a vote.
    return implementation->stage == Implementation::Stage::ROUND ? implementation->UsedTime() : 0;
}
void GameTable::WriteState(TypedArray& message, int seat) const {
    std::vector<int> points;
    for (const auto& each : implementation->seats) points.push_back(each.points);
    const bool isRunning = implementation->stage == Implementation::Stage::ROUND;
    // A finished round is still kept, but must not be written as one that is running.
    WriteRunningRound(message, isRunning ? Round() : nullptr, points, seat, UsedTime());
}
void GameTable::RepeatQuestion(int seat) const {
    implementation->RepeatQuestion(seat);
}
bool GameTable::IsPaused() const {
    return implementation->pausedBy >= 0;
}
int GameTable::PausesLeft() const {
    return implementation->pausesLeft;
}
int GameTable::Points(int seat) const {
    // A seat that does not exist makes at() throw.
    return implementation->seats.at(seat).points;
}
int GameTable::RoundsLeft() const {
    return implementation->roundsLeft;
}
bool GameTable::WantsAnotherGame(int seat) const {
    // The votes are not cleared when a new game begins, so the stage has to be asked as well.
    return implementation->stage == Implementation::Stage::VOTE && implementation->seats.at(seat).hasVoted;
}
const TableRound* GameTable::Round() const {
    // Points into the table: the next deal puts another round in its place.
    return implementation->round ? &*implementation->round : nullptr;
}

} // namespace pino::practice
