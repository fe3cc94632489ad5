/*
 * Shows the champions, awards and blog post as cards that move round in a circle. CyclerMediator
 * hands the slots to CyclerView as soon as they are ready and again whenever they change.
 * CyclerView moves its few card views on by one position at a time and gives the card at the last
 * position the next entry, so a handful of views can show a list of any length. Each
 * CyclerSlotView builds its content from a template that fits the type of its entry.
 */
#include "lobby/champions/CyclerView.h"

#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/links/WebService.h"
#include "core/text/PlayerNames.h"
#include "core/text/Times.h"
#include "events/AppEvent.h"
#include "events/ClanEvent.h"
#include "events/LobbyEvent.h"
#include "events/PlayerEvent.h"
#include "lobby/champions/CyclerSlots.h"
#include "people/PlayerInfo.h"
#include "runtime/draw/Canvas.h"
#include "runtime/motion/Animator.h"
#include "runtime/text/Text.h"
#include "ui/AvatarView.h"
#include "ui/ImageView.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"
#include "ui/players/ShowPlayer.h"

namespace pino {

namespace {

TemplateId TemplateOf(CyclerSlotType type) {
    return type == CyclerSlotType::BLOG   ? TemplateId::CYCLER_BLOG
           : type == CyclerSlotType::CLAN ? TemplateId::CYCLER_CLAN
                                          : TemplateId::CYCLER_ITEM;
}

// The one that was decided last.
std::pair<std::string, std::string> LastQuarter(const Clock& clock) {
    const auto today = LocalDate(clock.Now());
    const int quarter = int(unsigned(today.month())) / 3, year = int(today.year());
    return quarter == 0 ? std::pair("4", std::to_string(year - 1)) : std::pair(std::to_string(quarter), std::to_string(year));
}

} // namespace

// --- A card

void CyclerSlotView::SetTexts(const std::string& headline, const std::string& details, const std::string& first,
                              const std::string& second) {
    SetLabelTerm(*content, "Text_Headline", headline);
    SetLabelTerm(*content, "Text_Details", details, {first, second});
}

void CyclerSlotView::SetWreath(WreathType type) {
    for (const auto& [name, wreath] : {std::pair("Golden_Icon", WreathType::GOLD), std::pair("Green_Icon", WreathType::GREEN),
                                       std::pair("Clan_Icon", WreathType::CLAN)})
        if (SceneObject* icon = content->FindDeepChild(name)) icon->SetActive(wreath == type);
}

void CyclerSlotView::SetChampion(const CyclerSlot* slot) {
    // The old content goes even if there is nothing new to show, so a null slot leaves the card
    // empty.
    if (content) std::exchange(content, nullptr)->Destroy();
    // Init looks for this type to keep the card in sight where it is, even though the entries have
    // been made anew.
    shown = slot ? std::optional(slot->type) : std::nullopt;
    if (!slot) return;
    content = Library::Instantiate(TemplateOf(slot->type), RequireChild(Object(), "Place"));
    if (!content) return;
    World& world = GetWorld();
    const Culture& culture = world.System<Localisation>().GetCulture();
    const std::string score = culture.Number(slot->score), rounds = culture.Number(slot->rounds);
    const auto [quarter, year] = LastQuarter(world.GetClock());
    if (slot->player) {
        ShowPlayer(*content, slot->player);
        // The handler holds the player himself and not the slot: the slot lies in the vector of
        // CyclerSlots, which changes with the next message.
        content->Require<Button>().onClick.AddListener(
            this, [this, player = slot->player] { dispatcher->Dispatch(PlayerEvent::PLAYER_CLICKED, player); });
    }
    // Cleared first, because the newest member and the live awards return below without setting a
    // wreath.
    SetWreath(WreathType::NONE);
    switch (slot->type) {
    case CyclerSlotType::DAILY:
        SetTexts("lang/lobby/league/champion_daily", "lang/lobby/league/champion_daily_details", score, rounds);
        return SetWreath(WreathType::GREEN);
    case CyclerSlotType::MONTHLY:
        SetTexts("lang/lobby/league/champion_monthly", "lang/lobby/league/champion_monthly_details", score, rounds);
        return SetWreath(WreathType::GREEN);
    case CyclerSlotType::QUATERLY:
        SetTexts("game/popups/league_specific/champion_quaterly", "lang/lobby/league/champion_quaterly_details", quarter, year);
        return SetWreath(WreathType::GOLD);
    case CyclerSlotType::CLAN:
        SetTexts("lang/clan/league/champion_league", "lang/clan/league/champion_league_details", quarter, year);
        // ShowPlayer ran only for a slot with a player, so name and picture of the clan are set by
        // hand.
        SetLabelText(*content, "Text_Name", ShortClanName(*slot->clan));
        content->GetInChildren<AvatarView>()->Init(slot->clan);
        content->Require<Button>().onClick.AddListener(
            this, [this, clan = slot->clan] { dispatcher->Dispatch(ClanEvent::INFO, clan); });
        return SetWreath(WreathType::CLAN);
    case CyclerSlotType::NEWEST:
        return SetTexts("lang/lobby/league/newest_member", "lang/lobby/league/newest_member_details");
    case CyclerSlotType::ROUND:
        return SetTexts("lang/lobby/league/best_round", "lang/lobby/league/best_round_details", score, rounds);
    case CyclerSlotType::WINS:
        return SetTexts("lang/lobby/league/most_wins", "lang/lobby/league/most_wins_details", score, rounds);
    case CyclerSlotType::SCORE:
        return SetTexts("lang/lobby/league/best_score", "lang/lobby/league/best_score_details", score, rounds);
    case CyclerSlotType::BLOG:
        return ShowPost(slot->blog);
    }
}

void CyclerSlotView::ShowPost(const BlogInfo& post) {
    SetLabelText(*content, "Text_Headline", post.title);
    SetLabelText(*content, "Text_Details", post.details);
    if (!post.imageUrl.empty()) {
        auto& picture = RequireChild(*content, "FullImage").Require<ImageView>();
        // Or it would shine through while the card fades.
        picture.onImageLoaded.AddListener(this, [&icon = RequireChild(*content, "Icon")] { icon.SetActive(false); });
        // After the listener is in place, so that a picture which is there at once doesn't go
        // unnoticed.
        picture.Init(post.imageUrl);
    }
    // The address is copied into the handler, as the post belongs to a slot that may be replaced
    // while the card is still up.
    content->Require<KavrinButton>().onLinkClick.AddListener(
        this, [this, url = post.blogUrl] { GetWorld().System<WebService>().OpenUrl(url); });
}

void CyclerSlotView::Settle() {
    auto& animator = Object().Require<Animator>();
    // Plays the current state from its end, 1, which skips the movement. An animator that has no
    // state yet is left alone.
    if (!animator.State().empty()) animator.Play(animator.State(), 1);
}

void CyclerSlotView::SetPosition(int position) { Object().Require<Animator>().SetInt("position", position); }

// --- All of them

void CyclerView::OnInstantiate() { playerViews = Object().GetAllInChildren<CyclerSlotView>(); }

void CyclerView::OnShown() {
    // Otherwise a second Cycle could run beside the first and the cards would move twice as often.
    StopRoutines();
    StartRoutine(Cycle());
}

Routine CyclerView::Cycle() {
    auto& group = Object().Require<Group>();
    // Invisible while the cards take their places. The first wait comes before the positions are
    // set, the second gives the animators a frame to react to them; only then can Settle jump to
    // the end of the movement.
    group.SetAlpha(0);
    co_await EndOfFrame();
    SetPositions();
    co_await EndOfFrame();
    for (CyclerSlotView* each : playerViews) each->Settle(); // whoever closes a page sees the next card stand there, not come
    group.SetAlpha(1);
    for (;;) {
        co_await Seconds(stay);
        // A single entry would only be replaced by itself, so it stays where it is. Without slots,
        // the loop just waits on.
        if (champions && champions->Entries().size() > 1) SetPositions();
    }
}

void CyclerView::Init(const CyclerSlots& slots) {
    champions = &slots;
    // With nobody to show, the invitation stays up.
    if (slots.Entries().empty()) return;
    if (SceneObject* invitation = Object().FindDeepChild("Invitation")) invitation->SetActive(false);
    // The view in sight is the one at position 2. With 3 views and cycleIndex 1, inSight is 3, so
    // view 3 % 3 = 0, which SetPositions puts at (0 + 1) % 3 + 1 = 2.
    const int count = static_cast<int>(playerViews.size()), inSight = count + 1 - cycleIndex;
    // Whoever reads a card, or is about to press it, keeps it.
    const auto same = std::ranges::find(slots.Entries(), playerViews[inSight % count]->shown, &CyclerSlot::type);
    // One less, because GetNextChampion counts up before it reads: the card in sight, filled
    // first, gets its own type again. If that type is gone, the count goes on from where it was.
    if (same != slots.Entries().end()) championIndex = static_cast<int>(same - slots.Entries().begin()) - 1;
    // After the card in sight comes the one before it in the list.
    for (int i = 0; i < count; ++i) playerViews[(inSight + count - i) % count]->SetChampion(GetNextChampion());
}

const CyclerSlot* CyclerView::GetNextChampion() {
    if (!champions || champions->Entries().empty()) return nullptr;
    // The comparison is >= because the list may have become shorter since the last call: 7 goes to
    // 8, and with 5 entries back to 0.
    if (++championIndex >= std::ssize(champions->Entries())) championIndex = 0;
    return &champions->Entries()[championIndex];
}

// Each card goes on by one; whoever reaches the last position, which nobody sees, shows somebody else.
void CyclerView::SetPositions() {
    const int count = static_cast<int>(playerViews.size());
    // Runs from 1 to count. With 3 views, 1 gives them the positions 2, 3, 1 and 2 gives 3, 1, 2;
    // in each step just one view is at the last position and gets a new entry.
    if (++cycleIndex > count) cycleIndex = 1;
    for (int i = 0; i < count; ++i) {
        const int position = (i + cycleIndex) % count + 1;
        playerViews[i]->SetPosition(position);
        if (position == count) playerViews[i]->SetChampion(GetNextChampion());
    }
}

void CyclerMediator::OnRegister() {
    // If both messages came before this view did, CHAMPIONS_LOADED is already over and would be
    // missed. If not, the listener fills the view later.
    if (champions->IsReady()) Refresh();
}

void CyclerMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, AppEvent::CHAMPIONS_LOADED, this, &CyclerMediator::Refresh);
    dispatcher->UpdateListener(toAdd, LobbyEvent::CYCLER_REFRESHED, this, &CyclerMediator::Refresh);
}

void CyclerMediator::Refresh() { view->Init(*champions); }

} // namespace pino
