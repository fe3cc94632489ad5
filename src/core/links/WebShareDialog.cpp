#include "core/links/WebShareDialog.h"

#include "base/Encoding.h"
#include "core/config/ClientSetup.h"

namespace pino {

void WebShareDialog::ShareByUrl(const std::string& page, std::function<void(Result)> onEnded) {
    web->OpenUrl(setup->shareDialog + "&display=popup&href=" + EscapeUrl(page + "/"));
    onEnded(Result::CANCELLED); // what happens on that page stays there
}

} // namespace pino
