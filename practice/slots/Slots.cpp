#include "practice/slots/Slots.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "practice/House.h"
#include "protocol/TableRecords.h"

namespace pino::practice {

namespace {

using enum SlotMachineIcon;

constexpr int stakes[] = {1, 5, 10, 50, 100, 500, 1000, 5000};
constexpr int givenStake = 10; // of free spins that were not won
constexpr int bonusSpins = 10;
constexpr int leastRounds = 10; // of Pinochle
constexpr int companions = 3;

struct Symbol {
    SlotMachineIcon icon;
    int frequency;  // of 38
    int two, three; // what so many of them pay; 0: nothing
};
constexpr Symbol symbols[] = {{CHERRY, 6, 2, 10},  {WATERMELON, 4, 2, 20}, {BANANA, 5, 1, 12},
                              {LIME, 5, 1, 12},    {BAR, 4, 2, 40},        {DOLLAR, 3, 4, 60},
                              {DIAMOND, 3, 5, 120}, {SEVEN, 2, 15, 250},    {BONUS, 6, 0, 0}};

int StakeIndex(int stake) {
    const auto found = std::ranges::find(stakes, stake);
    return found == std::end(stakes) ? -1 : static_cast<int>(found - stakes);
}

TypedArray Paytable() {
    TypedArray table;
    const auto add = [&](int count, SlotMachineIcon icon, int payout) {
        table.Add(TypedArray{Int(count), ToSlotMachineString(icon), double(payout)});
    };
    for (const Symbol& symbol : symbols) {
        if (symbol.two) add(2, symbol.icon, symbol.two);
        add(3, symbol.icon, symbol.three);
    }
    return table;
}

TypedArray Reel(const std::vector<SlotMachineIcon>& strip) {
    UtfArray letters;
    for (const SlotMachineIcon icon : strip) letters.push_back(ToSlotMachineString(icon));
    return {nullptr, nullptr, nullptr, std::move(letters)};
}

} // namespace

int PayoutOf(const std::vector<SlotMachineIcon>& line) {
    int best = 0;
    for (const Symbol& symbol : symbols) {
        const auto count = std::ranges::count(line, symbol.icon);
        best = std::max(best, count == 3 ? symbol.three : count == 2 ? symbol.two : 0);
    }
    return best;
}

Slots::Slots(House& aHouse) : house(aHouse), random(house.options.seed), room(house.people.NewRoom("slots")) {
    house.database.Build("slots", {"CREATE TABLE slots (uid TEXT, stake INTEGER, spins INTEGER NOT NULL, "
                                   "PRIMARY KEY (uid, stake))"});
    house.desk.OnWelcome(this, &Slots::Welcome);
    house.desk.OnMessage(ServerCommandTypes::MINISLOTS_INIT, this, &Slots::Enter);
    house.desk.OnMessage(ServerCommandTypes::MINISLOTS_PLAY, this, &Slots::Play);
    house.desk.OnMessage(ServerCommandTypes::MINISLOTS_C_SET_RESULT, this, &Slots::SetNextLine);
    house.desk.OnRoomLeft(this, &Slots::OnRoomLeft);
    house.desk.OnLeave(this, &Slots::Forget);
    house.desk.OnStep(this, &Slots::Step);
}

void Slots::Welcome(const Account&, nlohmann::json& answer) {
    answer["config"]["minislots"] = {{"enabled", int(switches.isOn)}};
}

// --- Free spins

Slots::FreeSpins Slots::NextFreeSpins(const std::string& uid) const {
    const int all = int(house.ledger.Balance(uid, goods::SPINS));
    auto won = house.database.Query("SELECT stake, spins, SUM(spins) OVER () FROM slots WHERE uid = ? AND spins > 0 ORDER BY stake DESC", uid);
    if (!won.Next()) return {all, all ? givenStake : 0};
    const int stake = int(won.Number(0)), given = all - int(won.Number(2));
    return {int(won.Number(1)) + (stake == givenStake ? given : 0), stake};
}

void Slots::AddWonSpins(const std::string& uid, int stake, int change) {
    house.database.Run("INSERT OR IGNORE INTO slots VALUES (?, ?, 0)", uid, stake);
    house.database.Run("UPDATE slots SET spins = MAX(0, spins + ?) WHERE uid = ? AND stake = ?", change, uid, stake);
}

// --- At the machine

void Slots::Enter(Player& player, const TypedArray&) {
    if (!switches.isOn) throw Refusal(ServerCommandTypes::MINISLOTS_UNAVAILABLE);
    if (player.IsPlaying()) throw Refusal(ServerErrorType::LOBBY_MISMATCH);
    InviteComputers();
    const auto [guest, isNew] = guests.try_emplace(player.uid);
    guest->second.lastSpin = house.clock.RealTime();
    if (!(player.room == room)) house.people.Move(player, room);
    if (isNew) Tell(player.uid, ServerCommandTypes::MINISLOTS_PLAYER_JOIN, TypedArray{Value(player.Info(house.clock))});

    TypedArray reels, players, machine;
    std::vector<Line>& shown = shownReels[player.uid];
    while (shown.size() < 3) {
        const Line strip = Draw();
        const bool isOther = std::ranges::none_of(shown, [&](const Line& known) { return known[1] == strip[1]; });
        if (isOther) shown.push_back(strip); // three different ones in the middle: nothing has been won yet
    }
    for (const Line& strip : shown) reels.Add(Reel(strip));
    for (const auto& [uid, other] : guests)
        if (const Player* there = house.people.Find(uid))
            players.Add(there->Info(house.clock))
                .Add(TypedArray{Int(house.clock.RealTime() - other.lastSpin), Int(other.score)});
    machine.Add(std::move(reels));
    for (int i = 0; i < 7; ++i) machine.Add(nullptr);
    machine.Add(Paytable());
    const FreeSpins spins = NextFreeSpins(player.uid);
    TypedArray answer;
    answer.Add(std::move(machine)).Add(std::move(players)).Add(TypedArray{Int(spins.count), Int(spins.stake)});
    if (switches.answers) player.Send(ServerCommandTypes::MINISLOTS_INIT, std::move(answer));
}

// For administrators.
void Slots::SetNextLine(Player& player, const TypedObject& parameters) {
    const std::string line = ReadRecord<SingleStringDTO>(parameters.Get<Record>(params::RECORD)).data;
    if (!player.account->isAdmin || line.size() != 3 || line.find_first_not_of("ABCEFGHIX") != line.npos) throw Refusal(NOT_OFFERED);
    switches.nextLine = line;
}

void Slots::Play(Player& player, const TypedArray& arguments) {
    const int stake = arguments.Get<Int>(0), index = StakeIndex(stake);
    const bool isFree = arguments.Get<bool>(1);
    const FreeSpins before = NextFreeSpins(player.uid);
    const bool isWaiting = std::ranges::count(late, player.uid, &LateAnswer::uid) > 0;
    if (!switches.isOn || isWaiting || !(player.room == room) || index < 0 || player.account->roundsPlayed < leastRounds ||
        (isFree && (before.count == 0 || before.stake != stake)))
        throw Refusal(ServerCommandTypes::MINISLOTS_UNAVAILABLE);

    const Line line = switches.nextLine.empty() ? Draw() : ToSlotMachineIcons(std::exchange(switches.nextLine, {}));
    const int payout = PayoutOf(line) * stake;
    const bool isBonus = std::ranges::count(line, BONUS) == 3;
    const std::string& uid = player.uid;
    house.database.Transact([&] {
        // The stake goes first: nobody pays it out of what he wins by it.
        std::vector<Booking> bookings{isFree ? Booking{uid, goods::SPINS, -1} : Booking{uid, goods::CHIPS, -stake}};
        if (payout) bookings.push_back({uid, goods::CHIPS, payout});
        if (isBonus) bookings.push_back({uid, goods::SPINS, bonusSpins});
        if (!house.ledger.Book(Ledger::NewKey("slots"), bookings)) throw Refusal(ServerCommandTypes::NOT_ENOUGH_CHIPS);
        if (isFree) AddWonSpins(uid, stake, -1);
        if (isBonus) AddWonSpins(uid, stake, bonusSpins);
    });

    Guest& guest = guests[uid];
    guest.lastSpin = house.clock.RealTime();
    guest.score += payout;
    if (payout) Tell(uid, ServerCommandTypes::MINISLOTS_PLAYER_SCORES, {player.Name(), Int(payout)});

    // The client has counted this spin. It hears what is new, and of the next ones when these are used up.
    const FreeSpins after = NextFreeSpins(uid);
    const int known = after.stake == before.stake ? before.count - int(isFree) : 0;
    const int added = after.count - known;
    TypedArray answer{TypedArray{Spin(line, shownReels[uid]), ToSlotMachineString(line), nullptr, nullptr, nullptr, Int(payout), isBonus,
                                 isBonus},
                      Int(player.account->chips), Short(added), Int(added ? StakeIndex(after.stake) : 0)};
    if (!switches.answers) return;
    if (switches.delay > 0)
        late.push_back({uid, house.clock.RealTime() + switches.delay, std::move(answer)});
    else
        player.Send(ServerCommandTypes::MINISLOTS_PLAY, std::move(answer));
}

Slots::Line Slots::Draw() {
    Line line;
    for (int i = 0; i < 3; ++i) {
        int place = random.Below(38);
        for (const Symbol& symbol : symbols) {
            place -= symbol.frequency;
            if (place >= 0) continue;
            line.push_back(symbol.icon);
            break;
        }
    }
    return line;
}

// The reels run as long as their strips are. When two are alike the last one takes its time.
TypedArray Slots::Spin(const Line& line, std::vector<Line>& shown) {
    const bool isExciting = line[0] == line[1] && (line[0] == BONUS || PayoutOf(Line(3, line[0])) >= 40);
    const int lengths[] = {12, 16, isExciting ? 30 : 20};
    TypedArray reels;
    shown.clear();
    for (int i = 0; i < 3; ++i) {
        Line strip;
        while (int(strip.size()) < lengths[i]) std::ranges::copy(Draw(), std::back_inserter(strip));
        strip.resize(lengths[i]);
        strip[lengths[i] - 2] = line[i];
        reels.Add(Reel(strip));
        shown.emplace_back(strip.rbegin(), strip.rbegin() + 3);
    }
    return reels;
}

// --- The others

void Slots::Tell(const std::string& uid, ServerCommandTypes command, const TypedArray& arguments) {
    for (Player* other : house.people.In(room))
        if (other->uid != uid) other->Send(command, arguments);
}

void Slots::OnRoomLeft(Player& player, const SocketRoom& left) {
    if (left == room) Forget(player);
}

void Slots::InviteComputers() {
    const auto& computers = house.people.Computers();
    for (std::size_t i = 0; i < computers.size() && guests.size() < companions; ++i)
        guests.try_emplace(computers[i]->uid, Guest{.lastSpin = house.clock.RealTime()});
}

void Slots::Step() {
    const double now = house.clock.RealTime();
    std::erase_if(late, [&](LateAnswer& one) {
        if (one.time > now) return false;
        if (Player* player = house.people.Find(one.uid))
            player->Send(ServerCommandTypes::MINISLOTS_PLAY, std::move(one.answer));
        return true;
    });
    for (auto& [uid, guest] : guests) {
        const Player* player = house.people.Find(uid);
        if (!player || !player->IsComputer() || guest.nextSpin > now) continue;
        const bool isFirst = std::exchange(guest.nextSpin, now + 4 + 12 * random.Unit()) == 0;
        const int payout = isFirst ? 0 : PayoutOf(Draw()) * stakes[1 + player->account->level % 3];
        guest.lastSpin = now;
        if (!payout) continue;
        guest.score += payout;
        Tell(uid, ServerCommandTypes::MINISLOTS_PLAYER_SCORES, {player->Name(), Int(payout)});
    }
}

} // namespace pino::practice
