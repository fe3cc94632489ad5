/*
 * Shows draw lists through SDL in one of two ways, chosen by MakeRenderer. CardRenderer keeps a
 * texture for each page in use and hands the quads to SDL; PictureRenderer has Rasterize draw the
 * whole picture and shows it as one texture. Both make their textures on demand inside Draw, which
 * is why ForgetTextures just drops them. The SDL renderer is borrowed and must outlive either.
 */
#include "runtime/draw/Renderer.h"

#include <SDL.h>
#include <map>

#include "runtime/draw/Rasterizer.h"
#include "runtime/draw/Sprite.h"

namespace pino {

namespace {

using Texture = std::unique_ptr<SDL_Texture, decltype(&SDL_DestroyTexture)>;

// Source plus target times (1 - source alpha), for colour and alpha alike. The pages hold colours
// already multiplied by their alpha, and doing it again would darken soft edges.
SDL_BlendMode PremultipliedBlending() {
    return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA,
                                      SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE,
                                      SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

class CardRenderer : public Renderer {
public:
    explicit CardRenderer(SDL_Renderer* aRenderer) : renderer(aRenderer) {}

    void Draw(const DrawList& list) override {
        const auto byte = [](float value) { return static_cast<std::uint8_t>(value * 255 + 0.5f); };
        const Color ground = list.background;
        SDL_SetRenderDrawColor(renderer, byte(ground.r), byte(ground.g), byte(ground.b), 255);
        SDL_RenderClear(renderer);
        // Done before the uploads, so that a page's address cannot find the texture of a dead one.
        // The weak pointer tells that a page is gone without keeping it alive.
        std::erase_if(uploads, [](const auto& entry) { return entry.second.page.expired(); });
        for (const DrawList::Call& call : list.calls) {
            SDL_Texture* texture = Upload(call.page);
            // Indices count from the first vertex of a call, so one list serves all calls and just
            // grows to the longest. 12 indices cover 8 vertices; a call with 12 vertices then adds
            // 8, 9, 10, 8, 10, 11.
            for (std::uint32_t i = static_cast<std::uint32_t>(indices.size()) / 6 * 4; i < call.vertexCount;
                 i += 4)
                for (const int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(static_cast<int>(i) + corner);
            const ScreenVertex* first = &list.vertices[call.firstVertex];
            // SDL reads the vertices in place, so x and y, u and v, and the four colour bytes must
            // each lie side by side in ScreenVertex.
            constexpr int step = sizeof(ScreenVertex);
            SDL_RenderGeometryRaw(renderer, texture, &first->x, step,
                                  reinterpret_cast<const SDL_Color*>(&first->r), step, &first->u, step,
                                  static_cast<int>(call.vertexCount), indices.data(),
                                  static_cast<int>(call.vertexCount / 4 * 6), sizeof(int));
        }
        SDL_RenderPresent(renderer);
    }

    void ForgetTextures() override { uploads.clear(); }

private:
    struct Uploaded {
        std::weak_ptr<const TexturePage> page;
        Texture texture{nullptr, SDL_DestroyTexture};
        // How many entries of the page's changes the texture already has. This works as long as
        // that list grows at its end and keeps its old entries.
        std::size_t changesSeen = 0;
    };

    SDL_Texture* Upload(const std::shared_ptr<const TexturePage>& page) {
        Uploaded& upload = uploads[page.get()];
        const Pixels& pixels = page->pixels;
        // With a pixel around it, from which smooth drawing takes the soft edge.
        const auto copy = [&](const TexturePage::Region& region) {
            // A region at x = 1 with width 10 is copied from 0 up to 12. At the page's border the
            // extra pixel is left out.
            const int x = std::max(region.x - 1, 0), y = std::max(region.y - 1, 0);
            const int right = std::min(region.x + region.width + 1, pixels.width);
            const int bottom = std::min(region.y + region.height + 1, pixels.height);
            const SDL_Rect area{x, y, right - x, bottom - y};
            SDL_UpdateTexture(upload.texture.get(), &area, pixels.At(x, y), pixels.width * 4);
        };
        if (!upload.texture) {
            upload.page = page;
            upload.changesSeen = 0; // a former attempt may have failed
            upload.texture.reset(SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC,
                                                   pixels.width, pixels.height));
            SDL_SetTextureBlendMode(upload.texture.get(), PremultipliedBlending());
            SDL_SetTextureScaleMode(upload.texture.get(), SDL_ScaleModeLinear);
        }
        for (std::size_t i = upload.changesSeen; i < page->changes.size(); ++i) copy(page->changes[i]);
        // Counted even when no texture could be made, so a new attempt has to start from 0.
        upload.changesSeen = page->changes.size();
        return upload.texture.get();
    }

    SDL_Renderer* renderer;
    std::map<const TexturePage*, Uploaded> uploads;
    std::vector<int> indices; // of as many quads as were ever needed
};

class PictureRenderer : public Renderer {
public:
    explicit PictureRenderer(SDL_Renderer* aRenderer) : renderer(aRenderer) {}

    void Draw(const DrawList& list) override {
        const Pixels picture = Rasterize(list);
        if (picture.IsEmpty()) return;
        // A failed creation leaves the texture null, so the next Draw tries again.
        if (!texture || picture.width != width || picture.height != height) {
            width = picture.width, height = picture.height;
            texture.reset(SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STREAMING,
                                            width, height));
        }
        SDL_UpdateTexture(texture.get(), nullptr, picture.data.data(), width * 4);
        SDL_RenderCopy(renderer, texture.get(), nullptr, nullptr);
        SDL_RenderPresent(renderer);
    }

    void ForgetTextures() override { texture.reset(); }

private:
    SDL_Renderer* renderer;
    Texture texture{nullptr, SDL_DestroyTexture};
    int width = 0, height = 0;
};

} // namespace

std::unique_ptr<Renderer> MakeRenderer(SDL_Renderer* renderer) {
    // SDL's own software drawing neither smooths nor blends as needed, which this tells.
    const Texture probe(SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, 1, 1),
                        SDL_DestroyTexture);
    // Zeroed, so that a query without an answer leaves no flags and leads to PictureRenderer.
    SDL_RendererInfo info{};
    SDL_GetRendererInfo(renderer, &info);
    const bool canBlend = probe && SDL_SetTextureBlendMode(probe.get(), PremultipliedBlending()) == 0;
    // A limit of 0 means that none is stated. Otherwise a shared page must fit, as CardRenderer
    // makes its textures as large as the pages.
    const bool fits = info.max_texture_width == 0 || info.max_texture_width >= SpriteAtlas::pageSize;
    if ((info.flags & SDL_RENDERER_ACCELERATED) && canBlend && fits)
        return std::make_unique<CardRenderer>(renderer);
    return std::make_unique<PictureRenderer>(renderer);
}

} // namespace pino
