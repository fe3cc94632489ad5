#pragma once
#include "base/Signal.h"
#include "runtime/Component.h"

namespace pino {

class AnswerProgress;
struct Pixels;

// Makes a picture for sharing from its canvas, which has a pictureSize of its own and is never seen on the screen:
//
//     auto& share = Library::Make<CanvasToPngView>(TemplateId::..., *world);
//     ... // fill it
//     share.onTextureCreated.AddListener(this, &ShareCommand::OnPicture);
//     share.InitCanvasToPNG();
//
// Once it has told the picture it is gone.
class CanvasToPngView : public Component {
public:
    Signal<const Pixels&> onTextureCreated;

    void InitCanvasToPNG();
    // Two seconds later: by then the pictures of its players are there. What was pressed waits so long.
    void DrawWithAvatars();
    void OnDestroyed() override;

private:
    Routine Capture(double delay);
    std::shared_ptr<AnswerProgress> progress;
};

} // namespace pino
