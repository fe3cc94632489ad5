#pragma once

namespace pino {

// The languages of the interface. The numbers are stored.
enum class Language { GERMAN, ENGLISH, POLISH, RUSSIAN, FRENCH };

} // namespace pino
