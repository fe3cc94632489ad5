/*
 * Shares the result of a game or a round as a picture with a text. Execute makes the screen, lets
 * its view fill it and passes it to Draw, which fixes the message and waits for the texture.
 * OnPicture then chooses the texts by platform and hands all to KavrinShare. Between Draw and
 * OnPicture the command has to stay alive, which is what Retain and Release are for.
 */
#include "table/sharing/SharingCommands.h"

#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/links/KavrinShare.h"
#include "game/table/GameModel.h"
#include "runtime/draw/Pixels.h"
#include "runtime/text/Localisation.h"
#include "table/phases/RoundEndItems.h"
#include "table/seats/PlayersView.h"
#include "table/sharing/SharingViews.h"
#include "ui/CanvasToPngView.h"

namespace pino {

namespace {

// The best first, and in the same order each time.
CardPlayers ByPoints(CardPlayers players) {
    // Equal points keep the order they came in: 500, 620, 500 becomes 620 and then both 500s as
    // they stood. So Execute and Message, which sort separately, agree. The list is a copy, and
    // the caller's stays unsorted.
    std::ranges::stable_sort(players, std::greater(), [](const CardPlayerPtr& player) { return player->points; });
    return players;
}

// An iterator into the given list, which must outlive it. Message dereferences it, so the user has
// to be among the players.
auto Me(const CardPlayers& players) { return std::ranges::find(players, true, &CardPlayer::isMe); }

} // namespace

void SharingCommand::Draw(SceneObject& picture) {
    message = Message(); // the next round may have begun when the picture is ready
    Retain();
    // The views ask for the drawing in Init, before this listener is added. That works because the
    // picture is only made later. AddOnce lets OnPicture run a single time, so that one Release
    // answers one Retain.
    picture.Require<CanvasToPngView>().onTextureCreated.AddOnce(this, &SharingCommand::OnPicture);
}

// Phones' share sheets ask for a subject and few words; elsewhere the text stands for itself.
void SharingCommand::OnPicture(const Pixels& picture) {
    const auto client = config->client;
    const bool isPhone = client == ClientPlatform::ANDROID || client == ClientPlatform::GOOGLE_PLAY ||
                         client == ClientPlatform::AMAZON || client == ClientPlatform::HUAWEI || client == ClientPlatform::IOS;
    // The last argument differs: phones get the subject of the command there, the others the
    // homepage.
    if (isPhone)
        share->Share(picture, texts->Translate("lang/share/description", {" " + texts->Translate("game/title")}), texts->Translate(SubjectTerm()));
    else
        share->Share(picture, message, texts->Translate("game/links/homepage"));
    // Stays last, after the final use of the command's members.
    Release();
}

void SharingGameResultCommand::Execute() {
    if (world->Find("SHARING_SCREEN_GAMERESULT")) return;
    const CardPlayers players = ByPoints(Data<CardPlayers>());
    auto& view = Library::Make<SharingGameResultView>(TemplateId::SHARING_SCREEN_GAMERESULT, *world);
    // The user's index in the sorted list, counted from 0, not his rank.
    view.Init(players, int(Me(players) - players.begin()));
    Draw(view.Object());
}

// "Pinochle - place 1, ... Me: 620, Anna: 410 - https://..."
std::string SharingGameResultCommand::Message() const {
    const CardPlayers players = ByPoints(Data<CardPlayers>());
    std::string list;
    for (const CardPlayerPtr& player : players)
        list += fmt::format("{}{}: {}", list.empty() ? "" : ", ", player->isMe ? texts->Translate("lang/share/me") : SeatName(*player->info, *texts),
                            texts->GetCulture().Number(player->points));
    return fmt::format("{} - {}, \n\n{} - {}", texts->Translate("game/title"), texts->Translate("lang/share/rank", {(*Me(players))->rank}), list,
                       texts->Translate("game/links/homepage"));
}

void SharingRoundResultCommand::Execute() {
    // Without the data of a finished round there is nothing to draw, and Outcome, which Draw
    // reaches through Message, would dereference null.
    if (world->Find("SHARING_SCREEN_ROUNDRESULT") || !table->roundEndData) return;
    auto& view = Library::Make<SharingRoundResultView>(TemplateId::SHARING_SCREEN_ROUNDRESULT, *world);
    view.Init(table->roundEndData->playerDataList);
    Draw(view.Object());
}

std::string SharingRoundResultCommand::Message() const {
    return texts->Translate("game/title") + " - " + Outcome() + " - " + texts->Translate("game/links/homepage");
}

// Whoever has lost has counted points, too, but got none for them.
std::string SharingRoundResultCommand::Outcome() const {
    const RoundEndData& round = *table->roundEndData;
    // The list is indexed by the number of the team. A number outside it makes at() throw.
    const RoundEndPlayerData& team = round.playerDataList.at(std::size_t(round.declarer->team));
    // Lost rounds and special games get a verdict with the declarer's name, his bid and the score
    // without its sign, so -300 is passed as 300. Anything else, a score of 0 included, lists the
    // points below.
    if (team.score < 0 || rules::IsSpecialGame(team.gameType))
        return texts->Translate(VerdictTerm(team), {SeatName(*round.declarer->info, *texts), team.bidValue, std::abs(team.score)});
    const TextValues values = TextValues()
                                  .Set("total", team.GetPointSum())
                                  .Set("trickpoints", team.GetTrickScore())
                                  .Set("tricks", team.GetTrickCount())
                                  .Set("meldpoints", team.GetMeldsScore());
    return texts->Translate("game/popups/round_end/share", values);
}

} // namespace pino
