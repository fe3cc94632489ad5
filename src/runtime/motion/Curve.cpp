/*
 * Turns a time into a value, either by an easing formula or by a smooth cubic through key points.
 * `points` decides which: the constructor with keys fills it and gives every key a slope, the one
 * with an Ease leaves it empty. At only reads what was prepared there.
 */
#include "runtime/motion/Curve.h"

#include <numbers>
#include <stdexcept>

namespace pino {

namespace {

constexpr float pi = std::numbers::pi_v<float>;

// Four parabolas that meet at 1, with low points at 0, 0.75, 0.9375 and 0.984375. This is the OUT
// form, so EaseIn mirrors it.
float Bounce(float t) {
    constexpr float strength = 7.5625f, width = 2.75f;
    if (t < 1 / width) return strength * t * t;
    if (t < 2 / width) return strength * (t - 1.5f / width) * (t - 1.5f / width) + 0.75f;
    if (t < 2.5f / width) return strength * (t - 2.25f / width) * (t - 2.25f / width) + 0.9375f;
    return strength * (t - 2.625f / width) * (t - 2.625f / width) + 0.984375f;
}

// The IN form of each family; the others are its mirror images.
float EaseIn(int family, float t) {
    switch (family) {
        case 0:
            return 1 - std::cos(t * pi / 2);
        case 1:
            return t * t;
        case 2:
            return t * t * t;
        case 3:
            return t * t * t * t;
        case 4:
            // Below 0 until t is about 0.63, which is the swing back; at 1 the factors give
            // exactly 1.
            return t * t * (2.70158f * t - 1.70158f);
        default:
            return 1 - Bounce(1 - t);
    }
}

float ApplyEase(Ease ease, float t) {
    // Exact ends for every easing; it also keeps the base of std::pow in SPRING from going
    // negative.
    if (t <= 0 || t >= 1) return t <= 0 ? 0 : 1;
    if (ease == Ease::LINEAR) return t;
    if (ease == Ease::SPRING) {
        const float swing = std::sin(t * pi * (0.2f + 2.5f * t * t * t)) * std::pow(1 - t, 2.2f);
        return (swing + t) * (1 + 1.2f * (1 - t));
    }
    // Relies on the order of Ease: after LINEAR, groups of IN, OUT, IN_OUT. OUT_CUBIC is 8, so
    // index 7, family 2, remainder 1: at t = 0.5 it gives 1 - 0.5³ = 0.875.
    const int index = static_cast<int>(ease) - 1, family = index / 3;
    switch (index % 3) {
        case 0:
            return EaseIn(family, t);
        case 1:
            return 1 - EaseIn(family, 1 - t);
        default:
            return t < 0.5f ? EaseIn(family, 2 * t) / 2 : 1 - EaseIn(family, 2 - 2 * t) / 2;
    }
}

} // namespace

Curve::Curve(const std::vector<Key>& keys) {
    if (keys.empty()) throw std::invalid_argument("a curve needs a key");
    for (const Key& key : keys) {
        // Equal times are allowed and make a jump.
        if (!points.empty() && key.time < points.back().time)
            throw std::invalid_argument("the keys of a curve are not in order");
        points.push_back({key.time, key.value, 0});
    }
    const auto rise = [&](std::size_t i) {
        const float width = points[i + 1].time - points[i].time;
        return width > 0 ? (points[i + 1].value - points[i].value) / width : 0;
    };
    // The harmonic mean keeps the line from overshooting; a peak is flat.
    for (std::size_t i = 0; i < points.size() && points.size() > 1; ++i) {
        // The first and last key take the rise of their only stretch. Rises of 1 and 3 give a
        // slope of 1.5, not 2. The test for a positive product also avoids a division by zero, and
        // beside a jump the slope is 0.
        const float before = rise(i > 0 ? i - 1 : 0), after = rise(std::min(i, points.size() - 2));
        points[i].slope = before * after > 0 ? 2 * before * after / (before + after) : 0;
    }
}

float Curve::At(float time) const {
    if (points.empty()) return ApplyEase(ease, time);
    // Finds the first key later than `time`, so `width` below is above 0 even with keys at equal
    // times, and at a jump the later key counts. Outside the keys the end values hold.
    const auto next = std::ranges::upper_bound(points, time, {}, &Point::time);
    if (next == points.begin()) return points.front().value;
    if (next == points.end()) return points.back().value;
    const Point &a = next[-1], &b = *next;
    const float width = b.time - a.time, t = (time - a.time) / width, t2 = t * t, t3 = t2 * t;
    return a.value * (2 * t3 - 3 * t2 + 1) + b.value * (3 * t2 - 2 * t3) +
           (a.slope * (t3 - 2 * t2 + t) + b.slope * (t3 - t2)) * width;
}

bool Curve::IsNormalised() const {
    const auto isAt = [](const Point& point, float place) {
        return std::abs(point.time - place) < 1e-4f && std::abs(point.value - place) < 1e-4f;
    };
    return points.empty() || (isAt(points.front(), 0) && isAt(points.back(), 1));
}

} // namespace pino
