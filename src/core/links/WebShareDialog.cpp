#include "core/links/WebShareDialog.h"

#include "base/Encoding.h"
#include "core/config/ClientSetup.h"

namespace pino {

void WebShareDialog::ShareByUrl(const std::string& page, std::function<void(Result)>) {
    web->OpenUrl(setup->shareDialog + "&display=popup&href=" + EscapeUrl(page + "/"));
}

} // namespace pino
