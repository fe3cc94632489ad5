#pragma once
#include "runtime/text/Markup.h"

namespace pino {

// Pages that are written for the web, such as the terms of use: headings, lists, links. Tags that it does not
// know stay as they are.
Markup HtmlToMarkup(std::string_view html);

// Texts that come with <font color="#1a2b3c" size="12"> and <strong>.
Markup FontTagsToMarkup(std::string_view text);

} // namespace pino
