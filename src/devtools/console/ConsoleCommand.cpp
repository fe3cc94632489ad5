/*
 * Splits a typed line at its blanks, reads the first word as the command's type and keeps the
 * others as parameters.
 */
#include "devtools/console/ConsoleCommand.h"

#include "wiring/TypeKey.h"

namespace pino {

ConsoleCommand ConsoleCommand::FromString(const std::string& text) {
    ConsoleCommand command;
    std::string_view rest = text;
    // Runs at least once, so even an empty text leaves one (empty) word and front() below is
    // valid. Two blanks in a row give an empty parameter between them.
    for (bool isLast = false; !isLast;) {
        const std::size_t end = rest.find(' ');
        isLast = end == rest.npos;
        command.parameters.emplace_back(rest.substr(0, end));
        if (!isLast) rest.remove_prefix(end + 1);
    }
    // "quality 2" becomes QUALITY with {"2"}; an unknown first word becomes NONE and is dropped
    // like a known one.
    command.type = EnumValue::Read<ConsoleCommandType>(command.parameters.front()).value_or(ConsoleCommandType::NONE);
    command.parameters.erase(command.parameters.begin());
    return command;
}

} // namespace pino
