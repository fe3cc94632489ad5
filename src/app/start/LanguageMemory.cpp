/*
 * Picks the language of a start from a list in order of preference, and stores later changes.
 * Choose has to be applied before Follow, or an automatic pick would be stored as a choice.
 */
#include "app/start/LanguageMemory.h"

#include <fmt/format.h>
#include <sstream>

#include "connection/preferences/PreferenceStore.h"
#include "core/config/AppConfig.h"
#include "core/config/ClientSetup.h"
#include "runtime/text/Localisation.h"

namespace pino {

std::string LanguageMemory::Choose() const {
    // With "de" stored and "fr,en" from the device, de is tried before fr and en.
    std::istringstream codes(fmt::format("{},{},{},{}", setup->language, preferences->Get("language").value_or(""),
                                         setup->launch.language, setup->deviceLanguages));
    for (std::string code; std::getline(codes, code, ',');)
        if (const std::string found = localisation->FindLanguage(code); !found.empty()) return found;
    return AppConfig::defaultLanguage;
}

void LanguageMemory::Follow() {
    localisation->onLanguageChanged.AddListener(this, &LanguageMemory::OnLanguageChanged);
    // The language was set before the listener came, so it is stored by hand.
    if (!setup->launch.language.empty()) OnLanguageChanged(); // chosen on the page around
}

void LanguageMemory::OnLanguageChanged() {
    preferences->Set("language", localisation->Language());
}

} // namespace pino
