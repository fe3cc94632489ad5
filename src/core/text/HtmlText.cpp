/*
 * Turns a web page into the markup of the game's texts by plain text search, without building a
 * tree of elements. HtmlToMarkup first cuts out what is not shown, then joins the lines of the
 * source, and at last replaces tags in one pass from left to right. The order matters: line breaks
 * that the tag table inserts must not meet JoinLines, which would remove them.
 */
#include "core/text/HtmlText.h"

#include <optional>

#include "base/Encoding.h"
#include "core/text/TextColors.h"

namespace pino {

namespace {

// Compared letter by letter with the text at a '<', so "<h1 class=...>" or "<H1>" does not match
// and stays in the text. The entry for "</a>" closes in reverse order what HtmlToMarkup opens for
// a link: color, u, link.
constexpr std::pair<std::string_view, std::string_view> tags[] = {
    {"<html>", ""},
    {"<body>", ""},
    {"</html>", ""},
    {"</body>", ""},
    {"</div>", ""},
    {"<div id=\"contact\">", ""},
    {"<center>", "<align=\"center\">"},
    {"</center>", "</align>"},
    {"<h1>", "<size=30>"},
    {"<h2>", "<page>\n<size=20>"},
    {"<h3>", "\n<size=15>"},
    {"<h4>", "\n<size=15>"},
    {"</h1>", "</size>\n\n"},
    {"</h2>", "</size>\n\n"},
    {"</h3>", "</size>\n\n"},
    {"</h4>", "</size>\n\n"},
    {"<strong>", "<b>"},
    {"</strong>", "</b>"},
    {"<blockquote>", "<indent=3em>\n"},
    {"</blockquote>", "</indent>\n"},
    {"<ol>", "<indent=3em>"},
    {"</ol>", "</indent>\n\n"},
    {"<ul>", "<indent=3em>"},
    {"</ul>", "</indent>\n\n"},
    {"<li>", "\n•<indent=6em>"},
    {"</li>", "</indent>"},
    {"</a>", "</link></u></color>"},
    {"<br>", "\n"},
    {"<br/>", "\n"},
    {"</br>", "\n"},
};

// Cuts each piece from `begin` through the next `end`, both included. Where the end is missing,
// the rest of the text stays.
void RemoveElements(std::string& text, std::string_view begin, std::string_view end) {
    std::string made;
    std::size_t written = 0;
    for (std::size_t at; (at = text.find(begin, written)) != text.npos;) {
        const std::size_t stop = text.find(end, at);
        if (stop == text.npos) break;
        made.append(text, written, at - written);
        written = stop + end.size();
    }
    text = made.append(text, written);
}

// Lines of the source begin and end anywhere: within a sentence one blank keeps the words apart.
void JoinLines(std::string& text) {
    // "the\n  <b>terms</b>\nof" becomes "the <b>terms</b> of", while "<ul>\n<li>" is joined
    // without a blank, because neither tag belongs to a word.
    constexpr std::string_view blanks = " \t\n", apart = " <>";
    constexpr std::string_view wordBegins[] = {"<a ", "<strong>", "<b>", "<i>", "<u>"};
    constexpr std::string_view wordEnds[] = {"</a>", "</strong>", "</b>", "</i>", "</u>"};
    std::erase(text, '\r');
    std::string made;
    for (std::string_view rest = text; !rest.empty();) {
        const std::size_t end = std::min(rest.find('\n'), rest.size());
        made += rest.substr(0, end);
        // Starts at the line break itself and also takes the indentation and empty lines behind
        // it. After the last line nothing is left and the loop ends.
        rest.remove_prefix(std::min(rest.find_first_not_of(blanks, end), rest.size()));
        if (made.empty() || rest.empty()) continue;
        // A blank at the end of the line counts as apart, so no second one is added.
        const bool isAfterWord = apart.find(made.back()) == apart.npos ||
                                 std::ranges::any_of(wordEnds, [&](std::string_view tag) { return made.ends_with(tag); });
        const bool isBeforeWord = apart.find(rest.front()) == apart.npos ||
                                  std::ranges::any_of(wordBegins, [&](std::string_view tag) { return rest.starts_with(tag); });
        if (isAfterWord && isBeforeWord) made += ' ';
    }
    text = std::move(made);
}

// name="value" or name='value' in a tag; blanks may stand around the equals sign.
std::optional<std::string_view> Attribute(std::string_view tag, std::string_view name) {
    // The name may also stand inside another value: in <a title="href" href='x'> the first find
    // has no equals sign behind it, and the search goes on to the second, which gives x.
    for (std::size_t at = tag.find(name); at != tag.npos; at = tag.find(name, at + 1)) {
        std::size_t next = tag.find_first_not_of(' ', at + name.size());
        if (next == tag.npos || tag[next] != '=') continue;
        next = tag.find_first_not_of(' ', next + 1);
        if (next == tag.npos || (tag[next] != '"' && tag[next] != '\'')) continue;
        // Only the same kind of quote ends the value, so the other kind may stand inside it.
        const std::size_t end = tag.find(tag[next], next + 1);
        if (end != tag.npos) return tag.substr(next + 1, end - next - 1);
    }
    return std::nullopt;
}

} // namespace

Markup HtmlToMarkup(std::string_view html) {
    std::string text(html);
    RemoveElements(text, "<head", "</head>");
    RemoveElements(text, "<script", "</script>");
    // Before the shorter "<!", which would end at the first '>' and leave " b -->" of "<!-- a > b
    // -->" in the text.
    RemoveElements(text, "<!--", "-->");
    RemoveElements(text, "<!", ">"); // "<!DOCTYPE html>"
    // Done before links are read, so an href with "x=1&amp;y=2" gives a target with "x=1&y=2".
    ReplaceAll(text, "&amp;", "&");
    JoinLines(text);

    std::string made;
    std::size_t written = 0;
    // `written` is the end of what has been taken over from the source. A skipped tag leaves it
    // behind, so the search steps on by one and the tag is copied later with the text around it.
    // Replacements go to `made` and are not searched again.
    for (std::size_t at = text.find('<'); at != text.npos; at = text.find('<', std::max(at + 1, written))) {
        const std::string_view rest = std::string_view(text).substr(at);
        const auto known =
            std::ranges::find_if(tags, [&](const auto& tag) { return rest.starts_with(tag.first); });
        std::string by;
        std::size_t length = 0;
        if (known != std::end(tags)) {
            by = known->second, length = known->first.size();
        } else if (rest.starts_with("<a ")) {
            const std::size_t end = rest.find('>');
            const auto target = end == rest.npos ? std::nullopt : Attribute(rest.substr(0, end), "href");
            if (!target) continue;
            by.append("<color=")
                .append(text_colors::ACCENT)
                .append("> <u><link=\"")
                .append(*target)
                .append("\">");
            length = end + 1;
        } else {
            continue;
        }
        made.append(text, written, at - written).append(by);
        written = at + length;
    }
    return Markup(made.append(text, written));
}

} // namespace pino
