#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace pino {

// A text being written: its caret, its selection, and what the editing keys do to them. It moves by what a
// reader calls a character, however many codes that has.
class TextEditor {
public:
    enum class Step { CHARACTER, WORD, LINE, TEXT }; // LINE: to the next end of a line as it was typed

    std::string Text() const;
    // Cut down to the limit; the caret goes to the end.
    void SetText(std::string_view text);
    bool IsEmpty() const { return text.empty(); }

    // Replaces the selection. What is not allowed or has no room is left out.
    void Insert(std::string_view typed);
    // Deletes the selection, or else as far as the step goes.
    void Delete(Step step, bool forwards);
    // `extends`: the selection grows or shrinks with the caret.
    void Move(Step step, bool forwards, bool extends);
    void SelectAll();
    void SelectWordAt(std::size_t character);
    // Takes back what was changed at once, such as a word.
    void Undo() { Restore(earlier, later); }
    void Redo() { Restore(later, earlier); }

    // Places count as Text does: code points.
    std::size_t Caret() const { return Characters(caret); }
    std::size_t SelectionStart() const { return Characters(std::min(caret, anchor)); }
    std::size_t SelectionEnd() const { return Characters(std::max(caret, anchor)); }
    void SetCaret(std::size_t character, bool extends);
    std::string Selection() const;

    // As a text field of the machine has it, whose keyboard suggests, corrects and completes. Places count in UTF-16 units.
    struct Written {
        std::string text;
        std::size_t start = 0, end = 0; // of the selection
    };
    Written AllWritten() const;
    void Rewrite(const Written& changed);

    int limit = 0; // in UTF-16 units, as the servers count; 0: none
    bool isMultiLine = false;
    std::function<bool(char32_t)> accepts; // none: all characters

private:
    struct Version {
        std::u16string text;
        std::size_t caret, anchor;
    };
    enum class Change { LETTER, DELETION, OTHER };
    void Replace(std::size_t start, std::size_t end, std::string_view typed);
    void Remember(Change next);
    void Restore(std::vector<Version>& from, std::vector<Version>& to);
    std::size_t Characters(std::size_t place) const;
    std::size_t PlaceOf(std::size_t character) const;
    std::size_t After(std::size_t from, Step step, bool forwards) const;
    std::u16string Cleaned(std::string_view typed, std::size_t room) const;

    std::u16string text;
    std::size_t caret = 0, anchor = 0; // the selection lies between them
    std::vector<Version> earlier, later;
    Change lastChange = Change::OTHER;
};

// Letters of the European languages, digits, and the usual signs: for names and messages. No emoji.
bool IsPlainCharacter(char32_t character);

} // namespace pino
