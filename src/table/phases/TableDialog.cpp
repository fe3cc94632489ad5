#include "table/phases/TableDialog.h"

#include "core/views/PopupContainer.h"
#include "core/views/SafeArea.h"
#include "runtime/World.h"
#include "runtime/layout/AlignmentNames.h"
#include "runtime/layout/CanvasScaler.h"
#include "runtime/text/Text.h"
#include "table/Placement.h"

namespace pino {

namespace {

constexpr float margin = 6;
constexpr float bubble = 26; // is so high
constexpr float headline = 12; // of a dialog: so far below its upper edge
constexpr float leastName = 80; // of it more would be missing than is seen
constexpr float leastMove = 1; // smaller ones are not worth a new layout
constexpr const char* seats[]{"Player_View_0", "Player_View_1", "Player_View_2", "Player_View_3"};

} // namespace

void NamePlate::Cover(bool isCovered) {
    const bool wasCovered = IsCovered();
    dialogs += isCovered ? 1 : -1;
    if (IsCovered() == wasCovered) return;
    comingBack.Cancel();
    if (IsCovered()) return SetAlpha(0);
    comingBack = Tweens(Object()).Fade(1, 0.2).After(0.3); // else it flashes between two dialogs
}

void OwnNameCover::OnFrame() {
    if (!own) {
        const SceneObject* seat = GetWorld().Find("Player_View_0");
        own = seat ? seat->GetInChildren<NamePlate>() : nullptr;
        if (!own) return;
    }
    const SceneObject& name = own->Object();
    const bool isCovered = Object().ToWorld().Point(Object().LocalRect().Min()).x < name.ToWorld().Point({name.LocalRect().Right(), 0}).x;
    Cover(isCovered ? own.Get() : nullptr);
}

void OwnNameCover::Cover(NamePlate* plate) {
    if (covered.Get() == plate) return;
    if (covered) covered->Cover(false);
    if (plate) plate->Cover(true);
    covered = plate;
}

void TableDialogFitter::OnInstantiate() {
    GetWorld().System<Screen>().onResize.AddListener(this, [this] { Object().MarkLayout(); });
}

// The cards of the dabb may add a row to the hand, and raise the own seat; on a turned phone both take their new places.
void TableDialogFitter::OnFrame() {
    const Vec2 seat = SeatCorner().value_or(Vec2()) - placedBeside.value_or(Vec2());
    const RectSettings& rect = Object().Rectangle();
    const Vec2 away = IsElsewhere() ? Elsewhere(rect.sizeDelta) - rect.anchoredPosition : Vec2();
    const float written = placedBeforeChat - ChatStart(); // who ends writing by pressing a button finds it where it was
    if (std::abs(HandTop(Object()) - placedAbove) > leastMove || seat.Length() > leastMove || away.Length() > leastMove || written > leastMove)
        Object().MarkLayout();
}

// From the lower middle of the parent, in its units. Of what still follows the cards: where it will be, or the dialog leaps.
Rect TableDialogFitter::PlaceOf(const SceneObject& part) const {
    const SceneObject& parent = *Object().Parent();
    const Rect room = parent.LocalRect(), own = part.LocalRect();
    const Vec2 place = (part.WorldPosition() - parent.WorldPosition()).XY() * (1 / Object().GetInParents<CanvasScaler>()->Factor());
    const auto* moving = part.GetInParents<AboveHand>();
    return {place.x - room.Center().x + own.x, place.y - room.y + own.y + (moving ? moving->WayLeft() : 0), own.width, own.height};
}

Vec2 TableDialogFitter::Elsewhere(Vec2 size) const {
    const float leftmost = SafePadding(Object()).left + (size.x - Object().Parent()->Size().x) / 2;
    return dialog ? BesideDialog(size, leftmost) : OverTitle(size, leftmost);
}

// What stands beside the headline stays free, if there is room.
Vec2 TableDialogFitter::OverTitle(Vec2 size, float leftmost) const {
    const Rect place = PlaceOf(*title);
    const float left = place.x - margin + size.x / 2, right = place.Right() + margin - size.x / 2;
    float wanted = place.Center().x;
    const bool isName = !title->Get<Text>(); // above a chat; it begins on the left: its end is covered, or the whole
    if (isName) wanted = place.width > size.x + leastName ? right : left;
    return {std::max(std::min(wanted, right), leftmost), place.Center().y};
}

Vec2 TableDialogFitter::BesideDialog(Vec2 size, float leftmost) const {
    const Border safe = SafePadding(Object());
    const Rect place = PlaceOf(*dialog);
    const Rect above{place.Center().x - size.x / 2, place.Top() - margin, size.x, size.y};
    // Around the table's own dialogs nothing is dimmed, and below them lie the own seat and cards.
    const bool isAtTable = IsAtTable(*dialog);
    if (above.Top() <= Object().Parent()->Size().y - safe.top && !(isAtTable && HidesName(above))) return above.Center();
    if (isAtTable) return {place.Center().x, place.Top() - headline};
    const float below = place.y + margin - size.y;
    if (below >= safe.bottom) return {place.Center().x, below + size.y / 2};
    return {std::max(place.x - margin - size.x / 2, leftmost + margin), place.Top() - size.y / 2}; // left of the headline
}

bool TableDialogFitter::IsOver(Rect place, const NamePlate& plate) const {
    const Rect area = PlaceOf(plate.bubble && plate.bubble->IsRunning() ? *plate.bubble : plate.Object());
    return place.Top() > area.y + plate.rim && place.y < area.Top() - plate.rim && place.Right() > area.x && place.x < area.Right();
}

bool TableDialogFitter::HidesName(Rect place) const {
    return std::ranges::any_of(seats, [&](const char* player) {
        const SceneObject* seat = GetWorld().Find(player);
        const NamePlate* name = seat && seat->IsRunning() ? seat->GetInChildren<NamePlate>() : nullptr;
        return name && !name->IsCovered() && IsOver(place, *name);
    });
}

std::optional<Vec2> TableDialogFitter::SeatCorner() const {
    const SceneObject* seat = GetWorld().Find("Player_View_0");
    const SceneObject* pile = seat ? seat->FindDeepChild("Won_Place") : nullptr;
    if (!pile || !Object().GetInParents<CanvasScaler>()) return {};
    return Vec2(PlaceOf(*pile).Right(), PlaceOf(*seat).Top());
}

float TableDialogFitter::ChatStart() const {
    const SceneObject* line = placedBeside ? GetWorld().Find("InputField_Chat") : nullptr;
    return line ? PlaceOf(*line).x : 0;
}

// How high it may be to cover no more of the others than its least height does anyway. On an upright phone a dialog is as wide as
// the table, on other screens it lies between those at the sides.
float TableDialogFitter::RoomBelowOthers(float lowest, float highest, float least, bool isUpright) const {
    float room = highest - lowest;
    for (const char* other : {"Player_View_1", "Player_View_2", "Player_View_3"}) {
        if (!isUpright && std::string_view(other) != "Player_View_2") continue;
        const SceneObject* seat = GetWorld().Find(other);
        if (!seat || !seat->IsRunning()) continue;
        for (const NamePlate* plate : seat->GetAllInChildren<NamePlate>(false)) {
            const float below = PlaceOf(plate->Object()).y - lowest;
            if (least <= below + plate->rim) room = std::min(room, std::max(least, below - margin));
        }
    }
    return room;
}

void TableDialogFitter::Uncover() {
    for (const Ref<NamePlate>& plate : covered)
        if (plate) plate->Cover(false);
    covered.clear();
}

// Half a name or face looks broken: such go.
void TableDialogFitter::CoverPlates(Rect place) {
    const Group* group = Object().Get<Group>();
    if (group && !group->BlocksPointer()) return Uncover(); // out of sight during a pause
    const auto before = std::exchange(covered, {}); // those that stay covered notice nothing
    for (const char* player : seats) {
        const SceneObject* seat = GetWorld().Find(player);
        if (!seat || !seat->IsRunning()) continue;
        for (NamePlate* plate : seat->GetAllInChildren<NamePlate>()) {
            if (!IsOver(place, *plate)) continue;
            covered.push_back(plate);
            plate->Cover(true);
        }
    }
    for (const Ref<NamePlate>& plate : before)
        if (plate) plate->Cover(false);
}

void TableDialogFitter::FitBelowTable(Border safe, float wanted, float highest) {
    const float all = Object().Parent()->Size().x, lowest = safe.bottom + margin;
    float fitting = std::min(wanted, all - 2 * std::max(safe.left, safe.right));
    const float besideSeat = placedBeside ? all - 2 * (placedBeside->x + margin) : all;
    const bool isBeside = besideSeat >= leastWidth;
    constexpr float side = 100; // with the own picture or the chat, which would look out by half
    if (isBeside) fitting = std::min(fitting, besideSeat);
    else if (all - fitting < 2 * side) fitting = all;
    Rect place{-fitting / 2, lowest, fitting, std::min(HeightWishOf(Object(), fitting).preferred, highest - lowest)};
    // Below the own seat, or over all of it.
    if (placedBeside && !isBeside && place.Top() > PlaceOf(*GetWorld().Find("Player_View_0")).y)
        place.y = std::max(lowest, placedBeside->y + margin - place.height);
    Put(place);
}

void TableDialogFitter::Put(Rect place) {
    CoverPlates(place);
    SetPlace(place);
}

void TableDialogFitter::SetPlace(Rect place) {
    RectSettings rect = Object().Rectangle();
    rect.anchorMin = rect.anchorMax = {0.5f, 0};
    rect.sizeDelta = {place.width, place.height};
    rect.anchoredPosition = place.Center();
    Object().SetRectangle(rect);
}

void TableDialogFitter::FitSelf() {
    const SceneObject* parent = Object().Parent();
    if (!parent || !parent->HasRect()) return;
    placedAbove = HandTop(Object());
    placedBeside = SeatCorner();
    placedBeforeChat = ChatStart();
    const Border safe = SafePadding(Object());
    const bool isUpright = IsUpright(GetWorld().System<Screen>());
    const float aboveHand = std::max(isAboveRaised ? RaisedHandTop(Object()) : placedAbove, safe.bottom) + margin;
    float lowest = aboveHand;
    const float highest = parent->Size().y - safe.top - margin;
    const float wanted = isUpright ? width : landscapeWidth;
    if (isAfterRound) return FitBelowTable(safe, wanted, highest);
    float fitting = std::min(wanted, parent->Size().x - 2 * std::max(safe.left, safe.right));
    if (isTight) fitting = std::min(fitting, WidthWishOf(Object()).preferred);
    if (IsElsewhere()) {
        const Vec2 size{fitting, HeightWishOf(Object(), fitting).preferred}, corner = Elsewhere(size) - size * 0.5f;
        Uncover();
        return SetPlace({corner.x, corner.y, size.x, size.y});
    }
    // The own seat with its clock stays in sight: beside the dialog, or below it.
    float aside = 0;
    if (const auto corner = placedBeside; corner && (placedAbove > 0 || !isUpright)) {
        const float left = corner->x + margin;
        float right = parent->Size().x;
        // Nor does it lie over the player on the right or the chat, as long as it has room enough between the two.
        for (const char* name : {"Player_View_3", "InputField_Chat"}) {
            const SceneObject* other = isUpright ? nullptr : GetWorld().Find(name);
            const float end = other ? PlaceOf(*other).x - margin : left;
            if (end - left < std::min(leastWidth, fitting)) continue;
            fitting = std::min(fitting, end - left);
            right = std::min(right, end);
        }
        const bool isHint = isTight && isUpright; // the chat is beside the seat, and what the player says above it
        if (!isHint && left + fitting + margin <= parent->Size().x / 2 - safe.right)
            aside = std::max(left + fitting / 2, std::min(0.0f, right - fitting / 2));
        else if (placedAbove > 0) {
            lowest = std::max(lowest, corner->y + margin + (isHint ? bubble : 0));
            // It has room between the players at the sides, or lies over them and above the chat.
            const SceneObject* other = isUpright || isTight ? nullptr : GetWorld().Find("Player_View_3");
            const SceneObject* chat = GetWorld().Find("InputField_Chat");
            const float room = other && other->IsRunning() ? 2 * (PlaceOf(*other).x - margin) : fitting;
            if (room < fitting && room >= leastWidth) {
                fitting = room;
            } else if (room < fitting) {
                fitting = parent->Size().x - 2 * (std::max(safe.left, safe.right) + margin);
                if (chat) lowest = std::max(lowest, PlaceOf(*chat).Top() + margin);
            }
        }
    }
    const LayoutWish wish = HeightWishOf(Object(), fitting);
    // Rather over the own seat than with less than it holds.
    if (highest - lowest < wish.min) lowest = aboveHand;
    // What does not fit there scrolls, if it can.
    const float room = RoomBelowOthers(lowest, highest, wish.min, isUpright);
    const float height = std::min(std::max(wish.preferred, wish.min), room);
    // Without cards in the hand it stands in the middle of that room.
    const float middle = lowest + (placedAbove > 0 ? height : room) / 2;
    Put({aside - fitting / 2, middle - height / 2, fitting, height});
}

LayoutWish ContentWish::HeightWish(float width) {
    const SceneObject* content = Object().FindDeepChild("Content");
    if (!content) return {};
    const float all = HeightWishOf(*content, width).preferred;
    return {.min = std::min(least, all), .preferred = all};
}

void RegisterDialogTypes(ComponentTypes& types) {
    types.Register<ContentWish>("ContentWish").Attribute("least", &ContentWish::least);
    types.Register<NamePlate>("NamePlate").Attribute("rim", &NamePlate::rim);
    types.Register<OwnNameCover>("OwnNameCover");
    types.Register<TableDialogFitter>("TableDialog")
        .Attribute("width", &TableDialogFitter::width)
        .Attribute("landscapeWidth", &TableDialogFitter::landscapeWidth)
        .Attribute("leastWidth", &TableDialogFitter::leastWidth)
        .Attribute("tight", &TableDialogFitter::isTight)
        .Attribute("aboveRaised", &TableDialogFitter::isAboveRaised)
        .Attribute("afterRound", &TableDialogFitter::isAfterRound);
}

} // namespace pino
