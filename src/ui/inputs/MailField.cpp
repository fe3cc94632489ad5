/*
 * Takes blanks out of a mail field, judges by form alone whether a text can be an address, and
 * prepares one for a label. IsValidMail splits the text and gives each side to its own rule: the
 * name may be quoted or plain, the host needs an ending of letters.
 */
#include "ui/inputs/MailField.h"

#include <algorithm>
#include <cstdint>

namespace pino {

namespace {

constexpr auto isLetter = [](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); };
constexpr auto isLetterOrDigit = [](char c) { return isLetter(c) || (c >= '0' && c <= '9'); };

bool IsQuotedName(std::string_view name) {
    if (name.size() < 2 || name.front() != '"' || name.back() != '"') return false;
    name = name.substr(1, name.size() - 2);
    for (std::size_t i = 0; i < name.size(); ++i) {
        if (name[i] == '"' || name[i] == '\r') return false;
        if (name[i] != '\\') continue;
        // Steps over the escaped character, so that an escaped quote does not count as a bare one.
        // A backslash with nothing behind it fails.
        if (++i == name.size() || (name[i] != '"' && name[i] != '\r' && name[i] != '\\')) return false;
    }
    return true;
}

bool IsMailName(std::string_view name) {
    if (IsQuotedName(name)) return true;
    if (name.starts_with('.') || name.ends_with('.') || name.find("..") != name.npos) return false;
    return std::ranges::all_of(name, [](char c) {
        return isLetterOrDigit(c) ||
               std::string_view("-!#$%&'*+/=?^_{|}~`.").find(c) != std::string_view::npos;
    });
}

// A name that begins and ends with a letter or digit, then a dot and at least two letters, with dots between.
bool IsMailHost(std::string_view host) {
    // The cast matters where char is signed: bytes of UTF-8 letters would be negative there.
    const auto isNameLetter = [](char c) { return isLetterOrDigit(c) || std::uint8_t(c) >= 0x80; }; // also "müller"
    // Each dot may be the border. In "mail.abc2.com" the first leaves "abc2.com", whose digit is
    // refused; the second leaves "com", which passes.
    for (std::size_t dot = host.find('.'); dot != host.npos; dot = host.find('.', dot + 1)) {
        const std::string_view name = host.substr(0, dot), ending = host.substr(dot + 1);
        const auto isInName = [=](char c) { return isNameLetter(c) || c == '_' || c == '.' || c == '-'; };
        if (name.size() >= 2 && isNameLetter(name.front()) && isNameLetter(name.back()) &&
            std::ranges::all_of(name, isInName) && ending.size() >= 2 && isLetter(ending.front()) &&
            isLetter(ending.back()) &&
            std::ranges::all_of(ending, [](char c) { return isLetter(c) || c == '.'; }))
            return true;
    }
    return false;
}

} // namespace

std::string ReadAddress(InputField& field) {
    std::string text = field.GetText();
    std::erase(text, ' ');
    field.SetText(text);
    return text;
}

bool IsValidMail(std::string_view text) {
    // The last @, since a quoted name may contain one itself.
    const std::size_t at = text.rfind('@');
    return at != text.npos && IsMailName(text.substr(0, at)) && IsMailHost(text.substr(at + 1));
}

std::string ShownAddress(std::string mail) {
    // A space without width, where a line may break. The result is for showing only, as it no
    // longer equals the address.
    if (const auto at = mail.find('@'); at != mail.npos) mail.insert(at + 1, "\u200b");
    return mail;
}

} // namespace pino
