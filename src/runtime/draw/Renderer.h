#pragma once
#include <memory>

#include "runtime/draw/DrawList.h"

struct SDL_Renderer;

namespace pino {

// Puts draw lists on a window.
class Renderer {
public:
    virtual ~Renderer() = default;
    virtual void Draw(const DrawList& list) = 0;
    // The graphics card forgot everything.
    virtual void ForgetTextures() = 0;
};

// By the graphics card; without one, pictures drawn by Rasterize are shown.
std::unique_ptr<Renderer> MakeRenderer(SDL_Renderer* renderer);

} // namespace pino
