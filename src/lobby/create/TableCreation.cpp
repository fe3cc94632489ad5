/*
 * Keeps the choice for a new table consistent, and writes it for the server and the device. A new
 * number of players rebuilds the lists of values, then adjusts rules and rounds; each of these
 * ends in UpdateInput, which derives the stake shown from the one wished for. A loaded choice is
 * taken as stored, so it has to pass through Init before its values can be relied on.
 */
#include "lobby/create/TableCreation.h"

#include <nlohmann/json.hpp>

#include "base/Json.h"
#include "connection/preferences/PreferenceStore.h"
#include "core/text/Numbers.h"
#include "game/table/GameConfig.h"

namespace pino {

namespace {

constexpr const char* key = "STANDARD_CREATE_TABLE_NEW";
constexpr int mostRoundsEach = 12;

} // namespace

TableCreationModel::TableCreationModel() {
    TableData choice;
    choice.playerNum = choice.rounds = choice.minBid = 3;
    choice.input = 1;
    Init(choice);
}

void TableCreationModel::Init(const TableData& choice) {
    data = choice;
    selector.SetActiveRules(std::make_shared<std::vector<int>>(choice.rules));
    // With PLAY_FOR_LOVE an input of 0 comes from the rule and is no wish, so the former stake is
    // kept. HasRule reads data, which is why data is assigned first.
    if (!HasRule(PinoRule::PLAY_FOR_LOVE)) stake = choice.input;
    SetPlayers(choice.playerNum);
    SetTrust(choice.requiredTrust);
    SetStars(StarsOf(choice.requiredExp));
}

void TableCreationModel::SetPlayers(int players) {
    data.playerNum = NearestOf(GameConfig().possibleNumberOfPlayers, players);
    inputValues = {0, 1, 3, 5, 10, 25, 50, 100, 250, 500, 1000, 2500, 5000, 10000};
    // Removes the stake of 1, so with four players the smallest above zero is 3.
    if (data.playerNum >= 4) inputValues.erase(inputValues.begin() + 1);
    selector.ChangedPlayerNum(data.playerNum);
    TakeRules();
    roundsValues = {1}; // or as many for each player
    // Three players get 1, 3, 6 and so on up to 36. Changing from three players to four turns 9
    // rounds into 8, the nearest value in the new list.
    for (int each = 1; each <= mostRoundsEach; ++each) roundsValues.push_back(each * data.playerNum);
    SetRounds(data.rounds);
}

void TableCreationModel::SetRounds(int rounds) {
    data.rounds = NearestOf(roundsValues, rounds);
    UpdateInput();
}

void TableCreationModel::SetInput(int chips) {
    const int nearest = NearestOf(inputValues, chips);
    // Choosing the value already shown must not touch the stake: under PLAY_FOR_LOVE a repeated 0
    // would otherwise erase a remembered 25.
    if (nearest == data.input) return;
    stake = nearest;
    if (nearest > 0) {
        SetRule(PinoRule::PLAY_FOR_LOVE, false);
        // A stake needs a round for each seat, so a single round becomes 3 with three players.
        data.rounds = std::max(data.rounds, data.playerNum);
    }
    UpdateInput();
}

void TableCreationModel::UpdateInput() {
    const bool isForFun = stake == 0 || data.rounds < data.playerNum || HasRule(PinoRule::PLAY_FOR_LOVE);
    // The nearest value can be 0 although a stake is wanted: a stake of 1 with four players lies
    // closer to 0 than to 3. The maximum lifts it to 3, while stake stays 1 and returns with three
    // players.
    data.input = isForFun ? 0 : std::max(NearestOf(inputValues, stake), inputValues[1]);
}

std::vector<int> TableCreationModel::TrustValues() {
    std::vector<int> values;
    for (int percent = 0; percent <= 100; percent += 5) values.push_back(percent);
    return values;
}

void TableCreationModel::SetTrust(int percent) { data.requiredTrust = NearestOf(TrustValues(), percent); }
void TableCreationModel::SetStars(int stars) { data.requiredExp = LeastExperienceOf(std::clamp(stars, 1, 5)); }

// --- Rules

namespace {

// The playable combination that changes the least.
rules::RuleSet NearestPlayable(const rules::TableForm& wanted) {
    rules::TableForm best{wanted.players, {}};
    // One more than the possible number of changes, so the first playable combination is always
    // accepted.
    int fewest = PINO_RULE_COUNT + 1;
    // Each bit stands for one rule, so 5 switches on rules 0 and 2. The number of combinations
    // doubles with every further rule.
    for (int bits = 0; bits < 1 << PINO_RULE_COUNT; ++bits) {
        rules::TableForm form{wanted.players, {}};
        int changes = 0;
        for (int i = 0; i < PINO_RULE_COUNT; ++i) {
            form.rules.Set(PinoRule(i), bits >> i & 1);
            changes += form.rules.Has(PinoRule(i)) != wanted.rules.Has(PinoRule(i));
        }
        // On a tie the combination found first stays. The cheap comparison spares many calls of
        // IsPlayable.
        if (changes >= fewest || !form.IsPlayable()) continue;
        fewest = changes;
        best = form;
    }
    return best.rules;
}

} // namespace

void TableCreationModel::SetRule(PinoRule rule, bool isOn) {
    if (isOn && !CanHaveRule(rule)) return;
    isOn ? selector.ActivatedRule(int(rule)) : selector.DeactivatedRule(int(rule));
    TakeRules();
}

// What an older program has stored may not go together.
void TableCreationModel::TakeRules() {
    rules::TableForm form{data.playerNum, rules::RuleSet::FromNumbers(selector.ActiveRules())};
    if (!form.IsPlayable()) form.rules = NearestPlayable(form);
    data.rules.clear();
    for (int i = 0; i < PINO_RULE_COUNT; ++i)
        if (form.rules.Has(PinoRule(i))) data.rules.push_back(i);
    // The selector gets the repaired list back; otherwise its next change would start from rules
    // that data no longer has.
    selector.SetActiveRules(std::make_shared<std::vector<int>>(data.rules));
    UpdateInput();
}

// --- Sent and kept

TypedArray WriteTableChoice(const TableData& choice) {
    // The values carry no names, so their order and types are part of the message.
    return {Short(choice.rounds),         Short(choice.requiredExp), Short(choice.requiredTrust),
            WriteList(choice.rules),      Int(choice.input),         Short(choice.privacy),
            Short(choice.playerNum)};
}

TableData LoadTableChoice(const IPreferenceStore& preferences, bool hasPremium) {
    TableData choice = TableCreationModel().Data();
    const Json stored = ParseJson(preferences.Get(key).value_or(""));
    // When no usable object is stored, the defaults of a new model are returned.
    if (!stored.is_object()) return choice;
    choice.minBid = ReadInt(stored, "minBid");
    choice.rounds = ReadInt(stored, "rounds");
    choice.input = ReadInt(stored, "input");
    choice.playerNum = ReadInt(stored, "playerNum");
    const auto privacy = GamePrivacy(ReadInt(stored, "privacy"));
    // A private table needs premium and is otherwise left at the default. A clan table is restored
    // either way; the form corrects it if the player has no clan.
    if (privacy == GamePrivacy::CLAN_INTERNAL || (privacy == GamePrivacy::PRIVATE && hasPremium)) choice.privacy = privacy;
    // Trust, experience and rules need premium, so without it they keep their defaults.
    if (!hasPremium) return choice;
    choice.requiredTrust = ReadInt(stored, "requiredTrust");
    choice.requiredExp = ReadInt(stored, "requiredExp");
    for (const Json& rule : Member(stored, "rules")) choice.rules.push_back(ToInt(rule));
    return choice;
}

void SaveTableChoice(IPreferenceStore& preferences, const TableData& choice) {
    preferences.Set(key, Json{{"scoreLimit", choice.scoreLimit},
                              {"minBid", choice.minBid},
                              {"rounds", choice.rounds},
                              {"requiredTrust", choice.requiredTrust},
                              {"requiredExp", choice.requiredExp},
                              {"input", choice.input},
                              {"playerNum", choice.playerNum},
                              {"rules", choice.rules},
                              {"privacy", int(choice.privacy)}}
                             .dump());
}

} // namespace pino
