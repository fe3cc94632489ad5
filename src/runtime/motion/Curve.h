#pragma once
#include <vector>

namespace pino {

// IN starts gently, OUT ends gently.
enum class Ease {
    LINEAR,
    IN_SINE,
    OUT_SINE,
    IN_OUT_SINE,
    IN_QUAD,
    OUT_QUAD,
    IN_OUT_QUAD,
    IN_CUBIC,
    OUT_CUBIC,
    IN_OUT_CUBIC,
    IN_QUART,
    OUT_QUART,
    IN_OUT_QUART,
    IN_BACK,
    OUT_BACK,
    IN_OUT_BACK, // swings beyond its ends
    IN_BOUNCE,
    OUT_BOUNCE,
    IN_OUT_BOUNCE,
    SPRING,
};

// How something proceeds over time: an easing, or a smooth line through key points.
class Curve {
public:
    struct Key {
        float time, value;
    };

    Curve(Ease anEase = Ease::LINEAR) : ease(anEase) {}
    // In the order of their times. Between two keys the line never leaves their values.
    explicit Curve(const std::vector<Key>& keys);

    float At(float time) const;
    // From (0, 0) to (1, 1), as every easing does.
    bool IsNormalised() const;

private:
    struct Point {
        float time, value, slope;
    };
    Ease ease = Ease::LINEAR;
    std::vector<Point> points;
};

} // namespace pino
