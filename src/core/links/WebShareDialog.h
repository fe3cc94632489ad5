#pragma once
#include "core/links/WebService.h"
#include "integrations/social/IShareDialog.h"
#include "wiring/Inject.h"

namespace pino {

struct ClientSetup;

// The dialog is a page of the network: ClientSetup::socialPage.
class WebShareDialog : public IShareDialog, public Injectable {
public:
    void ShareByUrl(const std::string& appId, const std::string& path, std::function<void(Result)> onEnded) override;

private:
    Inject<ClientSetup> setup{this};
    Inject<WebService> web{this};
};

} // namespace pino
