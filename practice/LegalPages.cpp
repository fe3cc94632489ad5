/*
 * Holds the legal pages as HTML inside the program and hands them out by their path, so that no
 * files are needed at run time.
 */
#include "practice/LegalPages.h"

#include <utility>

namespace pino {

namespace {

// Each page stands here in German and in English, and a change to one belongs in the other as
// well. They tell players what the service stores and how it treats them, so they have to follow
// the code when that changes. Inside a raw string, a closing parenthesis followed by a quote would
// end the page.
constexpr std::pair<std::string_view, std::string_view> pages[]{
    {"/de/legal/terms", R"(<html><body>
<h1>Spielregeln des Hauses</h1>
<p>Der Übungsdienst läuft auf Ihrem eigenen Rechner oder in Ihrem Netz. Chips sind Spielgeld: Sie lassen sich weder
kaufen noch auszahlen.</p>
<ul><li>Wer eine Partie mit anderen Menschen verlässt, muss kurz aussetzen.</li>
<li>Verlorene Konten kann niemand wiederherstellen.</li></ul>
</body></html>)"},
    {"/en/legal/terms", R"(<html><body>
<h1>House rules</h1>
<p>The practice service runs on your own machine or in your network. Chips are play money: they cannot be bought or
paid out.</p>
<ul><li>Who leaves a game with other people has to sit out for a moment.</li>
<li>Nobody can restore a lost account.</li></ul>
</body></html>)"},
    {"/de/legal/privacy", R"(<html><body>
<h1>Datenschutz</h1>
<p>Der Übungsdienst speichert:</p>
<ul><li>Ihren Spielnamen, Ihre Chips und Ergebnisse</li>
<li>Ihre E-Mail-Adresse, falls Sie eine angeben; das Kennwort selbst speichert er nicht</li>
<li>Ihre Einstellungen</li></ul>
<p>Alles bleibt auf dem Rechner, auf dem er läuft.</p>
</body></html>)"},
    {"/en/legal/privacy", R"(<html><body>
<h1>Privacy</h1>
<p>The practice service stores:</p>
<ul><li>your player name, your chips and results</li>
<li>your mail address if you give one; never the password itself</li>
<li>your settings</li></ul>
<p>Everything stays on the machine that runs it.</p>
</body></html>)"},
    {"/de/legal/imprint", R"(<html><body>
<h1>Impressum</h1>
<p>Verantwortlich ist, wer diesen Übungsdienst betreibt.</p>
</body></html>)"},
    {"/en/legal/imprint", R"(<html><body>
<h1>Imprint</h1>
<p>Whoever runs this practice service is responsible for it.</p>
</body></html>)"},
};

} // namespace

// The path must match exactly: "/de/legal/terms/" or "/fr/legal/terms" gives an empty view. The
// views point to literals, so they stay valid as long as the program runs.
std::string_view LegalPage(std::string_view path) {
    for (const auto& [name, page] : pages)
        if (name == path) return page;
    return {};
}

} // namespace pino
