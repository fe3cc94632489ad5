/*
 * Distributes room along one axis, with member pointers choosing whether x and width or y and
 * height are read and written. Share puts items one after the other and lets them shrink or grow
 * together; Fill treats each as if it had the room alone. Sum and Largest are the matching
 * measurements.
 */
#include "runtime/layout/LayoutAxis.h"

#include <algorithm>

namespace pino {

void LayoutAxis::Share(std::span<LayoutItem> items, float room, float spacing) const {
    const LayoutWish sum = Sum(items, spacing);
    const float surplus = room - sum.preferred;
    const float canGive = sum.preferred - sum.min;
    // The part of its reserve that each item gives up, at most all of it. Preferred 100 and 100
    // with minima 50 and 100 in a room of 170 lack 30 of 50, so 0.6 is given: the slots become 70
    // and 100. Below the minima the items overflow.
    const float given = surplus < 0 && canGive > 0 ? std::min(-surplus / canGive, 1.0f) : 0;
    // Flexible items use up the surplus, so only without them is there any left to align.
    float at = surplus > 0 && sum.flexible == 0 ? surplus * align : 0;
    for (LayoutItem& item : items) {
        const LayoutWish& asked = item.*wish;
        float slot = asked.preferred - given * (asked.preferred - asked.min);
        if (surplus > 0 && sum.flexible > 0) slot += surplus * asked.flexible / sum.flexible;
        item.*size = controls ? slot : asked.preferred;
        // An item that keeps its own size is aligned within its slot.
        item.*place = at + (slot - item.*size) * align;
        at += slot + spacing;
    }
}

void LayoutAxis::Fill(std::span<LayoutItem> items, float room) const {
    for (LayoutItem& item : items) {
        const LayoutWish& asked = item.*wish;
        const float wanted = asked.flexible > 0 ? room : std::min(asked.preferred, room);
        // The minimum wins over the room, so an item may stick out.
        item.*size = controls ? std::max(asked.min, wanted) : asked.preferred;
        item.*place = (room - item.*size) * align;
    }
}

LayoutWish LayoutAxis::Sum(std::span<const LayoutItem> items, float spacing) const {
    // The size is unsigned; without this check an empty span would wrap around.
    const float gaps = items.empty() ? 0 : spacing * static_cast<float>(items.size() - 1);
    LayoutWish sum{gaps, gaps, 0};
    for (const LayoutItem& item : items) {
        const LayoutWish& asked = item.*wish;
        sum = {sum.min + asked.min, sum.preferred + asked.preferred, sum.flexible + asked.flexible};
    }
    return sum;
}

LayoutWish LayoutAxis::Largest(std::span<const LayoutItem> items) const {
    LayoutWish most{0, 0, 0};
    for (const LayoutItem& item : items) {
        const LayoutWish& asked = item.*wish;
        most = {std::max(most.min, asked.min), std::max(most.preferred, asked.preferred),
                std::max(most.flexible, asked.flexible)};
    }
    return most;
}

} // namespace pino
