#include "table/Alignment.h"

#include <sstream>

#include "runtime/World.h"
#include "runtime/draw/Camera.h"
#include "runtime/draw/Drawing.h"
#include "runtime/layout/Screen.h"

namespace pino {

void Alignment::Place() {
    const Camera* camera = GetWorld().System<Drawing>().MainCamera();
    if (!camera) return;
    const Setting& setting = GetWorld().System<Screen>().IsPortrait() ? portrait : landscape;
    const Vec3 place = camera->ViewportToWorld(setting.pos) + Vec3(setting.offset) + offset;
    SceneObject& self = Object();
    const Vec3 now = self.WorldPosition();
    if ((place - now).XY().Length() > 1e-4f) self.SetWorldPosition({place.x, place.y, now.z});
    if (self.Scale().x != setting.scale) self.SetScale({setting.scale, setting.scale, 1});
}

// "x y", then the scale, then an offset in world units.
static void ParseAttribute(const std::string& text, World&, Alignment::Setting& setting) {
    std::istringstream stream(text);
    setting = {};
    if (!(stream >> setting.pos.x >> setting.pos.y)) throw std::invalid_argument("\"" + text + "\" is no place");
    if (stream >> setting.scale) stream >> setting.offset.x >> setting.offset.y;
    stream.clear();
    if (!(stream >> std::ws).eof()) throw std::invalid_argument("\"" + text + "\" is no place");
}

void RegisterAlignmentTypes(ComponentTypes& types) {
    types.Register<Alignment>("Alignment")
        .Attribute("portrait", &Alignment::portrait)
        .Attribute("landscape", &Alignment::landscape)
        .Attribute("offset", &Alignment::offset);
}

} // namespace pino
