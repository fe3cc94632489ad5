/*
 * Turns a place in a ranking into a picture and a message, and hands both to the share service.
 * The command makes the view from a template, listens for its picture and then lets it fill and
 * draw itself. When the picture is there, OnPicture adds the text and the page. The place is kept
 * in the command meanwhile, since both the view and the message are made from it.
 */
#include "tournaments/leagues/LeagueSharing.h"

#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/links/KavrinShare.h"
#include "core/links/Links.h"
#include "core/text/PlayerNames.h"
#include "runtime/draw/Pixels.h"
#include "runtime/text/Localisation.h"
#include "ui/AvatarView.h"
#include "ui/CanvasToPngView.h"
#include "ui/Labels.h"
#include "wiring/BaseContext.h"

namespace pino {

using enum LeagueMode;

namespace {

// The headline of the picture, and the words beside it.
std::pair<const char*, const char*> SharingTermsOf(LeagueMode mode) {
    switch (mode) {
        case LEAGUE:
            return {"lang/share/quarter_league", "lang/share/league_quarter"};
        case STARS:
            return {"lang/share/star_raring_league", "lang/share/league_star_rating"};
        case CHIPS:
            return {"lang/share/chips_league", "lang/share/league_chips"};
        case FRIENDS:
            return {"lang/share/friends_league", "lang/share/league_friends"};
        default:
            return {"lang/share/clan_league", "lang/clan/sharing/show_clan_league"};
    }
}

// Some programs that texts are shared with swallow a bare line break. Translators may write one as a backslash and an n.
std::string BreakLines(std::string text) {
    // Written breaks become real ones first, so that the second loop finds them too. It puts a
    // space before each break, and the break moves to at + 1; stepping by 2 passes it, or the loop
    // would find the same one forever.
    for (std::size_t at = 0; (at = text.find("\\n", at)) != text.npos;) text.replace(at, 2, "\n");
    for (std::size_t at = 0; (at = text.find('\n', at)) != text.npos; at += 2) text.insert(at, " ");
    return text;
}

} // namespace

// An item shared from CLAN_LEAGUE must have its clan, and one from another mode its player: they
// are used here without a check.
void SharingLeagueResultView::Init(const LeagueSharingData& place) {
    const auto& [item, count, mode] = place;
    const auto& texts = GetWorld().System<Localisation>();
    const bool isClan = mode == CLAN_LEAGUE;
    SetLabelTerm(Object(), "Text_Title_Headline", SharingTermsOf(mode).first, {texts.Translate("game/title")});
    SetLabelText(Object(), "Text_Name", texts.GetCulture().Upper(isClan ? ShortClanName(*item.clan) : item.player->name));
    SetLabelTerm(Object(), "Text_Value", mode == FRIENDS ? "lang/share/league_long" : "lang/share/league_short", {item.rank, count});
    RequireChild(Object(), "FullImage").Require<AvatarView>().Init(isClan ? AvatarProvider(item.clan) : AvatarProvider(item.player));
    RequireChild(Object(), "Image_Kranz").SetActive(mode == LEAGUE || mode == FRIENDS || isClan);
    RequireChild(Object(), "Chips").SetActive(mode == CHIPS);
    RequireChild(Object(), "Stars").SetActive(mode == STARS || isClan);
    // Drawing comes last, when the labels, the avatar and the ornaments are set.
    Object().Require<CanvasToPngView>().DrawWithAvatars();
}

void SharingLeagueResultCommand::Execute() {
    place = Data<LeagueSharingData>();
    const bool isClan = place.leagueMode == CLAN_LEAGUE;
    const TemplateId picture = isClan ? TemplateId::SHARING_SCREEN_CLAN_LEAGUE : TemplateId::SHARING_SCREEN_LEAGUE;
    // A picture of this kind is still in the world, so a second press does nothing.
    if (world->Find(InfoOf(picture).name)) return;
    auto& view = Library::Make<SharingLeagueResultView>(picture, *Context().Root()); // whoever sits down at a table is not followed by it
    // Listen before Init, because Init starts the drawing and the picture could otherwise come
    // unheard.
    view.Object().Require<CanvasToPngView>().onTextureCreated.AddOnce(this, &SharingLeagueResultCommand::OnPicture);
    view.Init(place);
}

void SharingLeagueResultCommand::OnPicture(const Pixels& picture) {
    const std::string page = texts->Translate(place.leagueMode == CLAN_LEAGUE ? gameWebsite : "game/links/homepage");
    // The page goes into the text and is also passed on its own.
    share->Share(picture, BreakLines(Message()) + " - " + page, page);
}

std::string SharingLeagueResultCommand::Message() const {
    const auto& [item, count, mode] = place;
    const char* const term = SharingTermsOf(mode).second;
    // A clan's message also names the user who shares it; among friends the count stands beside
    // the rank, as in 3 of 13.
    if (mode == CLAN_LEAGUE) return texts->Translate(term, {ShortClanName(*item.clan), user->Name(), item.rank});
    if (mode == FRIENDS) return texts->Translate(term, {item.player->name, item.rank, count});
    return texts->Translate(term, {item.player->name, item.rank, texts->Translate("game/title")});
}

} // namespace pino
