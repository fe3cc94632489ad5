/*
 * Builds the address of the network's share page from the app id and path, opens it through
 * WebService and reports CANCELLED at once.
 */
#include "core/links/WebShareDialog.h"

#include "base/Encoding.h"
#include "core/config/ClientSetup.h"

namespace pino {

void WebShareDialog::ShareByUrl(const std::string& appId, const std::string& path, std::function<void(Result)> onEnded) {
    const SocialPage& network = setup->socialPage;
    web->OpenUrl(network.dialog + "?app_id=" + EscapeUrl(appId) + "&display=popup&href=" + EscapeUrl(network.canvas + path + "/"));
    onEnded(Result::CANCELLED); // what happens on that page stays there
}

} // namespace pino
