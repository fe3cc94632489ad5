/*
 * Describes the browser as the machine that the client runs on, mostly by asking the page for
 * named settings.
 */
#include "base/Machine.h"

#include <chrono>

#include "core/assets/ContentService.h"
#include "core/config/ClientPlatform.h"
#include "core/links/WebService.h"
#include "platform/browser/Bridge.h"

namespace pino {

const Machine& ThisMachine() {
    // Asked once, at the first call; later changes in the page are not seen.
    static const Machine machine = [] {
        // A missing or unreadable setting counts as 0.
        const auto number = [](const char* name) { return std::atof(PageSetting(name).c_str()); };
        Machine told;
        told.model = told.name = "browser";
        told.system = PageSetting("system");
        told.browser = PageSetting("browser");
        told.browserVersion = PageSetting("browserVersion");
        told.processors = int(number("processors"));
        // The page tells GiB: 0.5 becomes 536870912 bytes.
        told.memory = std::int64_t(number("memory") * (1 << 30));
        told.hasCommandKey = PageSetting("hasCommandKey") == "true";
        return told;
    }();
    return machine;
}

// WebAssembly memory is counted in pages of 64 KiB, hence the shift: 256 pages are 16777216 bytes.
std::int64_t UsedMemory() { return std::int64_t(__builtin_wasm_memory_size(0)) << 16; }

// Only differences between two calls mean anything, as the steady clock has no fixed start.
double MachineTime() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

std::string CallTrace() { return TakeText(page_trace()); }

void OpenInSystem(const std::string& url) { page_open(url.c_str()); }

// Unless the page that embeds the client knows better.
ClientPlatform PlatformOfThisProgram() { return ClientPlatform::STANDALONE; }

std::string_view ContentPlatform() { return "WebGL"; }

} // namespace pino
