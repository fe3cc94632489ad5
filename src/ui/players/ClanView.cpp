/*
 * Fills the avatar with a clan and sends ClanEvent::INFO on a click, unless the clan is missing or
 * nameless.
 */
#include "ui/players/ClanView.h"

#include "events/ClanEvent.h"
#include "runtime/SceneObject.h"
#include "runtime/input/Button.h"
#include "ui/AvatarView.h"

namespace pino {

void ClanView::OnInstantiate() {
    Object().Require<Button>().onClick.AddListener(this, [this] {
        if (clan && !clan->name.empty()) dispatcher->Dispatch(ClanEvent::INFO, clan);
    });
}

void ClanView::Init(ClanInfoPtr newClan) {
    clan = std::move(newClan);
    // The parameter has been moved from, so the member is passed.
    Object().Require<AvatarView>().Init(clan);
}

} // namespace pino
