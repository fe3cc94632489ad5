/*
 * Shares the game as a page in the social network's dialog or else as a picture. The dialog comes
 * first if there is one and the app is not in the mobile flow; if it can't be opened, the picture
 * takes over. Either way the command is retained until its callback releases it.
 */
#include "social/invitations/ShareGame.h"

#include "base/Log.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/config/ClientSetup.h"
#include "core/links/KavrinShare.h"
#include "events/FacebookEvent.h"
#include "runtime/draw/Pixels.h"
#include "runtime/text/Localisation.h"
#include "ui/CanvasToPngView.h"

namespace pino {

void ShareGameCommand::Execute() {
    const auto showPage = [this] {
        const auto tell = [this](IShareDialog::Result result) { OnDialogEnded(result); };
        const std::string page = texts->Translate("game/links/fb_canvas");
        const std::string& canvas = setup->socialPage.canvas;
        // Cuts the canvas prefix off the page: "abc/" and "abc/Game" leave "Game", lowered below.
        // A page without the prefix is kept whole.
        const std::string path = page.substr(page.starts_with(canvas) ? canvas.size() : 0);
        dialog->ShareByUrl(std::to_string(setup->socialPage.appId), Culture().Lower(path),
                           OnceOnMainThread<IShareDialog::Result>(world->Queue(), *this, tell));
        // Not reached if ShareByUrl throws, so the picture's own Retain stays the only one.
        Retain();
    };
    if (dialog && !config->IsMobileFlow() && Guarded("the social network", showPage)) return;
    // A sharing screen that is already there means a picture is under way.
    if (world->Find(InfoOf(TemplateId::SHARING_SCREEN_BASIC).name)) return;
    Retain();
    auto& picture = Library::Make<CanvasToPngView>(TemplateId::SHARING_SCREEN_BASIC, *world);
    // Listens before the picture is started, so that it can't be missed.
    picture.onTextureCreated.AddOnce(this, &ShareGameCommand::OnPicture);
    picture.InitCanvasToPNG();
}

void ShareGameCommand::OnDialogEnded(IShareDialog::Result result) {
    if (result == IShareDialog::Result::SHARED) dispatcher->Dispatch(FacebookEvent::SHARE_SUCCESSFULL);
    if (result == IShareDialog::Result::FAILED) dispatcher->Dispatch(FacebookEvent::SHARE_ERROR);
    Release();
}

void ShareGameCommand::OnPicture(const Pixels& picture) {
    const std::string title = texts->Translate("game/title");
    share->Share(picture, texts->Translate("lang/share/description", {" \n " + title + " \n" + texts->Translate("game/links/homepage")}),
                 texts->Translate("lang/share/title", {title}));
    Release();
}

} // namespace pino
