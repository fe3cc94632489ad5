/*
 * Runs short edits on a TextEditor and compares the text, caret and selection that result. Shown()
 * draws these three into one string, so that a case is a starting text, an edit and a picture of
 * the outcome. A second test follows the limit on the length through a chain of insertions.
 */
#include <gtest/gtest.h>

#include "runtime/input/TextEditor.h"

namespace pino {
namespace {

using Step = TextEditor::Step;

// The text with its caret as "|" and a selection in brackets.
std::string Shown(const TextEditor& editor) {
    // The signs go into a copy, so the editor under test keeps its text and caret.
    TextEditor copy = editor;
    const std::size_t caret = editor.Caret(), start = editor.SelectionStart(), end = editor.SelectionEnd();
    const auto mark = [&](std::size_t place, const char* sign) {
        // Drops the selection of the copy as well, otherwise Insert would replace the selected
        // text with the sign.
        copy.SetCaret(place, false);
        copy.Insert(sign);
    };
    // Zero means no limit. With the editor's own one, the signs might not fit into a full text.
    copy.limit = 0;
    if (start == end) return mark(caret, "|"), copy.Text();
    // The end is marked first, since a sign put in at the start would shift it. The bar stands on
    // the side where the caret is: with start 0, end 4 and caret 4, "zwei" becomes "zwei|]" and
    // then "[zwei|]".
    mark(end, caret == end ? "|]" : "]");
    mark(start, caret == start ? "[|" : "[");
    return copy.Text();
}

TEST(TextEditor, KeysDoWhatAReaderExpects) {
    // Both are made of several code points but count as one character, so a single step passes or
    // deletes the whole.
    const std::string family = "👨‍👩‍👧", flag = "🇩🇪";
    struct Case {
        std::string text;
        std::function<void(TextEditor&)> edit;
        std::string expected;
    };
    // The caret starts at the end of the text. The first flag of Move and Delete means forwards,
    // and the second one of Move extends the selection. Places given to Rewrite count UTF-16
    // units: "viele Grüße" is 11, and a thumb is 2, from 1 to 3. A rewrite that breaks the limit
    // or holds a refused character leaves text and caret as they were. Undoing more often than
    // there are steps does no harm.
    const Case cases[] = {
        {"Müller", [](auto& e) { e.Delete(Step::CHARACTER, false); }, "Mülle|"},
        {"a" + family, [](auto& e) { e.Delete(Step::CHARACTER, false); }, "a|"},
        {flag + "b", [](auto& e) { e.Move(Step::TEXT, false, false), e.Move(Step::CHARACTER, true, false); },
         flag + "|b"},
        {"e\u0301x", [](auto& e) { e.SetCaret(1, false); },
         "e\u0301|x"}, // never between a letter and its accent
        {"schöne  Grüße, Jörg",
         [](auto& e) { e.Move(Step::WORD, false, false), e.Move(Step::WORD, false, true); },
         "schöne  [|Grüße, ]Jörg"},
        {"schöne  Grüße", [](auto& e) { e.SetCaret(2, false), e.Move(Step::WORD, true, false); },
         "schöne  |Grüße"},
        {"zwei Wörter", [](auto& e) { e.Delete(Step::WORD, false); }, "zwei |"},
        {"zwei Wörter", [](auto& e) { e.SelectWordAt(6), e.Insert("ß"); }, "zwei ß|"},
        {"😀", [](auto& e) { e.SelectWordAt(0); }, "[😀|]"},
        {"zwei Wörter", [](auto& e) { e.SelectWordAt(4); }, "[zwei|] Wörter"}, // on the right half of its last letter
        {"abc", [](auto& e) { e.SelectAll(), e.Move(Step::CHARACTER, false, false); }, "|abc"},
        {"abc", [](auto& e) { e.SelectAll(), e.Delete(Step::CHARACTER, true); }, "|"},
        {"", [](auto& e) { e.Delete(Step::CHARACTER, false), e.Move(Step::WORD, true, true); }, "|"},
        {"a", [](auto& e) { e.Insert("x\r\ny\tz\x01\r\n"); }, "ax y z|"},
        {"ab", [](auto& e) { e.isMultiLine = true, e.Insert("\r\ncd"), e.Move(Step::LINE, false, true); },
         "ab\n[|cd]"},
        {"", [](auto& e) { e.accepts = IsPlainCharacter, e.Insert("Ł€Ж👍ö"); }, "Ł€Жö|"},
        {"ab", [](auto& e) { e.Insert("\xff"); }, "ab\uFFFD|"},
        {"all", [](auto& e) { e.SelectAll(), e.Insert("n"), e.Insert("o"), e.Undo(); }, "[all|]"},
        {"a", [](auto& e) { e.Insert("b"), e.Insert(" "), e.Insert("c"), e.Undo(), e.Undo(), e.Undo(), e.Undo(), e.Redo(); }, "ab|"},
        {"abc", [](auto& e) { e.Delete(Step::CHARACTER, false), e.Delete(Step::CHARACTER, false), e.Undo(); }, "abc|"},
        {"a", [](auto& e) { e.Insert("b"), e.SetText("c"), e.Insert("d"), e.Undo(); }, "c|"},
        // What a phone's keyboard has corrected, chosen and deleted.
        {"viele Grüsse, Jörg", [](auto& e) { e.Rewrite({"viele Grüße, Jörg", 11, 11}); }, "viele Grüße|, Jörg"},
        {"a👍b", [](auto& e) { e.Rewrite({"a👎b", 1, 3}); }, "a[👎|]b"},
        {"ab", [](auto& e) { e.accepts = IsPlainCharacter, e.Rewrite({"a👍b", 3, 3}); }, "ab|"},
        {"abc", [](auto& e) { e.limit = 3, e.Rewrite({"axbc", 2, 2}); }, "abc|"},
        {"", [](auto& e) { e.Rewrite({"a", 1, 1}), e.Rewrite({"ab", 2, 2}), e.Rewrite({"a", 1, 1}), e.Undo(); }, "ab|"},
    };
    for (const Case& each : cases) {
        // A new editor for each case, so that no limit, filter or undo step is carried over.
        TextEditor editor;
        editor.SetText(each.text);
        each.edit(editor);
        EXPECT_EQ(Shown(editor), each.expected) << each.text;
    }
}

TEST(TextEditor, TheLimitCountsUtf16AndSplitsNothing) {
    TextEditor editor;
    editor.limit = 5;
    editor.SetText("ab👍👍👍"); // 2 + 2 + 2 ...
    // The letters and one thumb make 4 units. A second thumb would make 6, more than the limit of
    // 5, and half a thumb must not remain, so one unit stays free.
    EXPECT_EQ(editor.Text(), "ab👍");
    editor.Insert("👍");
    EXPECT_EQ(editor.Text(), "ab👍");
    // The ü takes the last free unit and the x is left out: an insertion is cut where the room
    // ends.
    editor.Insert("üx");
    EXPECT_EQ(editor.Text(), "ab👍ü");
    editor.Insert("👍"); // where nothing has room any more
    EXPECT_EQ(editor.Text(), "ab👍ü");
    editor.SelectAll();
    // None of it fits into 5 units, even with everything else replaced. The selected text then
    // stays, instead of being deleted for nothing.
    editor.Insert("👨‍👩‍👧"); // eight units, one character
    EXPECT_EQ(editor.Text(), "ab👍ü");
}

} // namespace
} // namespace pino
