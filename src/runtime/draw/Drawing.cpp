#include "runtime/draw/Drawing.h"

#include <tuple>

namespace pino {

// What a branch inherits from the objects above it.
struct Drawing::Surroundings {
    const Canvas* canvas = nullptr;
    Layer layer = Layer::TABLE;
    int order = 0;
    float depth = 0;
    int place = -1;
    Matrix worldToScreen;
    Rect clip;
    bool blocksPointer = true;
};

namespace {

Rect Bounds(const Matrix& matrix, Rect area) {
    const Vec2 center = matrix.Point(area.Center()).XY();
    const Vec2 half{(std::abs(matrix.axisX.x) * area.width + std::abs(matrix.axisY.x) * area.height) / 2,
                    (std::abs(matrix.axisX.y) * area.width + std::abs(matrix.axisY.y) * area.height) / 2};
    return {center.x - half.x, center.y - half.y, half.x * 2, half.y * 2};
}

Rect Intersection(Rect a, Rect b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::max(0.0f, std::min(a.Right(), b.Right()) - x), std::max(0.0f, std::min(a.Top(), b.Top()) - y)};
}

} // namespace

void Drawing::SetScreenSize(Vec2 pixels) {
    if (screenSize == pixels) return;
    screenSize = pixels;
    world.MarkChanged();
}

Camera* Drawing::MainCamera() const {
    for (Camera* camera : cameras)
        if (camera->IsRunning()) return camera;
    return nullptr;
}

void Drawing::Collect(const SceneObject& object, Surroundings around) {
    if (!object.IsRunning()) return;
    if (const Canvas* canvas = object.Get<Canvas>(); canvas && canvas->IsEnabled()) {
        if (canvas->IsOffScreen()) return;
        around.canvas = canvas;
        around.layer = canvas->GetLayer();
        around.order = canvas->Order();
        around.depth = object.WorldPosition().z;
        around.place = static_cast<int>(items.size());
        around.worldToScreen = {};
    }
    if (const Group* group = object.Get<Group>(); group && group->IsEnabled())
        around.blocksPointer &= group->BlocksPointer();
    for (const auto& component : object.Components()) {
        auto* graphic = dynamic_cast<Graphic*>(component.get());
        if (!graphic || !graphic->IsRunning() || !around.blocksPointer) continue;
        const int place = around.canvas ? around.place : static_cast<int>(items.size());
        const float depth = around.canvas ? around.depth : object.WorldPosition().z;
        items.push_back({graphic, around.layer, around.order, depth, place, around.worldToScreen * object.ToWorld(),
                         around.clip});
    }
    if (const Clip* clip = object.Get<Clip>(); clip && clip->IsEnabled())
        around.clip = Intersection(around.clip, Bounds(around.worldToScreen * object.ToWorld(), object.LocalRect()));
    object.VisitChildren([&](const SceneObject& child) { Collect(child, around); });
}

std::vector<Graphic*> Drawing::Hit(Vec2 screenPoint) {
    if (collectedAt != world.Changes()) {
        items.clear();
        Surroundings around;
        if (const Camera* camera = MainCamera()) around.worldToScreen = camera->ScreenMatrix();
        else around.worldToScreen = {{}, {}, {}, {-1e6f, -1e6f}};
        around.clip = {0, 0, screenSize.x, screenSize.y};
        for (const auto& root : world.Roots()) Collect(*root, around);
        std::ranges::stable_sort(items, {}, [](const Item& item) {
            return std::tuple(item.layer, item.order, -item.depth, item.place);
        });
        collectedAt = world.Changes();
    }
    std::vector<Graphic*> hit;
    for (auto item = items.rbegin(); item != items.rend(); ++item)
        if (item->graphic->TakesPointer() && item->clip.Contains(screenPoint) &&
            item->graphic->Contains(item->toScreen.Inverse().Point(screenPoint).XY()))
            hit.push_back(item->graphic);
    return hit;
}

} // namespace pino
