#pragma once
#include "base/Signal.h"
#include "runtime/World.h"

namespace pino {

// The screen or window that the client fills. The window tells the values; headless, whoever runs the world does.
class Screen : public WorldSystem {
public:
    using WorldSystem::WorldSystem;
    void OnPhase(Phase) override {}

    Vec2 Size() const { return size; } // in pixels
    void SetSize(Vec2 pixels);
    // A square counts as portrait.
    bool IsPortrait() const { return size.x <= size.y; }
    // Pixels at the edges that a notch, a rounded corner, a system bar or a banner may cover.
    Border SafeInsets() const { return {safeInsets.left, safeInsets.bottom, safeInsets.right, safeInsets.top + banner}; }
    void SetSafeInsets(const Border& pixels);
    void SetBanner(float pixelsAtTop); // below the rest
    // A phone or tablet, rather than a window on a desktop: screens are scaled and scrolled differently.
    bool IsMobile() const { return isMobile; }
    void SetMobile(bool mobile);
    // What the player wants; the window follows.
    bool IsFullScreen() const { return isFullScreen; }
    void SetFullScreen(bool isFull) { isFullScreen = isFull; }

    // What draws it, as far as it tells.
    struct Graphics {
        std::string card;
        int memory = 0;  // megabytes
        int shading = 0; // version of the shading language: 460 is 4.60
    } graphics;

    // For developers: full screen in another resolution than the display's own, and what it offers: "1920 x 1080 : 60".
    Signal<Vec2> onResolutionWanted;
    std::vector<std::string> resolutions;

    // All canvases have their new size by then. A change of orientation is told before the resize.
    Signal<> onOrientationChanged;
    Signal<> onSafeInsetsChanged; // by the system, not by a banner
    Signal<> onResize; // any of the values above changed

private:
    friend class CanvasScaler;
    void Tell();

    Signal<> onScale; // for the canvases
    Vec2 size{1280, 720};
    float banner = 0;
    Border safeInsets;
    bool isMobile = false, wasPortrait = false, isFullScreen = false;
};

} // namespace pino
