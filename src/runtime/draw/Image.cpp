/*
 * Turns a sprite, a rectangle and some settings into a mesh, and tells the layout what room the
 * sprite would like. The setters store a value and mark the mesh, and the layout too where its
 * wishes may change. `BuildMesh` later fetches a sprite for the current scale into `shown` and
 * picks one way to draw it: tiles, nine slices, a whole or cut rectangle, or a sector. `Serves`
 * compares with `shown`, so that must stay the sprite of the last mesh.
 */
#include "runtime/draw/Image.h"

#include <numbers>

#include "runtime/draw/Sprites.h"

namespace pino {

void Image::SetSprite(SpritePtr newSprite) {
    if (sprite == newSprite) return;
    sprite = std::move(newSprite);
    MarkMeshChanged();
    Object().MarkLayout();
}

bool Image::HasOwnSize() const {
    return sprite && mode == ImageMode::STRETCHED && border == Border() && sprite->border == Border();
}

LayoutWish Image::WidthWish() {
    return HasOwnSize() ? LayoutWish{-1, sprite->size.x} : LayoutWish();
}

LayoutWish Image::HeightWish(float width) {
    if (!HasOwnSize()) return {};
    // Only a width below the sprite's own lowers the height: a sprite of 200 by 100 asks for 25 at
    // a width of 50, but for 100 at 300. A negative width leaves the full height.
    const bool isNarrow = keepsAspect && width >= 0 && width < sprite->size.x;
    return {-1, isNarrow ? width * sprite->size.y / sprite->size.x : sprite->size.y};
}

void Image::SetMode(ImageMode newMode) {
    mode = newMode;
    MarkMeshChanged();
    Object().MarkLayout();
}

void Image::SetBorder(const Border& newBorder) {
    border = newBorder;
    MarkMeshChanged();
    Object().MarkLayout();
}

void Image::SetKeepsAspect(bool keeps) {
    keepsAspect = keeps;
    MarkMeshChanged();
    Object().MarkLayout();
}

void Image::SetMask(SpritePtr newMask) {
    // The layout is not marked, because the wishes depend on the sprite's size and not on the
    // mask's.
    mask = std::move(newMask);
    MarkMeshChanged();
}

void Image::SetFillAmount(float amount) {
    amount = std::clamp(amount, 0.0f, 1.0f);
    if (fillAmount == amount) return;
    fillAmount = amount;
    MarkMeshChanged();
}

void Image::SetFillKind(FillKind kind) {
    fillKind = kind;
    MarkMeshChanged();
}

// Needs a sprite or a mask, so callers check for the sprite first. With both, the mask's
// proportions count.
Rect Image::Area() const {
    Rect area = Object().LocalRect();
    const Vec2 size = mask ? mask->size : sprite->size;
    if (!keepsAspect || size.x <= 0 || size.y <= 0) return area;
    // The smaller factor makes both sides fit: 100 by 50 in 200 by 200 becomes 200 by 100, with 50
    // left free below and above.
    const Vec2 fitting = size * std::min(area.width / size.x, area.height / size.y), middle = area.Center();
    return {middle.x - fitting.x / 2, middle.y - fitting.y / 2, fitting.x, fitting.y};
}

SpritePtr Image::Fitting(float pixelsPerUnit) {
    if (!sprite) return nullptr;
    auto& sprites = GetWorld().System<Sprites>();
    const Vec2 size = Area().Size();
    const auto fit = [&](const SpritePtr& picture) {
        // Tiles and borders keep their size, so only a plain picture is asked for larger, by the
        // side that grows more: 100 by 50 over 200 by 200 gives a stretch of 4.
        const bool keepsSize = mode == ImageMode::TILED || border != Border() || picture->border != Border();
        const float stretch = keepsSize ? 1 : std::max(size.x / picture->size.x, size.y / picture->size.y);
        return sprites.ForScale(picture, pixelsPerUnit * stretch, this);
    };
    SpritePtr fitting = fit(sprite);
    if (mask) fitting = sprites.Masked(fitting, fit(mask));
    return mode == ImageMode::TILED ? sprites.Tile(fitting) : fitting;
}

bool Image::Serves(float pixelsPerUnit) {
    return pixelsPerUnit == PixelsPerUnit() || Fitting(pixelsPerUnit) == shown;
}

void Image::BuildMesh(Mesh& mesh) {
    shown = Fitting(PixelsPerUnit());
    // Without a sprite the area is empty, so the next line returns before `shown`, which is then
    // null, is used.
    Rect area = sprite ? Area() : Rect();
    if (area.width <= 0 || area.height <= 0 || fillAmount <= 0) return;
    if (mode == ImageMode::TILED) return AddTiles(mesh, *shown, area);
    if (const Border edges = border == Border() ? sprite->border : border; edges != Border())
        return AddSliced(mesh, *shown, area, edges);
    if (fillAmount == 1) return mesh.AddSprite(*shown, area, {});
    if (fillKind == FillKind::CLOCKWISE) return AddSector(mesh, *shown, area);
    // Area and source shrink by the same share, so the picture is cut off and not squeezed.
    Rect source{0, 0, 1, 1};
    if (fillKind == FillKind::LEFT_TO_RIGHT)
        area.width *= fillAmount, source.width = fillAmount;
    else
        area.height *= fillAmount, source.height = fillAmount;
    mesh.AddSprite(*shown, area, {}, source);
}

void Image::AddSliced(Mesh& mesh, const Sprite& from, Rect area, Border edges) const {
    if (fillKind == FillKind::LEFT_TO_RIGHT)
        area.width *= fillAmount;
    else if (fillKind == FillKind::BOTTOM_TO_TOP)
        area.height *= fillAmount;
    // Where there is too little room, the borders shrink.
    const float shrink = std::min({1.0f, area.width / std::max(edges.left + edges.right, 0.001f),
                                   area.height / std::max(edges.bottom + edges.top, 0.001f)});
    const Vec2 size = from.size;
    const float x[] = {area.x, area.x + edges.left * shrink, area.Right() - edges.right * shrink,
                       area.Right()};
    const float y[] = {area.y, area.y + edges.bottom * shrink, area.Top() - edges.top * shrink, area.Top()};
    // The source keeps the full borders even when `shrink` is below 1, so they are squeezed and
    // not cut: two borders of 20 in a width of 30 are drawn 15 wide each.
    const float u[] = {0, edges.left / size.x, 1 - edges.right / size.x, 1};
    const float v[] = {0, edges.bottom / size.y, 1 - edges.top / size.y, 1};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            const Rect part{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
            if (part.width > 0 && part.height > 0)
                mesh.AddSprite(from, part, {},
                               {u[column], v[row], u[column + 1] - u[column], v[row + 1] - v[row]});
        }
}

void Image::AddTiles(Mesh& mesh, const Sprite& tile, Rect area) const {
    constexpr float most = 100; // in each direction
    // Tiles grow where more than 100 would be needed: 10 wide in an area of 2000 become 20. The
    // area is not empty here, so the steps stay above 0 and the loops end.
    const Vec2 size{std::max(tile.size.x, area.width / most), std::max(tile.size.y, area.height / most)};
    for (float y = area.y; y < area.Top(); y += size.y)
        for (float x = area.x; x < area.Right(); x += size.x) {
            const Vec2 part{std::min(size.x, area.Right() - x), std::min(size.y, area.Top() - y)};
            mesh.AddSprite(tile, {x, y, part.x, part.y}, {}, {0, 0, part.x / size.x, part.y / size.y});
        }
}

void Image::AddSector(Mesh& mesh, const Sprite& from, Rect area) const {
    const auto corner = [&](Vec2 place) { // -1 to 1
        // The page's rows run downwards while the area's y runs upwards, hence `1 - part.y` below.
        const Vec2 part = place * 0.5f + Vec2{0.5f, 0.5f};
        return Vertex{area.Min() + area.Size() * part,
                      {from.x + from.width * part.x, from.y + from.height * (1 - part.y)},
                      {}};
    };
    const Vertex middle = corner({0, 0});
    Vertex before = corner({0, 1});
    // Up to each corner of the rectangle, then to the angle itself.
    for (const float end : {0.125f, 0.375f, 0.625f, 0.875f, 1.0f}) {
        const float angle = std::min(end, fillAmount) * 2 * std::numbers::pi_v<float>;
        Vec2 way{std::sin(angle), std::cos(angle)};
        // Pushes the point from the circle out to the edge of the square. With an amount of 0.25
        // the first round ends at the corner (1, 1), the second at (1, 0), and there the loop
        // returns.
        way = way * (1 / std::max(std::abs(way.x), std::abs(way.y)));
        const Vertex next = corner(way);
        // Giving the last point twice turns the quad into a triangle.
        mesh.AddQuad(from.page, {middle, before, next, next});
        before = next;
        if (end >= fillAmount) return;
    }
}

} // namespace pino
