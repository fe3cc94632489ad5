/*
 * Turns a round into JSON text and back, and rebuilds its state by making the recorded moves
 * again. The text holds the deal and the moves, not the hands that came of them, so PlayAgain
 * passes the moves through TableRound, whose methods check them. Steps, rules, games and meldings
 * are stored as the numbers of their enums: renumbering one gives stored records another meaning.
 */
#include "practice/table/RoundRecord.h"

#include <nlohmann/json.hpp>

namespace pino::practice {

using Json = nlohmann::json;

namespace {

// 37 becomes suit 37 / 16 = 2 and value 37 % 16 = 5, the reverse of NumberOf.
std::vector<CardFace> Cards(const std::vector<int>& numbers) {
    std::vector<CardFace> cards;
    for (const int number : numbers) cards.push_back(CardOf(number));
    return cards;
}

// An empty choice is a pass in the bidding and no card in CALL. Where a step needs a choice, at
// throws when there is none; a move against the rules gives false.
bool Take(TableRound& round, const RoundMove& move) {
    const auto& [step, seat, choice] = move;
    const auto card = [&] { return CardOf(choice.at(0)); };
    switch (step) {
        case RoundStep::BID: return choice.empty() ? round.Pass(seat) : round.Bid(seat, choice[0]);
        case RoundStep::TAKE_DABB: return round.TakeDabb(seat);
        case RoundStep::LAY_AWAY: return round.LayAway(seat, Cards(choice));
        case RoundStep::CALL: return round.Call(seat, choice.empty() ? std::nullopt : std::optional(card()));
        case RoundStep::GIVE_BACK: return round.GiveBack(seat, card());
        case RoundStep::ANNOUNCE: return round.Announce(seat, PinoGameType(choice.at(0)));
        // Before a game that was given up partners once traded, too.
        case RoundStep::TRADE: return rules::IsGiveUp(round.Open().contract.game) || round.Trade(seat, Cards(choice));
        case RoundStep::MELD: {
            std::vector<MeldingType> types;
            for (const int type : choice) types.push_back(MeldingType(type));
            return round.Meld(seat, types);
        }
        case RoundStep::CONFIRM: return round.ConfirmMelds(seat);
        case RoundStep::GIVE_UP: return round.DecideGiveUp(seat, choice.at(0) != 0);
        case RoundStep::PLAY: return round.Play(seat, card());
        case RoundStep::OVER: break;
    }
    return false;
}

} // namespace

std::vector<int> NumbersOf(std::span<const CardFace> cards) {
    std::vector<int> numbers;
    for (const CardFace card : cards) numbers.push_back(NumberOf(card));
    return numbers;
}

std::string WriteRecord(const RoundRecord& record) {
    Json json{{"players", record.form.players}, {"forehand", record.forehand}, {"dabb", NumbersOf(record.deal.dabb)}};
    // Without rules the key is left out, and reading takes that as an empty list.
    for (int rule = 0; rule < PINO_RULE_COUNT; ++rule)
        if (record.form.rules.Has(PinoRule(rule))) json["rules"].push_back(rule);
    for (const auto& hand : record.deal.hands) json["hands"].push_back(NumbersOf(hand));
    Json& moves = json["moves"] = Json::array();
    for (const RoundMove& move : record.moves) moves.push_back({int(move.step), move.seat, move.choice});
    return json.dump();
}

// A missing key other than the rules throws here; whether the moves fit the game shows in
// PlayAgain.
RoundRecord ReadRoundRecord(std::string_view text) {
    const Json json = Json::parse(text);
    RoundRecord record;
    record.form.players = json.at("players");
    record.form.rules = rules::RuleSet::FromNumbers(json.value("rules", std::vector<int>()));
    record.forehand = json.at("forehand");
    record.deal.dabb = Cards(json.at("dabb"));
    for (const Json& hand : json.at("hands")) record.deal.hands.push_back(Cards(hand));
    for (const Json& move : json.at("moves"))
        record.moves.push_back({RoundStep(move.at(0).get<int>()), move.at(1), move.at(2)});
    return record;
}

// A record may stop in the middle of a round. The result then stands at that step and can go on,
// as it has noted the moves anew.
TableRound PlayAgain(const RoundRecord& record) {
    TableRound round(record.form, record.forehand, record.deal);
    for (const RoundMove& move : record.moves)
        if (!Take(round, move)) throw std::invalid_argument("a round that cannot have been played");
    return round;
}

} // namespace pino::practice
