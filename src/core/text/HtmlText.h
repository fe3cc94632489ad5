#pragma once
#include "runtime/text/Markup.h"

namespace pino {

// Pages that are written for the web, such as the terms of use: headings, lists, links. Tags that it does not
// know stay as they are.
Markup HtmlToMarkup(std::string_view html);

} // namespace pino
