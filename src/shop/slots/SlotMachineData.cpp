/*
 * Turns the service's arrays and letters into the slot machine's pictures, paytable, reels and
 * results, and sorts a result into a class of win. Pictures arrive as letters and pass through one
 * pair of tables, which also serves the way back to text. The Read functions build new values and
 * touch no shared state, so a caller can read a whole message before it changes anything.
 */
#include "shop/slots/SlotMachineData.h"

#include <algorithm>
#include <iterator>

namespace pino {

namespace {

using enum SlotMachineIcon;
constexpr std::string_view letters = "ABCDEFGHI";
// Matches letters by position, and the order is not that of the enum: B is at place 1 and means
// WATERMELON, while the enum's value 1 is BANANA. A cast would therefore pick wrong pictures.
constexpr SlotMachineIcon meanings[] = {CHERRY, WATERMELON, BANANA, BONUS, LIME, BAR, DOLLAR, DIAMOND, SEVEN};
constexpr std::size_t reelCount = 3;

} // namespace

SlotMachineIcon ToSlotMachineIcon(char letter) {
    // A small c becomes C, at place 2, a BANANA. X is not in the table and becomes BONUS.
    const auto place = letters.find(letter >= 'a' && letter <= 'z' ? char(letter - 'a' + 'A') : letter);
    return place == letters.npos ? BONUS : meanings[place];
}

std::vector<SlotMachineIcon> ToSlotMachineIcons(std::string_view text) {
    std::vector<SlotMachineIcon> icons;
    std::ranges::transform(text, std::back_inserter(icons), ToSlotMachineIcon);
    return icons;
}

std::vector<SlotMachineIcon> ToSlotMachineIcons(const UtfArray& texts) {
    std::string all;
    for (const std::string& text : texts) all += text;
    return ToSlotMachineIcons(all);
}

std::string ToSlotMachineString(SlotMachineIcon icon) {
    const auto found = std::ranges::find(meanings, icon);
    // The bonus is written as X although D also stands for it; both are read back as BONUS.
    return icon == BONUS || found == std::end(meanings) ? "X" : std::string(1, letters[found - meanings]);
}

std::string ToSlotMachineString(const std::vector<SlotMachineIcon>& icons) {
    std::string text;
    for (const SlotMachineIcon icon : icons) text += ToSlotMachineString(icon);
    return text;
}

PaytableBlock PaytableBlock::Read(const TypedArray& array) {
    const std::string& letter = array.Get<Utf>(1);
    // The message has the letter between count and payout, while the struct has the picture last.
    // The cast drops fractions, so 2.9 pays 2.
    return {array.Get<Int>(0), static_cast<int>(array.Get<double>(2, 0, 1e6)),
            letter.empty() ? BONUS : ToSlotMachineIcon(letter[0])};
}

std::vector<PaytableBlock> PaytableData::GetDataByIcon(SlotMachineIcon icon) const {
    std::vector<PaytableBlock> lines;
    std::ranges::copy_if(content, std::back_inserter(lines), [&](const PaytableBlock& line) { return line.icon == icon; });
    return lines;
}

PaytableData PaytableData::Read(const TypedArray& array) {
    PaytableData table;
    for (std::size_t i = 0; i < array.Size(); ++i) table.content.push_back(PaytableBlock::Read(array.Get<TypedArray>(i)));
    return table;
}

std::vector<ReelModel> ReelModel::ReadAll(const TypedArray& reels) {
    std::vector<ReelModel> all;
    for (std::size_t i = 0; i < reelCount; ++i)
        all.push_back({ToSlotMachineIcons(reels.Get<TypedArray>(i).Get<UtfArray>(3))});
    return all;
}

SlotMachineWinType ResultData::GetWinType() const {
    using enum SlotMachineWinType;
    // Three bonus pictures win over any multiplier. The local using makes plain BONUS the type of
    // win, so the picture needs its full name.
    if (icons.size() == reelCount && std::ranges::count(icons, SlotMachineIcon::BONUS) == int(reelCount)) return BONUS;
    // The limits are tested from the top down: 6000 won with a stake of 50 is 120 times the stake,
    // a BIG_WIN. Less than the stake counts as NONE.
    if (multiplier >= 250) return SUPER_WIN;
    if (multiplier >= 120) return BIG_WIN;
    if (multiplier >= 40) return MEDIUM_WIN;
    return multiplier >= 1 ? SMALL_WIN : NONE;
}

// Leaves chips and multiplier at 0; SlotMachineModel::ReadResult fills them in, as the balance
// lies outside this array and the multiplier needs the stake.
ResultData ResultData::Read(const TypedArray& result) {
    ResultData data;
    data.icons = ToSlotMachineIcons(result.Get<Utf>(1));
    data.totalPayout = result.Get<Int>(5, 0, 1 << 30);
    data.bonus = result.Get<bool>(6);
    data.bonusTrigger = result.Get<bool>(7);
    return data;
}

} // namespace pino
