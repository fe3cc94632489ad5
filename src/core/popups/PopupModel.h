#pragma once
#include <functional>
#include <vector>

namespace pino {

class IPopup;
class World;

// The open popups, and who of them may be seen: only one exclusive popup is, the one with the highest priority.
class PopupModel {
public:
    // Lowest rank first; the last is the one that the player sees.
    const std::vector<IPopup*>& OpenPopups() const { return openPopups; }
    IPopup* Top() const { return openPopups.empty() ? nullptr : openPopups.back(); }

    // Gives it the next id, and hides whatever it covers, or itself.
    void Add(IPopup& popup);
    // Shows the one that is on top then, unless that waits. Unknown popups do nothing else.
    void Remove(const IPopup* popup, bool showsNext = true);
    // Closes those of a kind that the player may close himself.
    void Close(const std::function<bool(const IPopup&)>& isMeant);

    // Whether one that can be seen is of this kind.
    bool HasActiveFullScreen() const;
    const IPopup* FindActiveBlocker() const; // the highest of them, or none
    bool HasDialog() const; // seen, or covered by another one
    // The player neither reads anything nor waits for a page that he has asked for.
    bool IsFree(const World& world) const;

private:
    std::vector<IPopup*> openPopups;
    int nextId = 0;
    double lastSeen = -1; // the frame in which one went that was in sight: what comes in the same one takes its place
};

} // namespace pino
