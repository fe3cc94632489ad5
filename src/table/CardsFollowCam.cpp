/*
 * Eases the layer of cards towards the object "Camera_Target", found below the parent of the main
 * camera. One endless routine sleeps until the layer is both allowed and due to move, then takes a
 * step at the end of each frame until it has arrived or the phase holds it back. Trail uses the
 * same two matrices to tell where a place lies while the layer is still on its way.
 */
#include "table/CardsFollowCam.h"

#include <cmath>

#include "game/table/GameModel.h"
#include "runtime/World.h"
#include "runtime/draw/Camera.h"
#include "runtime/draw/Drawing.h"

namespace pino {

static bool IsNear(Vec3 a, Vec3 b, float distance) {
    return std::abs(a.x - b.x) < distance && std::abs(a.y - b.y) < distance && std::abs(a.z - b.z) < distance;
}

void CardsFollowCamView::Init(const GameModel* newModel) {
    model = newModel;
    StartRoutine(Following());
}

Routine CardsFollowCamView::Following() {
    // FindHolder has to come first: HasArrived reads cardHolder without a check.
    const auto isOnItsWay = [this] { return FindHolder() && FollowsCamera() && !HasArrived(); };
    for (;;) {
        // A condition lets the program rest while nothing moves; waiting for the end of each frame does not.
        co_await Until(isOnItsWay);
        for (co_await EndOfFrame(); isOnItsWay(); co_await EndOfFrame()) Follow();
    }
}

// Until it succeeds the search is repeated at each check, so the camera may turn up later than the
// layer.
bool CardsFollowCamView::FindHolder() {
    if (cardHolder) return true;
    const Camera* camera = GetWorld().System<Drawing>().MainCamera();
    const SceneObject* rig = camera ? camera->Object().Parent() : nullptr;
    cardHolder = rig ? rig->FindDeepChild("Camera_Target") : nullptr;
    return bool(cardHolder);
}

bool CardsFollowCamView::FollowsCamera() const {
    const GamePhase phase = model ? model->Phase() : GamePhase::PLAYING;
    return phase != GamePhase::MELDING && phase != GamePhase::TRADING && phase != GamePhase::END;
}

bool CardsFollowCamView::HasArrived() const {
    constexpr float rounding = 1e-5f;
    const Matrix &now = Object().ToWorld(), &wanted = cardHolder->ToWorld();
    return IsNear(now.place, wanted.place, rounding) && IsNear(now.axisX, wanted.axisX, rounding) && IsNear(now.axisY, wanted.axisY, rounding);
}

void CardsFollowCamView::Follow() {
    constexpr float lastStep = 1e-3f; // in units of the world, and degrees
    // At 60 frames a second the share is 1 - 0.95 = 0.05, at 30 it is 1 - 0.95² = 0.0975: the pace
    // does not depend on the frame rate.
    const float share = 1 - std::pow(0.95f, float(GetWorld().GetClock().FrameDelta()) * 60); // a twentieth of the way sixty times a second
    const Matrix now = Object().ToWorld(), wanted = cardHolder->ToWorld();
    const Vec3 from = now.Rotation(), to = wanted.Rotation();
    // A share of what is left never ends the way, so the last bit is set outright; only then can
    // HasArrived, a hundred times stricter, come true.
    Object().SetWorldPosition(IsNear(now.place, wanted.place, lastStep) ? wanted.place : Lerp(now.place, wanted.place, share));
    Object().SetWorldRotation(IsNear(from, to, lastStep) ? to : TurnedTowards(from, to, share));
}

Vec3 CardsFollowCamView::Trail(Vec3 place) const {
    if (!cardHolder || HasArrived()) return place;
    // Into the holder's own coordinates and out through those of the layer: with the holder at x =
    // 10, the layer at 8 and neither turned, 11 becomes 1 and then 9.
    return Object().ToWorld().Point(cardHolder->ToWorld().Inverse().Point(place));
}

} // namespace pino
