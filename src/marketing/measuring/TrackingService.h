#pragma once
#include <map>
#include <string>

#include "wiring/Inject.h"

namespace pino {

class CookieService;
class IAttributionService;

// Tells whoever brought the players here what became of them, if the player allows it.
class TrackingService : public Injectable {
public:
    void OnInjected() override;
    void Start(); // once a run
    void SetActive(bool isActive);

    void TrackRegistration(const std::string& method); // "mail", "anonymous", "facebook"
    void TrackRoundsPlayed(int rounds); // for 5, 10, 15 and 20
    void TrackAdRevenue(std::int64_t micros, const std::string& currency);

private:
    bool IsAllowed() const;
    void Track(const std::string& event);

    Inject<CookieService> cookies{this};
    Inject<IAttributionService> attribution{this};
    std::string appToken;
    std::map<std::string, std::string> tokens; // by event; each build has its own
};

} // namespace pino
