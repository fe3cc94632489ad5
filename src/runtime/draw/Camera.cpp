/*
 * Converts between world units and screen pixels for a view without perspective, and keeps the
 * camera in Drawing's list while it is shown.
 */
#include "runtime/draw/Camera.h"

#include "runtime/draw/Drawing.h"
#include "runtime/layout/Screen.h"

namespace pino {

void Camera::SetOrthographicSize(float size) {
    if (orthographicSize == size) return;
    orthographicSize = size;
    GetWorld().MarkChanged();
}

void Camera::SetBackground(Color color) {
    background = color;
    GetWorld().MarkChanged();
}

Matrix Camera::ScreenMatrix() const {
    const Vec2 screen = GetWorld().System<Screen>().Size();
    // A screen 1080 high and a size of 5 give 108 pixels per unit. Both axes use it, so a wider
    // screen sees more at the sides.
    const float pixels = screen.y / 2 / orthographicSize;
    const Matrix toView = Object().ToWorld().Inverse();
    return Matrix::Make(screen * 0.5f, {}, {pixels, pixels, 1}) * toView;
}

Vec3 Camera::ToWorld(Vec2 screenPoint) const {
    Vec3 point = ScreenMatrix().Inverse().Point(screenPoint);
    point.z = 0;
    return point;
}

void Camera::OnShown() {
    GetWorld().System<Drawing>().cameras.push_back(this);
}
void Camera::OnHidden() {
    std::erase(GetWorld().System<Drawing>().cameras, this);
}
void Camera::OnDestroyed() {
    OnHidden();
}

} // namespace pino
