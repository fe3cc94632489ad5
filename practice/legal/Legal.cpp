/*
 * Serves the terms, privacy and imprint pages in German and English from texts built into the
 * program. The constructor registers each path of the table with the desk, and Answer later looks
 * the requested path up in the same table and wraps the text into a full HTML document. Nothing is
 * read from disk or changed while running.
 */
#include "practice/legal/Legal.h"

#include "practice/House.h"

namespace pino::practice {

namespace {

// Each text starts at <body> and closes </html> itself, because Answer puts only the opening tag
// and the head before it. Raw literals don't process escapes, so the soft hyphen in the first
// heading stands in an ordinary literal between two raw ones.
constexpr std::pair<std::string_view, std::string_view> pages[]{
    {"/de/legal/terms", R"(<body>
<h1>Nutzungs)" "\u00AD" R"(bedingungen</h1>
Der Übungsdienst läuft auf deinem eigenen Rechner oder in deinem Netz.
<h2>Chips</h2>
Chips sind Spielgeld: Was der Shop verkauft, kostet nur Übungsgeld, und nichts davon lässt sich auszahlen.
<h2>Fair spielen</h2>
<ul><li>Wer eine Partie mit anderen Menschen verlässt, muss kurz aussetzen.</li>
<li>Ein Konto ohne E-Mail-Adresse lässt sich nicht wiederherstellen.</li></ul>
</body></html>)"},
    {"/en/legal/terms", R"(<body>
<h1>Terms of use</h1>
The practice service runs on your own machine or in your network.
<h2>Chips</h2>
Chips are play money: what the shop sells costs practice money only, and none of it can be paid out.
<h2>Fair play</h2>
<ul><li>Whoever leaves a game with other people has to sit out for a moment.</li>
<li>An account without an e-mail address cannot be restored.</li></ul>
</body></html>)"},
    {"/de/legal/privacy", R"(<body>
<h1>Datenschutz</h1>
Der Übungsdienst speichert:
<ul><li>deinen Spielnamen, dein eigenes Bild und deine Einstellungen</li>
<li>deine Chips, Käufe und Ergebnisse, und jede gespielte Runde</li>
<li>deine E-Mail-Adresse, falls du eine angibst; dein Passwort selbst speichert er nicht</li>
<li>E-Mails an dich: Er verschickt sie nicht, sondern legt sie in einen Ordner</li>
<li>deine Freunde und die Spieler, die du ignorierst</li>
<li>Nachrichten, die noch nicht angekommen sind</li>
<li>deinen Clan und was du für ihn schreibst</li></ul>
Alles bleibt auf dem Rechner, auf dem er läuft.
</body></html>)"},
    {"/en/legal/privacy", R"(<body>
<h1>Privacy</h1>
The practice service stores:
<ul><li>your player name, your own picture and your settings</li>
<li>your chips, purchases and results, and every round you played</li>
<li>your e-mail address if you give one; never your password itself</li>
<li>e-mails to you: it does not send them, but puts them into a folder</li>
<li>your friends, and the players you ignore</li>
<li>messages that have not arrived yet</li>
<li>your clan, and what you write for it</li></ul>
Everything stays on the machine that runs it.
</body></html>)"},
    {"/de/legal/imprint", R"(<body>
<h1>Impressum</h1>
Verantwortlich ist, wer diesen Übungsdienst betreibt.
</body></html>)"},
    {"/en/legal/imprint", R"(<body>
<h1>Imprint</h1>
Whoever runs this practice service is responsible for it.
</body></html>)"},
};

} // namespace

// Registering straight from the table means that a new entry in it is served without further code.
Legal::Legal(House& house) {
    for (const auto& [path, page] : pages) house.desk.OnAddress(std::string(path), this, &Legal::Answer);
}

Desk::Http Legal::Answer(const HttpRequest& request) {
    // The result of the search is used without comparing it to the end, which relies on the desk
    // calling Answer only for paths registered above. A handler added for another path needs its
    // own entry in the table.
    const auto page = std::ranges::find(pages, request.Path(), [](const auto& one) { return one.first; })->second;
    // The charset is named in the head and in the content type, since the German texts hold
    // umlauts as UTF-8.
    return HttpResponse{.status = 200,
                        .body = "<html><head><meta charset=\"utf-8\"><meta name=\"viewport\" content=\"width=device-width\"></head>" +
                                std::string(page),
                        .contentType = "text/html; charset=utf-8"};
}

} // namespace pino::practice
