#include <cstdio>

#include "app/Client.h"
#include "app/Options.h"
#include "app/PictureTool.h"
#include "base/Log.h"
#include "devtools/ProofScreen.h"
#include "runtime/layout/Screen.h"
#include "runtime/templates/Templates.h"
#include "runtime/text/Localisation.h"

namespace {

using namespace pino;

// The world without a client: any template, also those of features that need a login.
int WritePicture(World& world, Clock& clock, const Options::Picture& picture) {
    devtools::RegisterTypes(world.System<Templates>().Types());
    if (!ShowTemplate(world, picture.templateId)) return 1;
    for (int frame = 0; frame < 60; ++frame) {
        clock.Step(0.03);
        world.RunFrame();
    }
    return WriteScreen(world, picture.file) ? 0 : 1;
}

int Run(const Options& options) {
    Client client;
    World& world = client.GetWorld();
    auto& screen = world.System<Screen>();
    screen.SetMobile(options.isMobile.value_or(false));
    screen.SetSize(options.size.value_or(Vec2{1280, 720}));
    if (!options.language.empty()) world.System<Localisation>().SetLanguage(options.language);
    if (options.picture) return WritePicture(world, client.GetClock(), *options.picture);
    client.Start();
    return 0;
}

} // namespace

int main(int argc, char** argv) {
    const std::vector<std::string> arguments(argv + 1, argv + argc);
    if (arguments == std::vector<std::string>{"--help"}) {
        std::printf("%s", Options::help);
        return 0;
    }
    try {
        return Run(Options::Parse(arguments));
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
