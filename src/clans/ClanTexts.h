#pragma once
#include "clans/ClanRecords.h"
#include "core/popups/MessagePopupView.h"

namespace pino {

// The words for clans, as terms.
std::string ToTerm(ClanFocus focus);
std::string ToTerm(ClanRole role, bool isPlural = false);
std::string ToTerm(ClanTransactionReason reason);

// A question or a notice, with what fills its gaps.
struct ClanText {
    std::string term;
    TextValues values = {};
};
// What is asked before an action, and told after it.
ClanText AskForRole(const ClanMemberRoleData& data, const ClanConfig& config);
ClanText TellOfRole(ClanMemberAction action, const std::string& name);

// A message with one button, and a question; set up the rest on what they return. What has a negative icon is headed
// "attention".
MessagePopupView& TellOfClan(World& world, IconType icon, const ClanText& text);
MessagePopupView& AskAboutClan(World& world, int cid, IconType icon, const ClanText& text);
// A message whose button shows the inbox. Whoever sees what waits there needs no other message about it.
MessagePopupView& TellOfInbox(World& world, const ClanText& text);

} // namespace pino
