#include "practice/legal/Legal.h"

#include "practice/House.h"

namespace pino::practice {

namespace {

constexpr std::pair<std::string_view, std::string_view> pages[]{
    {"/de/legal/terms", R"(<html><body>
<h1>Spielregeln des Hauses</h1>
Der Übungsdienst läuft auf deinem eigenen Rechner oder in deinem Netz.
<h2>Chips</h2>
Chips sind Spielgeld: Was der Shop verkauft, kostet nur Übungsgeld, und nichts davon lässt sich auszahlen.
<h2>Fair spielen</h2>
<ul><li>Wer eine Partie mit anderen Menschen verlässt, muss kurz aussetzen.</li>
<li>Verlorene Konten kann niemand wiederherstellen.</li></ul>
</body></html>)"},
    {"/en/legal/terms", R"(<html><body>
<h1>House rules</h1>
The practice service runs on your own machine or in your network.
<h2>Chips</h2>
Chips are play money: what the shop sells costs practice money only, and nothing of it can be paid out.
<h2>Fair play</h2>
<ul><li>Who leaves a game with other people has to sit out for a moment.</li>
<li>Nobody can restore a lost account.</li></ul>
</body></html>)"},
    {"/de/legal/privacy", R"(<html><body>
<h1>Datenschutz</h1>
Der Übungsdienst speichert:
<ul><li>deinen Spielnamen, deine Chips und Ergebnisse</li>
<li>deine E-Mail-Adresse, falls du eine angibst; das Kennwort selbst speichert er nicht</li>
<li>deine Einstellungen</li></ul>
Alles bleibt auf dem Rechner, auf dem er läuft.
</body></html>)"},
    {"/en/legal/privacy", R"(<html><body>
<h1>Privacy</h1>
The practice service stores:
<ul><li>your player name, your chips and results</li>
<li>your mail address if you give one; never the password itself</li>
<li>your settings</li></ul>
Everything stays on the machine that runs it.
</body></html>)"},
    {"/de/legal/imprint", R"(<html><body>
<h1>Impressum</h1>
Verantwortlich ist, wer diesen Übungsdienst betreibt.
</body></html>)"},
    {"/en/legal/imprint", R"(<html><body>
<h1>Imprint</h1>
Whoever runs this practice service is responsible for it.
</body></html>)"},
};

} // namespace

Legal::Legal(House& house) {
    for (const auto& [path, page] : pages) house.desk.OnAddress(std::string(path), this, &Legal::Answer);
}

Desk::Http Legal::Answer(const HttpRequest& request) {
    return HttpResponse{200, std::string(std::ranges::find(pages, request.Path(), [](const auto& one) { return one.first; })->second)};
}

} // namespace pino::practice
