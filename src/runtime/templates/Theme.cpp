/*
 * Reads colours and styles from theme.xml once, when the Theme is made, and only looks them up
 * after that. A broken entry, a name that stands twice or an unknown section throws out of the
 * constructor, so no half-read Theme exists. GetColor and ApplyStyle are const and work on the two
 * maps filled there.
 */
#include "runtime/templates/Theme.h"

#include <cstdlib>
#include <fmt/format.h>

namespace pino {

namespace {

Color ReadHex(const TemplateNode& node) {
    const std::string text = node.Get("value");
    // `end` stays null when the length or the # is wrong, as strtoul does not run then; otherwise
    // it must have reached the end of the text.
    char* end = nullptr;
    const unsigned long value =
        text.size() == 7 && text[0] == '#' ? std::strtoul(text.c_str() + 1, &end, 16) : 0;
    if (!end || *end) throw TemplateError(node, fmt::format("\"{}\" is no colour", text));
    // Two digits for each channel: #FF8000 gives 255, 128 and 0, so 1, about 0.5 and 0.
    return {(value >> 16) / 255.0f, (value >> 8 & 255) / 255.0f, (value & 255) / 255.0f, 1};
}

} // namespace

Theme::Theme(World& aWorld) : WorldSystem(aWorld) {
    const TemplateNode file = LoadXml("theme.xml");
    for (const TemplateNode& section : file.children) {
        for (const TemplateNode& entry : section.children) {
            const std::string name = entry.Get("name");
            if (section.tag == "colors") {
                if (!colors.emplace(name, ReadHex(entry)).second)
                    throw TemplateError(entry, "stands twice: " + name);
            } else if (section.tag == "styles") {
                // A copy, since the name is only the key here: ApplyStyle hands on the attributes
                // that are kept.
                TemplateNode style = entry;
                style.Take("name");
                if (!styles.emplace(name, std::move(style)).second)
                    throw TemplateError(entry, "stands twice: " + name);
            } else {
                throw TemplateError(section, "unknown section " + section.tag);
            }
        }
    }
}

Color Theme::GetColor(std::string_view role) const {
    // Without a slash, substr takes the whole role as the key.
    const std::size_t slash = role.find('/');
    const auto found = colors.find(role.substr(0, slash));
    if (found == colors.end())
        throw std::invalid_argument(fmt::format("no colour \"{}\" in the theme", role));
    Color color = found->second;
    if (slash != role.npos) color.a = std::strtof(std::string(role.substr(slash + 1)).c_str(), nullptr);
    return color;
}

void Theme::ApplyStyle(TemplateNode& element, const std::string& name) const {
    const auto found = styles.find(name.empty() ? element.tag : element.tag + "." + name);
    if (found == styles.end()) {
        if (name.empty()) return;
        throw TemplateError(element, fmt::format("no style \"{}.{}\" in the theme", element.tag, name));
    }
    // Only what the element lacks is set, so the value reached first wins. A base is looked up
    // under the same tag: style="big" inside "button.main" leads to "button.big".
    for (const auto& [attribute, value] : found->second.attributes)
        if (attribute == "style")
            ApplyStyle(element, value); // builds on another one
        else if (!element.Find(attribute))
            element.Set(attribute, value);
}

} // namespace pino
