/*
 * Checks an address and passes it to onOpen, unless the same one was passed on within the last
 * second. SendEmail builds a mailto address and goes the same way.
 */
#include "core/links/WebService.h"

#include "base/Encoding.h"
#include "base/Log.h"
#include "net/Http.h"

namespace pino {

void WebService::OpenUrl(std::string url) {
    std::string escaped;
    for (const char c : url) c == ' ' ? escaped += "%20" : escaped += c;
    // A bare "mailto:" has 7 characters and is refused.
    const bool isMail = escaped.size() > 7 && escaped.starts_with("mailto:");
    if (!isMail && !IsWebAddress(escaped)) {
        log::Error("not opened, for it is no web or mail address: {}", WithoutQuery(escaped));
        return;
    }
    const double now = world.GetClock().RealTime();
    // An ignored click leaves lastTime alone, so the second counts from the last address let
    // through.
    if (escaped == lastAddress && now < lastTime + 1) return; // a double click means one page
    lastAddress = escaped;
    lastTime = now;
    if (onOpen) onOpen(escaped);
}

void WebService::SendEmail(std::string_view address, std::string_view subject, std::string_view body) {
    // Escaping keeps an "&" in the subject from starting a new field.
    OpenUrl("mailto:" + std::string(address) + "?subject=" + EscapeUrl(subject) + "&body=" + EscapeUrl(body));
}

} // namespace pino
