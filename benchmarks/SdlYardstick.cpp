/*
 * Times SDL's handling of a finished draw list. Target, texture and indices are made before the
 * loop, so a pass holds only the geometry calls and the flush.
 */
#include "SdlYardstick.h"

#include <SDL.h>
#include <vector>

namespace pino {

void HandToSdl(const DrawList& list, benchmark::State& state) {
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, 1, 1, 32, SDL_PIXELFORMAT_RGBA32);
    SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(surface);
    SDL_Texture* texture = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, 64, 64);
    std::vector<int> indices;
    // Four vertices form a quad of two triangles: the second quad gives 4, 5, 6 and 4, 6, 7.
    for (int i = 0; i < static_cast<int>(list.vertices.size()); i += 4)
        for (const int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(i + corner);
    constexpr int step = sizeof(ScreenVertex);
    for (auto _ : state) {
        for (const DrawList::Call& call : list.calls) {
            // Indices count from the call's first vertex, so one index list serves all calls; a
            // call of 8 vertices uses its first 12 entries.
            const ScreenVertex* first = &list.vertices[call.firstVertex];
            SDL_RenderGeometryRaw(renderer, texture, &first->x, step, reinterpret_cast<const SDL_Color*>(&first->r),
                                  step, &first->u, step, static_cast<int>(call.vertexCount), indices.data(),
                                  static_cast<int>(call.vertexCount / 4 * 6), sizeof(int));
        }
        // SDL may collect render commands; the flush makes their work fall within the timed pass.
        SDL_RenderFlush(renderer);
    }
    SDL_DestroyTexture(texture);
    SDL_DestroyRenderer(renderer);
    SDL_FreeSurface(surface);
}

} // namespace pino
