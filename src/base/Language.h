#pragma once
#include <string_view>
#include <utility>

namespace pino {

// The languages of the interface. The numbers are stored.
enum class Language { GERMAN, ENGLISH, POLISH, RUSSIAN, FRENCH };

// By the code of its texts, such as "de".
constexpr Language LanguageOf(std::string_view code) {
    constexpr std::pair<std::string_view, Language> languages[] = {{"de", Language::GERMAN},
                                                                   {"pl", Language::POLISH},
                                                                   {"ru", Language::RUSSIAN},
                                                                   {"fr", Language::FRENCH}};
    for (const auto& [start, language] : languages)
        if (code.starts_with(start)) return language;
    return Language::ENGLISH;
}

} // namespace pino
