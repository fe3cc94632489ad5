#include "ui/players/PlayerView.h"

#include "connection/PlayerEvent.h"
#include "runtime/SceneObject.h"
#include "runtime/input/Button.h"
#include "ui/AvatarView.h"

namespace pino {

void PlayerView::OnInstantiate() { Object().Require<Button>().onClick.AddListener(this, &PlayerView::OnClicked); }

// It hangs in every scene; a mediator in each of their contexts would do nothing but this.
void PlayerView::OnClicked() {
    if (const auto player = Object().Require<AvatarView>().Player()) dispatcher->Dispatch(PlayerEvent::PLAYER_CLICKED, player);
}

} // namespace pino
