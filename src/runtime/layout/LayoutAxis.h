#pragma once
#include <span>

#include "runtime/layout/LayoutElement.h"

namespace pino {

// A child with what it asks for (nothing negative) and, once arranged, its place from the upper left of the
// room inside the padding.
struct LayoutItem {
    SceneObject* object;
    LayoutWish wishX, wishY;
    float x = 0, y = 0, width = 0, height = 0;
    int row = 0;
};

// One axis of items: the arithmetic that all groups share.
struct LayoutAxis {
    LayoutWish LayoutItem::*wish;
    float LayoutItem::*place;
    float LayoutItem::*size;
    float align;
    bool controls; // whether items take the size they are given, or keep their own

    // Side by side, sharing the room.
    void Share(std::span<LayoutItem> items, float room, float spacing) const;
    // Each for itself.
    void Fill(std::span<LayoutItem> items, float room) const;
    LayoutWish Sum(std::span<const LayoutItem> items, float spacing) const;
    LayoutWish Largest(std::span<const LayoutItem> items) const;
};

} // namespace pino
