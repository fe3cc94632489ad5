#include "core/text/HtmlText.h"

#include <optional>

#include "base/Encoding.h"
#include "core/text/TextColors.h"

namespace pino {

namespace {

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

// name="value" in a tag; blanks may stand around the equals sign.
std::optional<std::string_view> Attribute(std::string_view tag, std::string_view name) {
    for (std::size_t at = tag.find(name); at != tag.npos; at = tag.find(name, at + 1)) {
        std::size_t next = tag.find_first_not_of(' ', at + name.size());
        if (next == tag.npos || tag[next] != '=') continue;
        next = tag.find_first_not_of(' ', next + 1);
        if (next == tag.npos || tag[next] != '"') continue;
        const std::size_t end = tag.find('"', next + 1);
        if (end != tag.npos) return tag.substr(next + 1, end - next - 1);
    }
    return std::nullopt;
}

std::string_view Trim(std::string_view text) {
    const std::size_t begin = text.find_first_not_of(" \t\n");
    return begin == text.npos ? "" : text.substr(begin, text.find_last_not_of(" \t\n") - begin + 1);
}

bool IsWord(std::string_view text, std::string_view word) {
    return text.starts_with(word) &&
           (text.size() == word.size() || !std::isalnum(static_cast<unsigned char>(text[word.size()])));
}

// What a font tag becomes, at its beginning and at its end.
std::pair<std::string, std::string> ReadFont(std::string_view tag) {
    std::string begin, end;
    if (const auto color = Attribute(tag, "color")) {
        const std::size_t hash = color->find('#');
        if (hash != color->npos) {
            const std::size_t stop = color->find_first_not_of("0123456789abcdefABCDEF", hash + 1);
            begin.append("<color=").append(color->substr(hash, stop - hash)).append(">");
            end = "</color>";
        }
    }
    if (const auto size = Attribute(tag, "size")) {
        constexpr std::string_view digits = "0123456789";
        const std::size_t first = size->find_first_of(digits);
        if (first != size->npos) {
            const std::size_t stop = size->find_first_not_of(digits, first);
            begin.append("<size=").append(size->substr(first, stop - first)).append(">");
            end.insert(0, "</size>");
        }
    }
    return {begin, end};
}

} // namespace

Markup HtmlToMarkup(std::string_view html) {
    std::string text(html);
    RemoveElements(text, "<head", "</head>");
    RemoveElements(text, "<script", "</script>");
    ReplaceAll(text, "&amp;", "&");
    std::erase_if(text, [](char c) { return c == '\r' || c == '\n'; });

    std::string made;
    std::size_t written = 0;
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

Markup FontTagsToMarkup(std::string_view text) {
    struct Change {
        std::size_t at, length;
        std::string by;
    };
    std::vector<Change> changes;
    std::vector<std::pair<std::size_t, std::string>> open; // fonts: their change, and what ends them
    for (std::size_t at = text.find('<'); at != text.npos; at = text.find('<', at + 1)) {
        const std::size_t end = text.find('>', at);
        if (end == text.npos) break;
        const std::string_view tag = text.substr(at, end + 1 - at);
        std::string_view inside = Trim(text.substr(at + 1, end - at - 1));
        const bool isClosing = inside.starts_with('/');
        if (isClosing) inside = Trim(inside.substr(1));
        if (tag == "<br/>") {
            changes.push_back({at, tag.size(), "\n"});
        } else if (inside == "strong") {
            changes.push_back({at, tag.size(), isClosing ? "</b>" : "<b>"});
        } else if (!isClosing && IsWord(inside, "font")) {
            auto [begin, closing] = ReadFont(inside);
            open.emplace_back(changes.size(), std::move(closing));
            changes.push_back({at, tag.size(), std::move(begin)});
        } else if (isClosing && inside == "font" && !open.empty()) {
            changes.push_back({at, tag.size(), std::move(open.back().second)});
            open.pop_back();
        }
    }
    for (const auto& [change, closing] : open) // those that nothing ends stay
        changes[change].by = text.substr(changes[change].at, changes[change].length);

    std::string made;
    std::size_t written = 0;
    for (const Change& change : changes) {
        made.append(text.substr(written, change.at - written)).append(change.by);
        written = change.at + change.length;
    }
    return Markup(made.append(text.substr(written)));
}

} // namespace pino
