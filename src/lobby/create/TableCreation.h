#pragma once
#include "game/table/RuleSelector.h"
#include "game/table/TableData.h"
#include "protocol/Value.h"

namespace pino {

class IPreferenceStore;

// What somebody chooses who opens a table. Every setter takes the nearest value that is allowed and keeps the others
// consistent: a stake needs a round for each seat, and a single round or PLAY_FOR_LOVE has none.
class TableCreationModel {
public:
    TableCreationModel(); // three players, three rounds, the smallest stake
    void Init(const TableData& choice);

    void SetPlayers(int players);
    void SetRounds(int rounds);
    void SetInput(int chips);
    void SetTrust(int percent);
    void SetStars(int stars);
    void SetPrivacy(GamePrivacy privacy) { data.privacy = privacy; }
    // Rules that it needs come along, and those that do not go with it leave.
    void SetRule(PinoRule rule, bool isOn);
    bool CanHaveRule(PinoRule rule) const { return selector.IsLegalSelection(int(rule), data.playerNum); }
    bool HasRule(PinoRule rule) const { return data.IsRuleActive(rule); }

    const TableData& Data() const { return data; }
    const std::vector<int>& RoundsValues() const { return roundsValues; }
    const std::vector<int>& InputValues() const { return inputValues; }
    static std::vector<int> TrustValues();

private:
    void TakeRules();
    void UpdateInput();
    TableData data;
    RuleSelector selector;
    std::vector<int> roundsValues, inputValues;
    int stake = 1; // what he has chosen: it comes back when the game is no longer for fun
};

// For ServerCommandTypes::GAME_LIST_ADD.
TypedArray WriteTableChoice(const TableData& choice);

// The device remembers what was chosen last. Without premium it leaves out what would lead to the premium tour.
TableData LoadTableChoice(const IPreferenceStore& preferences, bool hasPremium);
void SaveTableChoice(IPreferenceStore& preferences, const TableData& choice);

} // namespace pino
