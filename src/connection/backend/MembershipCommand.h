#pragma once
#include "connection/backend/BackendRequestCommand.h"

namespace pino {

class World;

// Founds, joins or leaves a clan, or enters for a tournament. Only the login tells who belongs where: whoever gets no
// answer logs in anew.
class MembershipCommand : public BackendRequestCommand {
protected:
    void Change(const BackendRequest& request) { Send(request, BackendErrors::SHOWN_UNLESS_UNANSWERED); }
    void OnError(int errorCode) override;
    Inject<World> world{this};
};

} // namespace pino
