#pragma once
#include "practice/PracticeService.h"

namespace pino::practice {

// Answers an operator, who may do anything: reachable only from the machine itself, and only when asked for. What changes
// something is a POST: curl --data 'uid=17&chips=500' http://127.0.0.1:PORT/gift
//
//     /set?version=maintenance    also outdated, broken, failing, silent, current
//     /set?assets=off             also ads, game, pings, logins, backend; on again by "on"
//     /set?backendError=10019     answers the next backend request; html=on answers it with a web page
//     /set?confirmsFirst=on       new accounts have to confirm their address before they log in
//     /set?loseAnswer=payment/buy_with_chips    of the next request for this action; also loseRequest, delayAnswer,
//                                               emptyAnswer
//     /set?chipsOnly=on           the shop takes nothing else
//     /set?videoPause=93600       seconds between two videos
//     /set?loginError=0,3600,2    refuses the next login to the game server
//     /message?user=NAME&type=MAINTENANCE&action=4&json={"icon":"6"}    shows a message
//     /postbox?uid=17&type=MAINTENANCE&action=4&json={"icon":"6"}    the same at his next login
//     /gift?uid=17&chips=500      tells him then that he got them; may be asked for several times
//     /news?user=NAME&id=7&text=TEXT&button=TEXT&link=ADDRESS&image=ADDRESS&action=4    the message of the day
//     /admin?user=NAME&text=TEXT    what an administrator says: words, or a code such as PROMOTION_SUCCESS
//     /card?user=NAME&image=ADDRESS&action=17&seconds=3600    greets the player with a picture; also priority=1, timer=off
//     /cards?user=NAME            what became of them: waiting, tapped or closed
//     /reward?token=TOKEN&item=chips100    a link with this "rewardLinkId" brings it
//     /appoint?user=NAME          makes him an administrator, whose client may cheat
//     /room?user=NAME&name=slots  puts the client into a room
//     /cut?user=NAME&reason=kick  ends the connection
//     /people                     who is here
//     /table?user=NAME&with=NAME&rounds=1&seats=3&stake=0&rules=0,6    lets one or two play; computer players
//                               take the other seats
//     /log                        what clients reported
//     /notes                      what they told of their devices
//     /mails                      what the service wrote to players
//     /letters                    what players wrote to the service; /letters?picture=0 shows the last report's first one
//     /settings?user=NAME         what the client stored last
HttpResponse AnswerOperator(PracticeService& service, const HttpRequest& request);
// From within the program, as it is written above.
HttpResponse Operate(PracticeService& service, const std::string& command);

} // namespace pino::practice
