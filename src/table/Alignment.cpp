/*
 * Places objects of the table in the world according to the screen. Alignment starts from a share
 * of the free screen and can keep its distance from two seats; InterfacePlace follows the position
 * and width of an interface element. Both go through the main camera and end in PlaceAt, which
 * touches the object only for a real change.
 */
#include "table/Alignment.h"

#include <sstream>

#include "game/cards/CardAtlas.h"
#include "runtime/World.h"
#include "runtime/draw/Camera.h"
#include "runtime/draw/Drawing.h"
#include "runtime/layout/Screen.h"
#include "table/CardsFollowCam.h"
#include "table/Placement.h"

namespace pino {

// Tells of a change only where there is one: whoever draws the table keeps its picture until then.
static void PlaceAt(SceneObject& object, Vec3 place, float scale) {
    // Corrected first, so that the comparison below is with the final place.
    if (const auto* layer = object.GetInParents<CardsFollowCamView>()) place = layer->Trail(place);
    const Vec3 now = object.WorldPosition();
    // Only x and y are compared and set; the object keeps its own z. Differences up to 0.0001
    // count as none.
    if ((place - now).XY().Length() > 1e-4f) object.SetWorldPosition({place.x, place.y, now.z});
    if (object.Scale().x != scale) object.SetScale({scale, scale, 1});
}

void Alignment::Place() {
    const Camera* camera = GetWorld().System<Drawing>().MainCamera();
    if (!camera) return;
    const auto& screen = GetWorld().System<Screen>();
    // Upright goes first; desktop applies only where it was given and the device is not mobile,
    // and landscape takes the rest.
    const Setting& setting = IsUpright(screen) ? portrait : desktop && !screen.IsMobile() ? *desktop : landscape;
    const Border& covered = screen.SafeInsets();
    const Vec2 free = screen.Size() - Vec2(covered.left + covered.right, covered.bottom + covered.top);
    // pos is a share of what the insets leave free, from the lower left: 1000 wide with 50 covered
    // left and 30 right leaves 920, and 0.5 gives 50 + 460 = 510.
    Vec3 place = camera->ToWorld(Vec2(covered.left, covered.bottom) + free * setting.pos);
    if (aboveSeat > 0 && IsUpright(screen)) {
        if (!seat) seat = GetWorld().Find("Player_View_0");
        // The height in the world of a point on an interface view, y being in the view's own
        // coordinates.
        const auto behind = [&](const SceneObject& view, float y) { return camera->ToWorld(view.ToWorld().Point({0, y}).XY()).y; };
        if (seat && belowPartner > 0)
            seat->Parent()->VisitChildren([&](const SceneObject& view) {
                if (view.Name() == "Player_View_2") place.y = std::min(place.y, behind(view, view.LocalRect().y) - belowPartner);
            });
        // Comes after the partner's limit, so this one wins where both do not fit. From y 1, a
        // partner's edge at 2 with belowPartner 1.5 lowers it to 0.5; a seat's top at 0 with
        // aboveSeat 0.8 raises it to 0.8.
        if (seat) place.y = std::max(place.y, behind(*seat, seat->LocalRect().Top()) + aboveSeat);
    }
    // Both offsets run along the camera's axes, so they turn with it; as a direction, they do not
    // take on its position.
    const Vec3 shift = camera->Object().ToWorld().Direction(Vec3(setting.offset) + offset);
    PlaceAt(Object(), place + shift, setting.scale);
}

void InterfacePlace::OnInstantiate() {
    // The part before the slash is sought in the world, the rest below what was found: in "A/B"
    // the slash is at 1 and the child's name starts at 2. Without a slash the whole text names the
    // object, and the second min keeps substr within its range.
    const std::size_t slash = std::min(place.find('/'), place.size());
    const SceneObject* seat = GetWorld().Find(place.substr(0, slash));
    element = seat ? seat->FindDeepChild(place.substr(std::min(slash + 1, place.size()))) : nullptr;
    Place();
}

void InterfacePlace::Place() {
    const Camera* camera = GetWorld().System<Drawing>().MainCamera();
    if (!camera || !element) return;
    const Rect area = element->LocalRect();
    const Matrix& toScreen = element->ToWorld();
    const Vec3 left = camera->ToWorld(toScreen.Point({area.x, area.Center().y}).XY());
    const Vec3 right = camera->ToWorld(toScreen.Point({area.x + area.width, area.Center().y}).XY());
    const float card = GetWorld().System<CardAtlas>().CardSize().x / 100;
    // The scale is the width between the edges over that of a card: a CardSize of 200 counts as 2,
    // and edges 3 apart give 1.5.
    PlaceAt(Object(), (left + right) * 0.5f, (right.x - left.x) / card);
}

// "x y", then the scale, then an offset in world units.
static void ParseAttribute(const std::string& text, World&, Alignment::Setting& setting) {
    std::istringstream stream(text);
    // Scale and offset may be left out, and then have their defaults, not what an earlier text
    // set.
    setting = {};
    if (!(stream >> setting.pos.x >> setting.pos.y)) throw std::invalid_argument("\"" + text + "\" is no place");
    if (stream >> setting.scale) stream >> setting.offset.x >> setting.offset.y;
    // A missing optional number leaves the stream failed, which would spoil the check for
    // leftovers. "0.5 0.5" passes, while "0.5 0.5 1.2 ;" still has the semicolon and throws.
    stream.clear();
    if (!(stream >> std::ws).eof()) throw std::invalid_argument("\"" + text + "\" is no place");
}
static void ParseAttribute(const std::string& text, World& world, std::optional<Alignment::Setting>& setting) {
    // Read into a local first, so a text that throws leaves the optional as it was. It holds a
    // value only where the attribute was given, which is what Place asks of desktop.
    Alignment::Setting parsed;
    ParseAttribute(text, world, parsed);
    setting = parsed;
}

void RegisterAlignmentTypes(ComponentTypes& types) {
    types.Register<Alignment>("Alignment")
        .Attribute("portrait", &Alignment::portrait)
        .Attribute("landscape", &Alignment::landscape)
        .Attribute("desktop", &Alignment::desktop)
        .Attribute("offset", &Alignment::offset)
        .Attribute("aboveSeat", &Alignment::aboveSeat)
        .Attribute("belowPartner", &Alignment::belowPartner);
    types.Register<InterfacePlace>("InterfacePlace").Attribute("place", &InterfacePlace::place);
}

} // namespace pino
