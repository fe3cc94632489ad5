/*
 * Writes and reads numbers, dates and letters by the rules of one ICU locale, with UTF-8 outside
 * and ICU's own strings inside. Each Culture holds a Data that its copies share. The date patterns
 * and number marks are fetched when it is made, the number formatters and the collator on first
 * use. So even const methods such as Compare can change the shared Data.
 */
#include "runtime/text/Culture.h"

#include <unicode/coll.h>
#include <unicode/dcfmtsym.h>
#include <unicode/numberformatter.h>
#include <unicode/smpdtfmt.h>

#include "base/Dates.h"

namespace pino {

namespace {

std::string ToUtf8(const icu::UnicodeString& text) {
    std::string result;
    text.toUTF8String(result);
    return result;
}

icu::UnicodeString FromUtf8(std::string_view text) {
    return icu::UnicodeString::fromUTF8({text.data(), std::int32_t(text.size())});
}

// The short form of the language, but with the whole year and plain blanks.
icu::UnicodeString PatternOf(icu::DateFormat* made) {
    // Takes ownership of what the ICU factory made, so that it is freed on return.
    const std::unique_ptr<icu::DateFormat> format(made);
    icu::UnicodeString pattern = "y-MM-dd HH:mm";
    // Only a SimpleDateFormat can tell its pattern; for anything else, null included, the cast
    // gives null and the pattern above stays.
    if (const auto* simple = dynamic_cast<icu::SimpleDateFormat*>(format.get())) simple->toPattern(pattern);
    pattern.findAndReplace("yy", "y").findAndReplace(icu::UnicodeString(char16_t(0x202F)), " ");
    return pattern;
}

} // namespace

struct Culture::Data {
    icu::Locale locale;
    icu::UnicodeString date, time;
    std::string groupMark, decimalMark;
    std::array<std::optional<icu::number::LocalizedNumberFormatter>, 4> numbers; // by their decimals
    std::unique_ptr<icu::Collator> order;

    explicit Data(const icu::Locale& aLocale) : locale(aLocale) {
        date = PatternOf(icu::DateFormat::createDateInstance(icu::DateFormat::kShort, locale));
        time = PatternOf(icu::DateFormat::createTimeInstance(icu::DateFormat::kShort, locale));
        UErrorCode error = U_ZERO_ERROR;
        const icu::DecimalFormatSymbols symbols(locale, error);
        groupMark = ToUtf8(symbols.getSymbol(icu::DecimalFormatSymbols::kGroupingSeparatorSymbol));
        decimalMark = ToUtf8(symbols.getSymbol(icu::DecimalFormatSymbols::kDecimalSeparatorSymbol));
    }

