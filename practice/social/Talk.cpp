/*
 * Carries private letters and table phrases between players and lets computer players join in. A
 * letter goes straight to a receiver who is there; otherwise it waits in the database until he
 * arrives or the next letter reaches him. What computer players say is put into planned with a
 * time, and Step sends it when that has come.
 */
#include "practice/social/Talk.h"

#include "base/Encoding.h"
#include "practice/House.h"
#include "practice/lobby/Table.h"
#include "protocol/TableRecords.h"

namespace pino::practice {

namespace {

// In UTF-16 units, as FirstUtf16 cuts; a longer letter is shortened, not refused.
constexpr std::size_t longest = 500;
constexpr int phrases = 6; // at the table
// What the sender hears instead of an answer.
enum Notice : Short { OFFLINE, IGNORES, SAME_ROOM };

// The first is the greeting, the others are used in turn. Both languages need equally many,
// because ThinkUpAnswer takes the count from the English ones.
constexpr const char* answersDe[]{"Hallo! Schön, von dir zu lesen.", "Gleich, ich spiele noch diese Runde zu Ende.",
                                  "Spielst du heute noch eine Partie?", "Da sagst du was!", "Gute Karten wünsche ich dir!",
                                  "Haha, genau so ging es mir gestern mit meinem Blatt auch."};
constexpr const char* answersEn[]{"Hello! Nice to hear from you.", "One moment, I am finishing this round.",
                                  "Will you play another game today?", "So true!", "I wish you good cards!",
                                  "Haha, my hand was just like that yesterday."};

} // namespace

Talk::Talk(House& aHouse) : house(aHouse), random(aHouse.options.seed) {
    house.database.Build("letters", {"CREATE TABLE letters (id INTEGER PRIMARY KEY, uid TEXT NOT NULL, sender TEXT NOT NULL,"
                                     " name TEXT NOT NULL, text TEXT NOT NULL)"});
    house.desk.OnStep(this, &Talk::Step);
    house.desk.OnArrive(this, &Talk::HandOverLetters);
    house.desk.OnMessage(ServerCommandTypes::PRIVATE_MESSAGE, this, &Talk::OnPrivateMessage);
    house.desk.OnMessage(ServerCommandTypes::COMMON_C_QUICK_CHAT, this, &Talk::OnQuickChat);
    house.desk.OnRoomMessage(this, &Talk::OnRoomMessage);
}

void Talk::Write(std::string from, std::string to, std::string text) {
    // Chance varies the pause: a draw of 0.5 makes it 3.5 seconds. The phrase keeps its default of
    // -1, by which Step knows a letter.
    planned.push_back({house.clock.RealTime() + 2 + 3 * random.Unit(), std::move(from), std::move(to), std::move(text)});
}

void Talk::Step() {
    const double now = house.clock.RealTime();
    // What is due leaves planned before any of it is sent, so it goes out once and the loop below
    // does not depend on planned staying as it is.
    std::vector<Letter> due;
    std::erase_if(planned, [&](const Letter& letter) {
        if (letter.time <= now) due.push_back(letter);
        return letter.time <= now;
    });
    for (const Letter& letter : due) {
        Player *from = house.people.Find(letter.from), *to = house.people.Find(letter.to);
        // Looked up only now, since either may have left or begun to ignore the other in the
        // meantime. The letter is then dropped, not kept for the next visit.
        if (!from || !to || house.relations.Ignores(to->uid, from->uid)) continue;
        if (letter.phrase < 0)
            Deliver(*from, *to, letter.text);
        else if (from->table == to->table)
            SayPhrase(*from, letter.phrase);
    }
}

// --- At the table

void Talk::OnRoomMessage(Player& player, const std::string& text) {
    const SocketEventData message{.user = {player.account->uid, player.Name()}, .message = std::string(FirstUtf16(text, 100))};
    for (Player* each : house.people.In(player.room)) each->Send(SocketEvent::PUBLIC_MESSAGE, message);
}

void Talk::OnQuickChat(Player& player, const TypedObject& parameters) {
    const int phrase = ReadRecord<QuickChatActionDTO>(parameters.Get<Record>(params::RECORD)).actionIndex;
    // Also keeps the index into answers below within its range.
    if (phrase < 0 || phrase >= phrases) throw Refusal(NOT_OFFERED);
    // The loop below follows player.table and relies on this.
    if (!player.IsPlaying()) return; // nobody is there any more
    SayPhrase(player, phrase);
    // Somebody at the table has an answer: the same greeting, thanks for praise.
    constexpr int answers[phrases]{0, 2, 4, 4, 3, 4};
    // The first computer player in the order of seats replies, and the return keeps the others
    // quiet. Phrase 1 gets phrase 2 back, phrase 4 gets 3.
    for (const Player* other : player.table->players)
        if (other->IsComputer()) {
            planned.push_back({house.clock.RealTime() + 1.5 + 2 * random.Unit(), other->uid, player.uid, "", answers[phrase]});
            return;
        }
}

void Talk::SayPhrase(const Player& player, int phrase) {
    // Step only compares the two tables, and two players without one are equal there, so null can
    // arrive here.
    if (!player.table) return;
    const auto& players = player.table->players;
    // The position among the players is the seat that clients are told. The speaker must be one of
    // them; he gets the phrase, too.
    const auto seat = std::ranges::find(players, &player) - players.begin();
    for (Player* each : players)
        each->Send(ServerCommandTypes::COMMON_S_QUICK_CHAT, WriteRecord(QuickChatNotificationDTO{Int(seat), phrase}));
}

// --- Letters

void Talk::OnPrivateMessage(Player& player, const TypedArray& arguments) {
    const std::string& uid = arguments.Get<Utf>(0);
    const std::string text(FirstUtf16(arguments.Get<Utf>(1), longest));
    const auto refuse = [&](Notice reason) {
        // The empty name and the reason in fourth place set this apart from a letter, which has
        // three entries. The text returns as it was cut.
        player.Send(ServerCommandTypes::PRIVATE_MESSAGE, TypedArray{uid, "", text, Short(reason)});
    };
    // Comes before the search for the receiver, so that nothing is kept for somebody who is away
    // and ignores the sender.
    if (house.relations.Ignores(uid, player.uid)) return refuse(IGNORES);
    Player* receiver = house.people.Find(uid);
    if (!receiver) {
        // OFFLINE is sent in either case, whether the letter was kept or not.
        KeepLetter(player, uid, text);
        return refuse(OFFLINE);
    }
    // Without IsPlaying, two players who both have no table would count as sitting together.
    if (player.IsPlaying() && player.table == receiver->table) return refuse(SAME_ROOM);
    Deliver(player, *receiver, text);
    if (receiver->IsComputer()) ThinkUpAnswer(*receiver, player, text);
}

// They are read at the next visit.
void Talk::KeepLetter(const Player& sender, const std::string& to, const std::string& text) {
    constexpr int most = 50;
    if (!house.people.AccountOf(to)) return;
    // The limit is for all senders together: the 51st waiting letter to a player is dropped
    // without a word.
    auto count = house.database.Query("SELECT COUNT(*) FROM letters WHERE uid = ?", to);
    if (count.Next() && count.Number(0) < most)
        house.database.Run("INSERT INTO letters (uid, sender, name, text) VALUES (?, ?, ?, ?)", to, sender.uid, sender.Name(), text);
}

void Talk::HandOverLetters(Player& player) {
    std::int64_t last = 0;
    for (auto row = house.database.Query("SELECT sender, name, text, id FROM letters WHERE uid = ? ORDER BY id", player.uid); row.Next();) {
        player.Send(ServerCommandTypes::PRIVATE_MESSAGE, TypedArray{row.Text(0), row.Text(1), row.Text(2)});
        last = row.Number(3);
    }
    // Ids start at 1, so 0 means that there was no letter.
    if (last)
        house.database.Keep([&database = house.database, uid = player.uid, last] {
            // Deletes only up to the last one sent, so a letter that is added later survives. Uid
            // and id are copied, so this does not need the player any more.
            database.Run("DELETE FROM letters WHERE uid = ? AND id <= ?", uid, last);
        });
}

void Talk::Deliver(Player& sender, Player& receiver, const std::string& text) {
    HandOverLetters(receiver); // they were written before
    receiver.Send(ServerCommandTypes::PRIVATE_MESSAGE, TypedArray{sender.uid, sender.Name(), text});
}

void Talk::ThinkUpAnswer(const Player& computer, const Player& partner, const std::string& text) {
    const auto& answers = partner.account->language == "de" ? answersDe : answersEn;
    // True once for each pair. A long first letter uses it up as well, and the greeting is then
    // never said.
    const bool isFirst = greeted.emplace(computer.uid, partner.uid).second;
    const std::size_t others = std::size(answersEn) - 1; // than the greeting: one after the other, or he repeats himself
    // said runs on across all conversations: 0 to 4 choose answers 1 to 5, and 5 starts again at
    // 1. The greeting does not advance it.
    Write(computer.uid, partner.uid, answers[isFirst && text.size() < 12 ? 0 : 1 + said++ % others]);
}

} // namespace pino::practice
