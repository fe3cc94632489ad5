#pragma once
#include "clans/ClanRecords.h"
#include "core/popups/ClanQuestion.h"

namespace pino {

// The words for clans, as terms.
std::string ToTerm(ClanFocus focus);
std::string ToTerm(ClanRole role, bool isPlural = false);
std::string ToTerm(ClanTransactionReason reason);

// What is asked before an action, and told after it.
ClanText AskForRole(const ClanMemberRoleData& data, const ClanConfig& config);
ClanText TellOfRole(ClanMemberAction action, const std::string& name);

// A message whose button shows the inbox. Whoever sees what waits there needs no other message about it.
MessagePopupView& TellOfInbox(World& world, const ClanText& text);

} // namespace pino
