#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "protocol/Value.h"

namespace pino {

// The pictures on the reels, in the order of DataAssetId::SLOTMACHINE_ICONS.
enum class SlotMachineIcon { CHERRY, BANANA, WATERMELON, BONUS, SEVEN, BAR, LIME, DOLLAR, DIAMOND };

// As messages write them: a letter each, in either case. Letters that stand for nothing are read as the bonus.
SlotMachineIcon ToSlotMachineIcon(char letter);
std::vector<SlotMachineIcon> ToSlotMachineIcons(std::string_view letters);
std::vector<SlotMachineIcon> ToSlotMachineIcons(const UtfArray& texts); // one after the other
std::string ToSlotMachineString(SlotMachineIcon icon);
std::string ToSlotMachineString(const std::vector<SlotMachineIcon>& icons);

enum class SlotMachineWinType { NONE, SMALL_WIN, MEDIUM_WIN, BIG_WIN, SUPER_WIN, BONUS };

// What so many of a picture pay for each chip of the stake. The bonus pays no chips.
struct PaytableBlock {
    int count = 0, payout = 0;
    SlotMachineIcon icon{};
    static PaytableBlock Read(const TypedArray& array);
};

struct PaytableData {
    std::vector<PaytableBlock> content;
    std::vector<PaytableBlock> GetDataByIcon(SlotMachineIcon icon) const;
    static PaytableData Read(const TypedArray& array);
};

// The strip of a reel. Its second picture is the one that counts when the reel stands.
struct ReelModel {
    std::vector<SlotMachineIcon> icons;
    static std::vector<ReelModel> ReadAll(const TypedArray& reels);
};

struct ResultData {
    int totalPayout = 0;
    bool bonus = false, bonusTrigger = false;
    int chips = 0;        // the balance after the spin
    float multiplier = 0; // how many times the stake was won
    std::vector<SlotMachineIcon> icons;

    SlotMachineWinType GetWinType() const;
    static ResultData Read(const TypedArray& result);
};

struct FreespinData {
    int freespins = 0, freespinValue = 0; // how many are left, and the stake that each of them plays
    bool freespinsChanged = false;        // the service has changed their stake, and the player does not know yet
    bool HasFreeSpins() const { return freespins > 0; }
};

// One press of the button.
struct SlotMachineBetData {
    int bet = 0, freespins = 0;
};

struct SlotPlayerScoredData {
    std::string name;
    int score = 0;
};

} // namespace pino
