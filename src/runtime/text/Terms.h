#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace pino {

// The texts of one language, from a file that translators edit:
//
//     # whoever sees this: a remark
//     lang/generic/yes = Yes
//     lang/popups/logout/question = Do you really want to leave?|Your game goes on without you.
//     lang/time/days = {0} days
//
// One term a line. "|" breaks the line, {0} and {name} are filled in, tags as in Markup are allowed. A line
// that begins with blanks continues the one before.
struct Terms {
    std::map<std::string, std::string, std::less<>> texts;
    std::vector<std::string> faults; // "en.txt:12: this term was there before"

    static Terms Read(std::string_view content, const std::string& fileName);
};

// The parameters a text asks for, such as "0" and "name", each once and sorted.
std::vector<std::string> ParametersOf(std::string_view text);

} // namespace pino
