#pragma once
#include "people/AvatarProvider.h"
#include "runtime/Component.h"
#include "runtime/Geometry.h"
#include "runtime/draw/SpritePtr.h"

namespace pino {

class AvatarService;
class Image;
class PlayerNews;
class Text;

// The picture of a player or a clan, in the element `avatar`. The same one for all stands in until it is there, or for
// good when there is none. Whoever gets a new picture is seen with it at once.
class AvatarView : public Component {
public:
    void Init(AvatarProvider newProvider);
    // Nobody: the place is empty.
    void Disable() { Init({}); }
    std::shared_ptr<PlayerInfo> Player() const { return provider.Player(); } // or none
    // Beside the picture stands the name, of a player or a clan: a new one is shown at once, too.
    void SetNameLabel(Text* label);
    // For those who are ignored, for example. White: as it is.
    void SetTint(Color color);

    void OnInstantiate() override;
    void OnShown() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    void HearNews();
    void ApplyNews();
    void Follow();
    void Show(const SpritePtr& sprite);
    void FadeIn(const SpritePtr& sprite);
    bool IsLoaded() const;
    Routine Load();

    AvatarService* service = nullptr;
    PlayerNews* news = nullptr;
    int heardNews = 0;
    Ref<Text> name;
    Image* picture = nullptr;
    Image* defaultPicture = nullptr;
    SceneObject* standIn = nullptr; // with the place behind the default picture
    AvatarProvider provider;
    std::size_t hash = 0;  // of his picture, also while it is on its way
    std::size_t shown = 0; // of the one that is seen until then
};

} // namespace pino
