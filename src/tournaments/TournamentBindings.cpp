#include "tournaments/TournamentBindings.h"

#include "core/popups/PopupAction.h"
#include "events/CompetitionEvent.h"
#include "wiring/BaseContext.h"
#include "wiring/TellCommand.h"

namespace pino {

void MapTournaments(BaseContext& context) {
    context.commandBinder.Bind(PopupAction::SHOW_UPCOMING_TOURNAMENTS).To<TellCommand<CompetitionEvent::TOURNAMENTS>>();
}

} // namespace pino
