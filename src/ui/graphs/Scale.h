#pragma once
#include <vector>

namespace pino {

// The marks of an axis: round numbers in even steps that enclose a range.
struct Scale {
    double first = 0, step = 1;
    int count = 2;
    double At(int mark) const { return first + step * mark; }
    double Last() const { return At(count - 1); }

    // With at most `most` marks, if it can be; `least`: no smaller steps than this, such as 1 for whole numbers.
    static Scale Around(double low, double high, int most, double least = 0);
};

} // namespace pino
