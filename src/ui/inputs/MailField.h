#pragma once
#include <string>
#include <string_view>

#include "runtime/input/InputField.h"

namespace pino {

// What a field for a mail address says. Blanks, which nobody means to type into one, leave the field: what counts is what
// stands there.
std::string ReadAddress(InputField& field);
// Whether it looks like an address.
bool IsValidMail(std::string_view text);
// As a label shows it: a long one goes on in the next line behind its @.
std::string ShownAddress(std::string mail);

} // namespace pino
