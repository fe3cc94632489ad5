/*
 * Builds matrices from place, rotation in degrees and scale, and takes them apart again. The three
 * axes are the images of the unit vectors, already multiplied by the scale. Rotation undoes what
 * Make composes, so the two must agree on the order of turns. The free functions at the end turn
 * angles into matrices, combine them there and read the angles back.
 */
#include "runtime/Geometry.h"

#include <algorithm>
#include <numbers>

namespace pino {

namespace {

constexpr float toRadians = std::numbers::pi_v<float> / 180;

Vec3 Cross(Vec3 a, Vec3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
float Dot(Vec3 a, Vec3 b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
float Length(Vec3 v) {
    return std::sqrt(Dot(v, v));
}

} // namespace

Matrix Matrix::Make(Vec3 place, Vec3 rotation, Vec3 scale) {
    Matrix result;
    result.place = place;
    if (rotation == Vec3()) {
        result.axisX.x = scale.x, result.axisY.y = scale.y, result.axisZ.z = scale.z;
        return result;
    }
    const float sx = std::sin(rotation.x * toRadians), cx = std::cos(rotation.x * toRadians);
    const float sy = std::sin(rotation.y * toRadians), cy = std::cos(rotation.y * toRadians);
    const float sz = std::sin(rotation.z * toRadians), cz = std::cos(rotation.z * toRadians);
    // The turns apply about z first, then x, then y; Rotation relies on exactly these products.
    result.axisX = Vec3(cy * cz + sy * sx * sz, cx * sz, cy * sx * sz - sy * cz) * scale.x;
    result.axisY = Vec3(sy * sx * cz - cy * sz, cx * cz, sy * sz + cy * sx * cz) * scale.y;
    result.axisZ = Vec3(sy * cx, -sx, cy * cx) * scale.z;
    return result;
}

Matrix Matrix::Inverse() const {
    const float determinant = Dot(axisX, Cross(axisY, axisZ));
    // A matrix flattened by a zero scale has no inverse, and the division below would fail.
    if (determinant == 0) return {{}, {}, {}, {}};
    const float s = 1 / determinant;
    const Vec3 rowX = Cross(axisY, axisZ) * s, rowY = Cross(axisZ, axisX) * s, rowZ = Cross(axisX, axisY) * s;
    Matrix result{{rowX.x, rowY.x, rowZ.x}, {rowX.y, rowY.y, rowZ.y}, {rowX.z, rowY.z, rowZ.z}, {}};
    result.place = result.Direction(place) * -1;
    return result;
}

// A mirrored matrix does not tell which axis was flipped, so x takes the sign: scale (1, -1, 1)
// comes back as (-1, 1, 1), with half a turn about z in Rotation.
Vec3 Matrix::Scale() const {
    const float x = Length(axisX);
    const bool isMirrored = Dot(axisX, Cross(axisY, axisZ)) < 0;
    return {isMirrored ? -x : x, Length(axisY), Length(axisZ)};
}

Vec3 Matrix::Rotation() const {
    const Vec3 scale = Scale();
    if (scale.x == 0 || scale.y == 0 || scale.z == 0) return {};
    const Vec3 x = axisX * (1 / scale.x), y = axisY * (1 / scale.y), z = axisZ * (1 / scale.z);
    // In Make z.y is minus the sine of the x angle. Rounding can push it just past 1, where asin
    // would give NaN, hence the clamp.
    const float pitch = std::asin(std::clamp(-z.y, -1.0f, 1.0f));
    return Vec3(pitch, std::atan2(z.x, z.z), std::atan2(x.y, y.y)) * (1 / toRadians);
}

Vec3 RotatedAbout(Vec3 axis, float degrees, Vec3 rotation) {
    const float length = Length(axis);
    if (length == 0) return rotation;
    // Turns the axis onto z, turns about z, and turns it back.
    const float tilt = std::asin(std::clamp(-axis.y / length, -1.0f, 1.0f)),
                turn = std::atan2(axis.x, axis.z);
    const Matrix toAxis = Matrix::Make({}, Vec3(tilt, turn) * (1 / toRadians), {1, 1, 1});
    const Matrix about = toAxis * Matrix::Make({}, {0, 0, degrees}, {1, 1, 1}) * toAxis.Inverse();
    // Standing on the left, the turn applies after the given rotation, so the axis is not itself
    // turned by it.
    return (about * Matrix::Make({}, rotation, {1, 1, 1})).Rotation();
}

Vec3 TurnedTowards(Vec3 from, Vec3 to, float share) {
    const Matrix way = Matrix::Make({}, to, {1, 1, 1}) * Matrix::Make({}, from, {1, 1, 1}).Inverse();
    // Twice the sine of the angle long, and the trace tells its cosine.
    const Vec3 axis{way.axisY.z - way.axisZ.y, way.axisZ.x - way.axisX.z, way.axisX.y - way.axisY.x};
    // The trace is 1 plus twice the cosine. For a quarter turn the axis is 2 long and the trace 1,
    // so atan2(2, 0) gives 90 degrees.
    const float angle = std::atan2(Length(axis), way.axisX.x + way.axisY.y + way.axisZ.z - 1) / toRadians;
    return RotatedAbout(axis, angle * share, from);
}

} // namespace pino