    // Builds the formatter for this number of decimals at the first call and keeps it in its slot,
    // so later calls only format.
    const icu::number::LocalizedNumberFormatter& Numbers(int decimals) {
        auto& kept = numbers[std::clamp(decimals, 0, int(numbers.size()) - 1)];
        if (!kept)
            kept = icu::number::NumberFormatter::withLocale(locale)
                       .precision(icu::number::Precision::fixedFraction(decimals))
                       .roundingMode(UNUM_ROUND_HALFUP)
                       .grouping(UNUM_GROUPING_ON_ALIGNED);
        return *kept;
    }
};

Culture::Culture(const std::string& language)
    : data(std::make_shared<Data>(icu::Locale::createFromName(language.c_str()))) {}

const Culture& Culture::OfDevice() {
    static const Culture culture(icu::Locale::getDefault().getName());
    return culture;
}

std::string Culture::Format(std::int64_t value, int decimals) const {
    UErrorCode error = U_ZERO_ERROR;
    return ToUtf8(data->Numbers(decimals).formatInt(value, error).toString(error));
}

std::string Culture::Format(double value, int decimals) const {
    UErrorCode error = U_ZERO_ERROR;
    const std::string text = ToUtf8(data->Numbers(decimals).formatDouble(value, error).toString(error));
    // -0.3 without decimals rounds to "-0" in English: no digit from 1 to 9 is left and the sign
    // bit is set, so zero is formatted instead. Infinity has no such digit either, hence isfinite.
    const bool isZero = text.find_first_of("123456789") == text.npos && std::isfinite(value);
    return isZero && std::signbit(value) ? Format(0.0, decimals) : text; // no "-0"
}

// Goes through the text from the front and cuts off what it has understood; anything unexpected
// ends in none. In German "1.234,00" gives 1, skips the group mark, goes on to 1234, and then
// accepts only zeros behind the comma.
std::optional<int> Culture::ReadNumber(std::string_view text) const {
    const auto isSpace = [](char c) { return c == ' ' || (c >= '\t' && c <= '\r'); };
    while (!text.empty() && isSpace(text.front())) text.remove_prefix(1);
    while (!text.empty() && isSpace(text.back())) text.remove_suffix(1);
    const bool isNegative = text.starts_with('-');
    if (isNegative || text.starts_with('+')) text.remove_prefix(1);
    std::int64_t value = 0;
    bool hasDigit = false, isFraction = false;
    while (!text.empty()) {
        const char c = text.front();
        if (c >= '0' && c <= '9') {
            if (isFraction && c != '0') return std::nullopt;
            if (!isFraction) value = value * 10 + (c - '0'), hasDigit = true;
            // Tested after each digit, so the 64 bits of `value` cannot overflow however long the
            // text is. The negative side reaches one further: -2147483648 is read, 2147483648 is
            // not.
            if (value > std::int64_t(INT32_MAX) + isNegative) return std::nullopt;
            text.remove_prefix(1);
        } else if (!isFraction && hasDigit && text.starts_with(data->groupMark)) {
            text.remove_prefix(data->groupMark.size());
        } else if (!isFraction && text.starts_with(data->decimalMark)) {
            isFraction = true;
            text.remove_prefix(data->decimalMark.size());
        } else {
            return std::nullopt;
        }
    }
    // A lone sign, an empty text or ".0" gets here without a digit before the decimal mark.
    if (!hasDigit) return std::nullopt;
    return int(isNegative ? -value : value);
}

std::string Culture::Date(Clock::WallTime time, DateFormat format, bool isUtc) const {
    if (time == Clock::WallTime::min()) return {}; // nobody knows when
    // DATE_TIME joins both patterns with a blank, the date first.
    const icu::UnicodeString pattern = format == DateFormat::DATE   ? data->date
                                       : format == DateFormat::TIME ? data->time
                                                                    : data->date + " " + data->time;
    UErrorCode error = U_ZERO_ERROR;
    icu::SimpleDateFormat writer(pattern, data->locale, error);
    if (U_FAILURE(error)) return {};
    // In browsers ICU doesn't know where it is; the C library does everywhere.
    std::tm local = LocalTime(time);
    // timegm takes the local calendar fields as if they were UTC. The writer below is set to GMT
    // and so prints them unchanged: 18:05 on the local clock stays 18:05.
    const std::time_t seconds = isUtc ? std::chrono::system_clock::to_time_t(time) : timegm(&local);
    writer.setTimeZone(*icu::TimeZone::getGMT());
    icu::UnicodeString result;
    // ICU counts milliseconds since 1970, time_t seconds.
    writer.format(UDate(seconds) * 1000, result);
    return ToUtf8(result);
}

std::string Culture::Upper(std::string_view text) const {
    // The locale matters here: in Turkish a small i becomes a capital with a dot.
    return ToUtf8(FromUtf8(text).toUpper(data->locale));
}
std::string Culture::Lower(std::string_view text) const {
    return ToUtf8(FromUtf8(text).toLower(data->locale));
}

int Culture::Compare(std::string_view a, std::string_view b) const {
    UErrorCode error = U_ZERO_ERROR;
    // Made at the first comparison and kept for all copies; if that fails, the next call tries
    // again.
    if (!data->order) data->order.reset(icu::Collator::createInstance(data->locale, error));
    // Without a collator the bytes decide, which still gives a fixed order, though not an
    // alphabetical one for every language.
    if (!data->order) return a.compare(b);
    return data->order->compareUTF8({a.data(), std::int32_t(a.size())}, {b.data(), std::int32_t(b.size())},
                                    error);
}

} // namespace pino
