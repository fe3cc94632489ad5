#pragma once
#include <cmath>

namespace pino {

struct Vec2 {
    float x = 0, y = 0;
    friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
    friend Vec2 operator*(Vec2 a, float s) { return {a.x * s, a.y * s}; }
    friend bool operator==(const Vec2&, const Vec2&) = default;
    float Length() const { return std::hypot(x, y); }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;
    Vec3() = default;
    constexpr Vec3(float ax, float ay, float az = 0) : x(ax), y(ay), z(az) {}
    Vec3(Vec2 v, float az = 0) : x(v.x), y(v.y), z(az) {}
    Vec2 XY() const { return {x, y}; }
    friend Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend Vec3 operator*(Vec3 a, float s) { return {a.x * s, a.y * s, a.z * s}; }
    friend bool operator==(const Vec3&, const Vec3&) = default;
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    float Right() const { return x + width; }
    float Top() const { return y + height; }
    Vec2 Min() const { return {x, y}; }
    Vec2 Size() const { return {width, height}; }
    Vec2 Center() const { return {x + width / 2, y + height / 2}; }
    bool Contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < Right() && p.y < Top(); }
    friend bool operator==(const Rect&, const Rect&) = default;
};

// Distances from the edges of a rectangle.
struct Border {
    float left = 0, bottom = 0, right = 0, top = 0;
    friend bool operator==(const Border&, const Border&) = default;
};

// Straight (not premultiplied) colour, each part from 0 to 1.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    friend Color operator*(Color c, Color d) { return {c.r * d.r, c.g * d.g, c.b * d.b, c.a * d.a}; }
    friend bool operator==(const Color&, const Color&) = default;
};

template <class T>
T Lerp(T from, T to, float t) {
    return from + (to - from) * t;
}
inline Color Lerp(Color a, Color b, float t) {
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

// Affine map of space: three columns for the axes, one for the place.
struct Matrix {
    Vec3 axisX{1, 0, 0}, axisY{0, 1, 0}, axisZ{0, 0, 1}, place;

    // Rotation in degrees about z, then x, then y; scale first.
    static Matrix Make(Vec3 place, Vec3 rotation, Vec3 scale);
    Vec3 Direction(Vec3 v) const { return axisX * v.x + axisY * v.y + axisZ * v.z; }
    Vec3 Point(Vec3 v) const { return Direction(v) + place; }
    Matrix Inverse() const;
    Vec3 Rotation() const; // degrees, as Make takes them
    Vec3 Scale() const;
    friend bool operator==(const Matrix&, const Matrix&) = default;
    friend Matrix operator*(const Matrix& a, const Matrix& b) {
        return {a.Direction(b.axisX), a.Direction(b.axisY), a.Direction(b.axisZ), a.Point(b.place)};
    }
};

// Rotations in degrees: turned about an axis, and by a share of the shortest way to another one.
Vec3 RotatedAbout(Vec3 axis, float degrees, Vec3 rotation);
Vec3 TurnedTowards(Vec3 from, Vec3 to, float share);

} // namespace pino
