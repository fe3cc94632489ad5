/*
 * Lays the cards of a pile out on the table as a fan, a line, rows or a trick, and lets the
 * selection move on when a selected card goes. The layouts share one path: SlotMode makes or
 * destroys a slot object for each card, brings `slots` into the order of the pile if the layout
 * keeps it, lets the layout's Arrange move the slots, and then gives the renderers below them
 * their sorting orders. Arrange therefore moves slots, not cards. The function at the end makes
 * the modes known by name, with the attributes that can be set.
 */
#include "table/stacks/StackModes.h"

#include <numbers>

#include "game/cards/CardAtlas.h"
#include "runtime/World.h"
#include "runtime/draw/Camera.h"
#include "runtime/draw/LayerNames.h"
#include "runtime/input/Input.h"
#include "runtime/layout/Screen.h"
#include "runtime/motion/Tweens.h"
#include "table/Placement.h"
#include "table/stacks/CardStackView.h"

namespace pino {

namespace {

// An angle in degrees divided by this is in radians; radians multiplied by it are in degrees.
constexpr float degrees = 180 / std::numbers::pi_v<float>, unitsPerPixel = 0.01f;
constexpr double fanSeconds = 0.5;
constexpr double patience = 0.5; // seconds without a tap; until then nothing moves under a quick finger

} // namespace

// --- Slots

void SlotMode::AddCards(const CardViews& views) {
    Slots fresh;
    for (const ICardView* view : views) {
        SceneObject& slot = Object().AddChild("slot");
        slots.push_back(&slot);
        fresh.push_back(&slot);
        slotMap[view->GetCard().get()] = &slot;
    }
    if (KeepsOrder()) SortSlots();
    Arrange(false, fresh);
    // After Arrange: a card that hung below its slot already would jump along when a fresh slot is
    // put in place. ApplyOrders has to follow, since it finds the renderers through the children
    // of the slots.
    for (std::size_t i = 0; i < views.size(); ++i) views[i]->Object().SetParent(fresh[i], true);
    ApplyOrders();
}

void SlotMode::RemoveCards(const CardViews& views) {
    for (const ICardView* view : views) {
        const auto found = slotMap.find(view->GetCard().get());
        // A card that never got a slot here, or has lost it already, is skipped.
        if (found == slotMap.end()) continue;
        std::erase(slots, found->second);
        found->second->Destroy();
        slotMap.erase(found);
    }
    Arrange(false, {});
    ApplyOrders();
}

void SlotMode::Sort(bool isInstant) {
    SortSlots();
    Arrange(isInstant, {});
    ApplyOrders();
}

// Rebuilds `slots` from the pile. A card of the pile that has no slot yet is passed over. The slot
// of a card that has left the pile drops out of the layout but stays in slotMap, so that
// RemoveCards can still destroy it.
void SlotMode::SortSlots() {
    slots.clear();
    for (const CardPtr& card : stack->GetCards())
        if (const auto found = slotMap.find(card.get()); found != slotMap.end()) slots.push_back(found->second);
    for (SceneObject* slot : slots) slot->MoveToFront(); // Tab follows the order of the tree
}

void SlotMode::ApplyOrders() {
    for (std::size_t i = 0; i < slots.size(); ++i) {
        for (SpriteRenderer* renderer : slots[i]->GetAllInChildren<SpriteRenderer>()) {
            renderer->SetLayer(layer);
            renderer->SetOrder(OrderOf(static_cast<int>(i)));
        }
    }
}

// --- Fans

void FanStackMode::Place(int slot, int index, float upright) {
    // The fan widens by offsetAngle per card until it reaches maxAngle, then the cards move
    // closer. With 5 cards, offsetAngle 10 and maxAngle 40, `all` is 40 and the step is 8, so
    // index 0 stands at -20 and index 1 at -12. A negative angle lies on the right because of the
    // minus before the sine.
    const float all = std::min(maxAngle, offsetAngle * slots.size());
    const float angle = all / slots.size() * index - all / 2;
    Tweens tweens(*slots[slot]);
    // A tween still running from the last layout would pull the slot towards its old place.
    tweens.CancelAndNotify();
    tweens.Move({-radius * std::sin(angle / degrees), radius * std::cos(angle / degrees) - radius, zOffset * index},
                fanSeconds);
    tweens.Rotate({0, upright, angle}, fanSeconds);
}

void FanStackMode::Arrange(bool, const Slots&) {
    for (int i = 0; i < static_cast<int>(slots.size()); ++i) Place(i, i, cardRotation);
}

// Slot and index run against each other, which mirrors the fan: with 4 cards, slot 3 gets index 0
// on the right. The depth goes by the index, too. With curveRadius 5 the extra turn runs 10, 5, 0,
// -5 from right to left.
void CurvedFanStackMode::Arrange(bool, const Slots&) {
    const int count = static_cast<int>(slots.size());
    for (int i = 0; i < count; ++i)
        Place(count - 1 - i, i, cardRotation + curveRadius * (count / 2.0f - i));
}

// --- Line

void OffsetStackMode::Arrange(bool, const Slots&) {
    const float count = static_cast<float>(slots.size());
    // Each bound holds for the whole line, and minOffset must not exceed maxOffset on any axis, as
    // std::clamp requires. A line to the left needs a negative minOffset.x, or it is clamped to
    // nothing.
    const Vec3 all{std::clamp(offset.x * count, minOffset.x, maxOffset.x),
                   std::clamp(offset.y * count, minOffset.y, maxOffset.y),
                   std::clamp(offset.z * count, minOffset.z, maxOffset.z)};
    for (std::size_t i = 0; i < slots.size(); ++i) {
        SceneObject& slot = *slots[i];
        // Each card stands in the middle of its share of the line. With offset.x 1, maxOffset.x 4,
        // anchor 0.5 and 8 cards, the line is 4 long and the cards stand from -1.75 to 1.75 in
        // steps of 0.5. The depth starts at 0 whatever the anchor is.
        const float share = (i + 0.5f) / count - anchor, z = all.z / count * i;
        Tweens(slot).CancelAndNotify();
        const Vec3 place{all.x * share, all.y * share, z}, now = slot.Position();
        // The depth changes at once and only the way across is animated, so the cards are stacked
        // correctly from the first frame.
        slot.SetPosition({now.x, now.y, z});
        if (animDuration > 0)
            Tweens(slot).Move(place, animDuration);
        else
            slot.SetPosition(place);
    }
}

// Unless the line goes towards greater depth, the first card is in front: 3 cards get the orders
// 3, 2, 1.
int OffsetStackMode::OrderOf(int slot) const {
    if (!useSortingOrder) return 0;
    return offset.z > 0 ? slot : static_cast<int>(slots.size()) - slot;
}

// --- Rows

void RowStackMode::OnInstantiate() {
    // Its cards may have another size.
    GetWorld().System<CardAtlas>().onDeckChanged.AddListener(this, [this] { Arrange(true, {}); });
}

Vec2 RowStackMode::CardSize() const { return GetWorld().System<CardAtlas>().CardSize() * unitsPerPixel; }

// Twice the orthographic size is the visible height, and the free part of the screen's width
// relates to it as pixels do. With size 5 on 2000 by 1000 pixels, 100 of them under a notch, a
// pile of scale 1 gets 19 units. Without a camera the last width is returned, so that OnFrame sees
// no change.
float RowStackMode::VisibleWidth() const {
    const Camera* camera = GetWorld().System<Drawing>().MainCamera();
    if (!camera) return arrangedFor;
    const auto& screen = GetWorld().System<Screen>();
    const Border covered = screen.SafeInsets(); // by a notch
    const float free = screen.Size().x - covered.left - covered.right;
    return 2 * camera->OrthographicSize() * free / screen.Size().y / Object().ToWorld().Scale().x;
}

float RowStackMode::Spacing(int cards, int percent) const {
    const float card = CardSize().x;
    if (cards < 2) return card;
    // With cards 2 wide and 12 units of room, 6 cards lie side by side at 2. For 7 cards 1.67
    // would fit, but that would cut the index, so they move on to 1.6; 8 cards take 1.43.
    const float spacing = std::clamp((arrangedFor * percent / 100 - card) / (cards - 1), 0.0f, card);
    // The right index of a card is seen whole or not at all: a half one reads as a part of the next card's.
    constexpr float marginShare = 0.02f, indexShare = 0.2f;
    const float covered = 1 - spacing / card;
    return covered > marginShare ? std::min(spacing, card * (1 - indexShare)) : spacing;
}

const RowStackMode::OrientationConfig& RowStackMode::Config() const {
    return IsUpright(GetWorld().System<Screen>()) ? portrait : landscape;
}

// The slots and the piles don't change at the same moment, so the greater number counts. Chosen
// cards are added to keep the number of rows: 7 left and 3 chosen are still 10.
std::size_t RowStackMode::CardCount() const {
    return std::max(slots.size(), (stack ? stack->Size() : 0) + (chosen ? chosen->Size() : 0));
}

Vec3 RowStackMode::TopRow() const {
    // The upper row may be empty while he chooses.
    if (slots.empty() || IsChoosing()) return {0, static_cast<float>(rowOffset * (LastRow() + 1))};
    const auto height = [](const SceneObject* slot) { return slot->Position().y; };
    return {0, height(*std::ranges::max_element(slots, {}, height))};
}

int RowStackMode::LastRow() const {
    constexpr float widestPhone = 0.6f;
    const auto& screen = GetWorld().System<Screen>();
    const bool isUprightTablet = IsUpright(screen) && screen.Size().x > screen.Size().y * widestPhone;
    // Counted from 0: 13 cards with 8 to a row give 1, which means two rows. The std::max keeps a
    // configured 0 from dividing by zero.
    const int last = static_cast<int>(CardCount()) / std::max(Config().maxCardsPerRow, 1);
    return isUprightTablet ? std::min(last, 1) : last; // two rows have room for the largest hand there
}

// Of each card. They are even with the cards on their way here; while the player chooses no card changes its row.
std::vector<int> RowStackMode::Rows() {
    // Compared before arrangedRow is overwritten below. That field and wasChoosing are what
    // OnFrame checks to see whether a new layout is due.
    const bool isKept = IsChoosing() && arrangedRow == LastRow();
    wasChoosing = IsChoosing();
    arrangedRow = LastRow();
    const std::size_t count = IsChoosing() && !isKept ? slots.size() : CardCount(); // what he has chosen lies elsewhere
    // Rounded up, so that the upper rows are the fuller ones: 13 cards in two rows make 7 and 6.
    const int fullRow = (int(count) + arrangedRow) / (arrangedRow + 1);
    std::vector<int> rows;
    for (const SceneObject* slot : slots) {
        const auto* slide = slot->Get<SlideView>();
        const int before = rows.empty() ? 0 : rows.back();
        const bool isFull = std::ranges::count(rows, before) >= fullRow; // a card that comes back belongs into the next one
        rows.push_back(!isKept ? int(rows.size()) / fullRow : slide ? slide->row : std::min(before + isFull, arrangedRow));
    }
    // Arrange starts a new row wherever the number changes, so equal numbers must stand together.
    std::ranges::sort(rows); // he may have moved a card to another one
    return rows;
}

void RowStackMode::Arrange(bool isInstant, const Slots& fresh) {
    const float card = CardSize().x;
    const int count = static_cast<int>(slots.size());
    // Before the rest, because Spacing reads this width. Rows then sets arrangedRow, from which
    // the heights below are taken.
    arrangedFor = VisibleWidth();
    const std::vector<int> rows = Rows();
    float spacing = card;
    for (int i = 0, column = 0; i < count; ++i, ++column) {
        const int row = rows[i], inRow = static_cast<int>(std::ranges::count(rows, row));
        if (i == 0 || row != rows[i - 1]) {
            column = 0;
            spacing = Spacing(inRow, Config().padding);
        }
        // The anchor is a share of the whole row, card edges included: 3 cards 2 wide at spacing
        // 1.5 fill 5 units and stand at -1.5, 0 and 1.5 for anchor 0.5. Row 0 is the highest, and
        // the depth falls from card to card, since all have the same sorting order.
        const Vec3 place{card / 2 + spacing * column - anchor * (spacing * (inRow - 1) + card),
                         static_cast<float>(rowOffset * (arrangedRow - row + 1)), static_cast<float>(2 * count - i - 1)};
        SceneObject& slot = *slots[i];
        Tweens(slot).CancelAndNotify();
        if (isInstant || std::find(fresh.begin(), fresh.end(), &slot) != fresh.end())
            slot.SetPosition(place);
        // Also for slots that are in place already, as this records the row that Rows reads next
        // time.
        Slide(slot, place, row);
    }
}

void RowStackMode::AddCards(const CardViews& views) {
    closesAt = GetWorld().GetClock().FrameTime(); // the others make room at once
    SlotMode::AddCards(views);
}

void RowStackMode::RemoveCards(const CardViews& views) {
    const double now = GetWorld().GetClock().FrameTime();
    // If a card came in this same frame, closesAt equals now and the gap closes without waiting.
    // Otherwise each card taken starts the wait anew: after taps at 10.0 and 10.3 the hand closes
    // at 10.8. It must be set before the base class arranges the slots, because Slide reads it.
    if (IsChoosing() && closesAt != now) closesAt = now + patience;
    SlotMode::RemoveCards(views);
}

void RowStackMode::Slide(SceneObject& slot, Vec3 place, int row) {
    auto* slide = slot.Get<SlideView>();
    if (!slide) slide = &slot.AddComponent<SlideView>();
    const double now = GetWorld().GetClock().FrameTime();
    slide->start = slot.Position();
    // A closesAt that has passed no longer matters, so the delay below is never negative.
    slide->begin = std::max(now, closesAt);
    slide->seconds = animDuration;
    slide->row = row;
    Tweens(slot).Move(place, animDuration).After(slide->begin - now);
}

// --- Trick

void TrickStackMode::AddCards(const CardViews& views) {
    if (views.empty()) return;
    // Looked up before SlotMode hangs the cards below the trick's own slots. The first card speaks
    // for all that come together; if it lies in no pile, the trick's own place is the source and
    // the card stays in the middle.
    const auto* from = views.front()->Object().GetInParents<CardStackView>();
    source = from ? from->Object().WorldPosition() : Object().WorldPosition();
    SlotMode::AddCards(views);
}

void TrickStackMode::Arrange(bool, const Slots& fresh) {
    const Vec2 screen = GetWorld().System<Screen>().Size();
    const Vec2 straight = (source - Object().WorldPosition()).XY();
    // Compares the shares of the screen's width and height without dividing. On 1600 by 900, a
    // source 6 across and 3 up counts as beside (5400 > 4800), one 4 across and 3 up does not.
    const bool isBeside = std::abs(straight.x) * screen.y > std::abs(straight.y) * screen.x;
    const Vec2 weight = isBeside ? Vec2(1, flatness) : Vec2(flatness, 1), way = straight * weight;
    const Vec2 direction = way.Length() < 1e-5f ? Vec2() : way * (1 / way.Length());
    // Seen from the middle of the world, from straight down and against the clock.
    const bool isMiddle = source.XY().Length() < 1e-15f;
    // A source below gives 0 degrees, one on the right 90, on the left -90 and above 180.
    const float angle = isMiddle ? 0 : std::atan2(source.x * weight.x, -source.y * weight.y) * degrees;
    // Only new cards are placed. The others keep their random turn when the trick is arranged
    // again.
    for (SceneObject* slot : fresh) {
        slot->SetRotation({0, 0, angle + GetWorld().GetRandom().Between(-15, 15)});
        slot->SetPosition({direction.x * offset, direction.y * offset, -0.01f});
    }
}

// --- Under the pointer, or where the arrow keys are

// Whoever plays by the keys is led on to the card beside the one that goes.
void HoverStackMode::RemoveCards(const CardViews& views) {
    Input& input = GetWorld().System<Input>();
    const auto left = std::ranges::find_if(views, [&](const ICardView* view) { return input.IsSelected(view->Object()); });
    if (left == views.end()) return CardBehaviourMode::RemoveCards(views);
    const auto placeOf = [&](const CardHoverView& card) { return input.PlaceOnScreen(*card.slot, {}); };
    // Measured before the base class takes the hover component, and with it the way to the slot,
    // off the card.
    const Vec2 place = placeOf((*left)->Object().Require<CardHoverView>());
    CardBehaviourMode::RemoveCards(views);
    const auto distance = [&](const CardHoverView* card) { return (placeOf(*card) - place).Length(); };
    auto others = Object().GetAllInChildren<CardHoverView>();
    std::erase_if(others, [](const CardHoverView* card) { return card->Object().Require<ICardView>().isFlying; }); // it comes back just now
    if (others.empty()) return input.Select(nullptr);
    input.LeadTo(&(*std::ranges::min_element(others, {}, distance))->Object());
}

// --- Templates

static void ParseAttribute(const std::string& text, World& world, RowStackMode::OrientationConfig& config) {
    // Read as a pair and cut to whole numbers: 90 and 7 become padding 90 and maxCardsPerRow 7.
    Vec2 numbers;
    ParseAttribute(text, world, numbers);
    config = {static_cast<int>(numbers.x), static_cast<int>(numbers.y)};
}

void RegisterStackModeTypes(ComponentTypes& types) {
    // The attributes both fans have. It returns the entry, so that the curved one can add its own.
    const auto fan = [&]<class T>(ComponentTypes::Entry<T> entry) {
        return entry.Attribute("layer", &T::layer)
            .Attribute("offsetAngle", &T::offsetAngle)
            .Attribute("maxAngle", &T::maxAngle)
            .Attribute("radius", &T::radius)
            .Attribute("zOffset", &T::zOffset)
            .Attribute("cardRotation", &T::cardRotation);
    };
    fan(types.Register<FanStackMode>("FanStackMode"));
    fan(types.Register<CurvedFanStackMode>("CurvedFanStackMode"))
        .Attribute("curveRadius", &CurvedFanStackMode::curveRadius);
    types.Register<OffsetStackMode>("OffsetStackMode")
        .Attribute("layer", &OffsetStackMode::layer)
        .Attribute("offset", &OffsetStackMode::offset)
        .Attribute("maxOffset", &OffsetStackMode::maxOffset)
        .Attribute("minOffset", &OffsetStackMode::minOffset)
        .Attribute("anchor", &OffsetStackMode::anchor)
        .Attribute("animDuration", &OffsetStackMode::animDuration)
        .Attribute("useSortingOrder", &OffsetStackMode::useSortingOrder);
    types.Register<RowStackMode>("RowStackMode")
        .Attribute("layer", &RowStackMode::layer)
        .Attribute("landscape", &RowStackMode::landscape) // "percent-of-the-width cards-in-a-row"
        .Attribute("portrait", &RowStackMode::portrait)
        .Attribute("rowOffset", &RowStackMode::rowOffset)
        .Attribute("anchor", &RowStackMode::anchor)
        .Attribute("animDuration", &RowStackMode::animDuration);
    types.Register<TrickStackMode>("TrickStackMode")
        .Attribute("layer", &TrickStackMode::layer)
        .Attribute("offset", &TrickStackMode::offset)
        .Attribute("flatness", &TrickStackMode::flatness);
    types.Register<HoverStackMode>("HoverStackMode").Attribute("animate", &HoverStackMode::animates);
    types.Register<SelectStackMode>("SelectStackMode");
}

} // namespace pino
