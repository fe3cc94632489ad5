/*
 * Edits a text held in UTF-16, with caret and anchor as offsets in its units; callers pass UTF-8
 * and mostly count in code points, which PlaceOf and Characters convert. Insert, Delete and
 * Rewrite all end in Replace, which filters the new text with Cleaned, saves the old state with
 * Remember and only then changes the text. Undo and Redo move whole states between `earlier` and
 * `later`. ICU finds the borders of characters and words, so that the caret does not stop within
 * what a reader sees as one.
 */
#include "runtime/input/TextEditor.h"

#include <algorithm>
#include <limits>
#include <memory>
#include <unicode/ubrk.h>
#include <unicode/unistr.h>
#include <unicode/ustring.h>
#include <unicode/utf16.h>
#include <utility>

namespace pino {

namespace {

// Malformed UTF-8 does not fail: ICU puts U+FFFD in its place.
std::u16string ToUtf16(std::string_view utf8) {
    const auto text = icu::UnicodeString::fromUTF8({utf8.data(), static_cast<int32_t>(utf8.size())});
    return {text.getBuffer(), static_cast<std::size_t>(text.length())};
}

std::string ToUtf8(std::u16string_view utf16) {
    std::string result;
    icu::UnicodeString(utf16.data(), static_cast<int32_t>(utf16.size())).toUTF8String(result);
    return result;
}

// The borders between characters or words of a text.
class Borders {
public:
    // The iterator reads `text` where it lies, without a copy, so the string must outlive this
    // object and stay unchanged meanwhile.
    Borders(UBreakIteratorType type, const std::u16string& text) {
        UErrorCode error = U_ZERO_ERROR;
        breaks.reset(ubrk_open(type, "", text.data(), static_cast<int32_t>(text.size()), &error));
        // Without an iterator Next and Previous return the place they were given, which also ends
        // the loop over words in After.
        if (U_FAILURE(error)) breaks.reset();
    }
    // `from` itself when there is none.
    std::size_t Next(std::size_t from) const {
        return Or(from, breaks ? ubrk_following(breaks.get(), from) : UBRK_DONE);
    }
    std::size_t Previous(std::size_t from) const {
        return Or(from, breaks ? ubrk_preceding(breaks.get(), from) : UBRK_DONE);
    }

private:
    static std::size_t Or(std::size_t from, int32_t place) { return place == UBRK_DONE ? from : place; }
    struct Close {
        void operator()(UBreakIterator* open) const { ubrk_close(open); }
    };
    std::unique_ptr<UBreakIterator, Close> breaks;
};

// Tells words from the spaces and signs between them. All above 0xFFFF counts as a word, so the
// caret stops at most emoji too.
bool IsWordAt(const std::u16string& text, std::size_t place) {
    if (place >= text.size()) return false;
    UChar32 character;
    U16_GET(text.data(), 0, place, text.size(), character);
    return u_isalnum(character) || character > 0xFFFF;
}

} // namespace

std::string TextEditor::Text() const {
    return ToUtf8(text);
}

std::string TextEditor::Selection() const {
    const std::size_t start = std::min(caret, anchor);
    return ToUtf8(std::u16string_view(text).substr(start, std::max(caret, anchor) - start));
}

void TextEditor::SetText(std::string_view newText) {
    // What the program sets may have characters that the player could not type.
    const auto filter = std::exchange(accepts, nullptr);
    text = Cleaned(newText, limit > 0 ? limit : std::numeric_limits<int>::max());
    accepts = filter;
    caret = anchor = text.size();
    // Undo cannot reach back behind a text that the program has set.
    earlier.clear(), later.clear();
    lastChange = Change::OTHER;
}

// --- Changes

// Letters that follow one another are taken back together, and so are deleted ones.
void TextEditor::Remember(Change next) {
    constexpr std::size_t most = 100;
    // Saves the state before the change, so this must run before the text is touched. Within a run
    // of letters only the first one saves.
    if (next == Change::OTHER || next != lastChange) earlier.push_back({text, caret, anchor});
    if (earlier.size() > most) earlier.erase(earlier.begin());
    lastChange = next;
    // After a new change the versions taken back no longer follow from the text.
    later.clear();
}

void TextEditor::Restore(std::vector<Version>& from, std::vector<Version>& to) {
    if (from.empty()) return;
    // The present state goes to the other list first, so that the step can be reversed.
    to.push_back({text, caret, anchor});
    text = std::move(from.back().text), caret = from.back().caret, anchor = from.back().anchor;
    from.pop_back();
    lastChange = Change::OTHER;
}

// Returns what of `typed` may enter the text, cut to `room` UTF-16 units. Line ends and tabs are
// converted before `accepts` is asked, so the filter sees the character that would really be
// stored.
std::u16string TextEditor::Cleaned(std::string_view typed, std::size_t room) const {
    std::u16string raw = ToUtf16(typed);
    // Must come before line ends turn into spaces: "secret\r\n" gives "secret", while "a\nb" gives
    // "a b". If there is nothing but line ends, npos + 1 is 0 and all of it goes.
    if (!isMultiLine) raw.erase(raw.find_last_not_of(u"\r\n") + 1); // a password copied with its line
    std::u16string result;
    for (std::size_t i = 0; i < raw.size();) {
        UChar32 character;
        U16_NEXT(raw.data(), i, raw.size(), character);
        // Of "\r\n" only the second counts, so a pair makes one line end or one space, not two.
        if (character == '\r' && i < raw.size() && raw[i] == '\n') continue;
        if (character == '\r') character = '\n';
        if ((character == '\n' && !isMultiLine) || character == '\t') character = ' ';
        const bool isControl = (character < ' ' && character != '\n') || character == 0x7F;
        if (isControl || (accepts && !accepts(character))) continue;
        char16_t codes[2];
        int32_t count = 0;
        U16_APPEND_UNSAFE(codes, count, character);
        result.append(codes, count);
    }
    if (result.size() <= room) return result;
    // What a reader sees as one character stays whole or goes.
    const Borders characters(UBRK_CHARACTER, result);
    // Previous looks strictly before its place, so one more than `room` lets a border at `room`
    // itself count. For "ab" and an emoji of two units with room 3, `end` is 4 and the border
    // before it is 2: "ab" remains.
    std::size_t end = room + 1;
    U16_SET_CP_LIMIT(result.data(), 0, end, result.size()); // not within an emoji
    return result.substr(0, characters.Previous(end));
}

void TextEditor::Insert(std::string_view typed) {
    if (!typed.empty()) Replace(std::min(caret, anchor), std::max(caret, anchor), typed);
}

void TextEditor::Replace(std::size_t start, std::size_t end, std::string_view typed) {
    const std::size_t rest = text.size() - (end - start);
    // With limit 10, 8 units of text and 3 of them selected, `rest` is 5 and so is the room. If
    // the rest is already over the limit, the maximum makes the room 0 instead of letting the
    // unsigned difference wrap.
    const std::size_t room =
        limit > 0 ? std::max<std::size_t>(limit, rest) - rest : std::numeric_limits<int>::max();
    const std::u16string allowed = Cleaned(typed, room);
    // If nothing typed is allowed, the selection stays and no version is saved. An empty `typed`
    // is a deletion and goes on.
    if (allowed.empty() && !typed.empty()) return;
    // A space, a paste or an emoji of two units is a step of its own. After typing "hi you", Undo
    // gives "hi ", then "hi", then the empty text.
    Remember(allowed.empty() ? Change::DELETION : allowed.size() == 1 && allowed != u" " ? Change::LETTER : Change::OTHER);
    text.replace(start, end - start, allowed);
    caret = anchor = start + allowed.size();
}

void TextEditor::Delete(Step step, bool forwards) {
    // A selection is deleted whole, whatever the step. At the edge of the text After returns the
    // caret itself, and nothing is changed or saved.
    const std::size_t other = caret == anchor ? After(caret, step, forwards) : anchor;
    if (other != caret) Replace(std::min(caret, other), std::max(caret, other), "");
}

TextEditor::Written TextEditor::AllWritten() const { return {Text(), std::min(caret, anchor), std::max(caret, anchor)}; }

// Replaces only the part that differs, so one typed letter still counts as a letter for Undo. From
// "helo" to "hello" the first 3 units and the last 1 agree, and "l" is inserted at 3.
void TextEditor::Rewrite(const Written& changed) {
    const std::u16string wanted = ToUtf16(changed.text);
    if (text == wanted) {
        lastChange = Change::OTHER;
    } else {
        const std::size_t shorter = std::min(text.size(), wanted.size());
        std::size_t before = 0, behind = 0; // what is the same there; no half of an emoji
        while (before < shorter && text[before] == wanted[before]) ++before;
        // Two emoji may share their first unit and differ in the second. Half a pair would not
        // survive the way through UTF-8, so the whole character is replaced.
        if (before > 0 && U16_IS_LEAD(text[before - 1])) --before;
        while (behind < shorter - before && text[text.size() - behind - 1] == wanted[wanted.size() - behind - 1]) ++behind;
        if (behind > 0 && U16_IS_TRAIL(text[text.size() - behind])) --behind;
        Replace(before, text.size() - behind, ToUtf8(std::u16string_view(wanted).substr(before, wanted.size() - behind - before)));
        if (text != wanted) return; // not all of it is allowed
    }
    // The caret always lands at the end of the selection, even if it was at its start before.
    anchor = std::min(changed.start, text.size());
    caret = std::min(changed.end, text.size());
}

// --- Places

std::size_t TextEditor::Characters(std::size_t place) const {
    return u_countChar32(text.data(), static_cast<int32_t>(place));
}

// Turns a count of code points into an offset: in "a", an emoji of two units and "b", character 2
// is place 3. Counts past the end give the end.
std::size_t TextEditor::PlaceOf(std::size_t character) const {
    std::size_t place = 0;
    while (character-- > 0 && place < text.size()) U16_FWD_1(text.data(), place, text.size());
    return place;
}

std::size_t TextEditor::After(std::size_t from, Step step, bool forwards) const {
    switch (step) {
        case Step::CHARACTER: {
            const Borders characters(UBRK_CHARACTER, text);
            return forwards ? characters.Next(from) : characters.Previous(from);
        }
        case Step::WORD: {
            // To the start of a word, also backwards.
            const Borders words(UBRK_WORD, text);
            std::size_t place = from;
            // In "one, two" the way forwards from 0 passes the borders 3 and 4 and stops at 5,
            // where "two" starts. At either edge of the text the place no longer changes, which
            // ends the loop.
            do {
                const std::size_t next = forwards ? words.Next(place) : words.Previous(place);
                if (next == place) break;
                place = next;
            } while (!IsWordAt(text, place));
            return place;
        }
        case Step::LINE: {
            if (!forwards) {
                // Searches from the unit before the caret, as a line end right at the caret closes
                // this line. At 0 the subtraction would wrap and search the whole text.
                const std::size_t end = from == 0 ? text.npos : text.rfind(u'\n', from - 1);
                return end == text.npos ? 0 : end + 1;
            }
            return std::min(text.find(u'\n', from), text.size());
        }
        case Step::TEXT:
            return forwards ? text.size() : 0;
    }
    return from;
}

void TextEditor::Move(Step step, bool forwards, bool extends) {
    lastChange = Change::OTHER;
    // A selection collapses to its end before the caret walks on.
    if (!extends && caret != anchor && step == Step::CHARACTER)
        caret = forwards ? std::max(caret, anchor) : std::min(caret, anchor);
    else
        caret = After(caret, step, forwards);
    if (!extends) anchor = caret;
}

void TextEditor::SetCaret(std::size_t character, bool extends) {
    lastChange = Change::OTHER;
    const std::size_t place = PlaceOf(character);
    const Borders characters(UBRK_CHARACTER, text);
    // Next(place - 1) finds the first border at `place` or behind it. Between an "e" and its
    // combining accent, place 1 becomes 2.
    caret =
        place == 0 || place == text.size() ? place : characters.Next(place - 1); // never inside a character
    if (!extends) anchor = caret;
}

void TextEditor::SelectAll() {
    anchor = 0, caret = text.size();
    lastChange = Change::OTHER;
}

void TextEditor::SelectWordAt(std::size_t character) {
    // A click just behind a word means that word: in "one two" character 3 is the space, so it
    // steps back to 2 and selects 0 to 3.
    const bool isBehindWord = character > 0 && !IsWordAt(text, PlaceOf(character)) && IsWordAt(text, PlaceOf(character - 1));
    if (isBehindWord) --character;
    const Borders words(UBRK_WORD, text);
    // Previous looks strictly before its place; one character further on, the start of a word at
    // `character` itself is found too.
    anchor = words.Previous(PlaceOf(character + 1));
    caret = words.Next(anchor);
    lastChange = Change::OTHER;
}

// --- Filters

bool IsPlainCharacter(char32_t character) {
    static constexpr std::u32string_view others =
        U"\u00A0°´ÀÁÄÅÇÈÉÌÍÑÒÓÖØÙÚÜßàáäåçèéêëìíñòóôöøùúüĄąĆćĘęŁłŃńŚśşšŹźŻżˆ˜ѢѣѲѳѴѵҐґ"
        U"‐–—‘’‚“”„†‡•…‰‹›‽⁄€℅ℓ№℗™Ω℮⅓⅔⅛⅜⅝⅞●";
    const auto isBetween = [&](char32_t first, char32_t last) {
        return character >= first && character <= last;
    };
    // The line end passes here, as Cleaned has already made it a space where only one line is
    // allowed.
    return isBetween(' ', '~') || character == '\n' || isBetween(0x400, 0x45F) ||
           others.find(character) != others.npos;
}

} // namespace pino
