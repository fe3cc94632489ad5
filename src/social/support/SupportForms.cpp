/*
 * Runs the two forms in which players write to support, from filling the fields to handing over a
 * checked letter. The base view reads the address and the message, refuses either with a signal
 * that leaves the form open, and otherwise calls Submit of the derived form, which dispatches the
 * letter and closes. The form with pictures shows a row for each and keeps them as a draft after
 * each change the player makes. Restore is the way back: it fills a form from a letter that could
 * not be sent.
 */
#include "social/support/SupportForms.h"

#include "base/Encoding.h"
#include "core/assets/Library.h"
#include "core/views/PopupContainer.h"
#include "runtime/draw/Picture.h"
#include "runtime/input/InputField.h"
#include "runtime/text/Text.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/inputs/MailField.h"

namespace pino {

namespace {
constexpr std::size_t shortestMessage = 20;

// Submit puts this in front and Restore cuts off as many bytes, so both must build it from the
// same mail: with a mail of 12 bytes that is 10 + 12 + 2 = 24.
std::string Greeting(const std::string& mail) { return "My Email: " + mail + "\r\r"; }
} // namespace

InputField& SupportFormView::Field(const char* name) const { return RequireChild(Object(), name).Require<InputField>(); }

void SupportFormView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::APP);
    OnClick(*this, "Button_Send", &SupportFormView::Send);
    Field(MessageField()).onChanged.AddListener(this, &SupportFormView::CountCharacters);
    CountCharacters();
}

void SupportFormView::Init(const std::string& mail) {
    // An address that already stands there is not replaced.
    if (IsValidMail(mail) && Field("InputField_Mail").IsEmpty()) Field("InputField_Mail").SetText(mail);
}

void SupportFormView::CountCharacters() {
    auto& field = Field(MessageField());
    const Culture& culture = GetWorld().System<Localisation>().GetCulture();
    // The prefix is needed because the member function of the same name hides the free one.
    SetLabelText(Object(), "Text_Chars", culture.Number(pino::CountCharacters(field.GetText())) + "/" + culture.Number(field.Limit()));
}

void SupportFormView::Send() {
    InputField &mail = Field("InputField_Mail"), &message = Field(MessageField());
    const std::string address = ReadAddress(mail), text = message.GetText();
    const auto refuse = [this](InputField& field, Signal<>& reason) {
        LeadBackTo(field);
        reason.Dispatch();
    };
    // The address comes first: if both are wrong, the player hears of the address alone.
    if (!IsValidMail(address)) return refuse(mail, onEmailInvalid);
    if (pino::CountCharacters(text) < shortestMessage) return refuse(message, onMessageTooShort);
    Submit(address, text);
}

void SupportFormView::OnClickClose() {
    if (!Object().IsDying()) onCancel.Dispatch();
    BasePopupView::OnClickClose();
}

// --- With pictures

void UserReportingPopupView::OnInstantiate() {
    SupportFormView::OnInstantiate();
    OnClick(*this, "Button_Add_Attachment", [this] {
        onAddScreenshot.Dispatch();
    });
}

// The texts are kept by themselves.
void UserReportingPopupView::OnFirstShown() {
    if (!drafts) return; // only looked at
    // Pictures that Restore has put in are not joined by those of a draft. Attach does not keep
    // anything itself, so the list is not replaced while this loop reads it.
    if (const auto* kept = drafts->Find<std::vector<Screenshot>>(PicturesName()); kept && attached.empty())
        for (const Screenshot& screenshot : *kept) Attach(screenshot);
    KeepPictures();
    onClose.AddListener(this, &UserReportingPopupView::ForgetPictures);
}

std::string UserReportingPopupView::PicturesName() const { return Object().Name() + " pictures"; }

void UserReportingPopupView::KeepPictures() {
    std::vector<Screenshot> pictures;
    for (const Attached& each : attached) pictures.push_back(each.screenshot);
    drafts->Keep(PicturesName(), std::move(pictures));
}

void UserReportingPopupView::ForgetPictures() { drafts->Forget(PicturesName()); }

void UserReportingPopupView::AddScreenshot(const ChosenPicture& picture) {
    // Also stops a picture whose dialog was opened while there was still room.
    if (attached.size() >= mostScreenshots) return;
    Attach({FreeName(picture.name), EncodeBase64(EncodePng(picture))});
    KeepPictures();
}

std::string UserReportingPopupView::FreeName(const std::string& file) const {
    // Counting from the number of pictures can hit a name in use: with shot2.png and shot3.png
    // left after a removal, 3 is taken and the next shot becomes shot4.png.
    for (std::size_t number = attached.size() + 1;; ++number) {
        std::string name = fmt::format("{}{}.png", file.empty() ? "screenshot" : file, number);
        if (std::ranges::none_of(attached, [&](const Attached& each) { return each.screenshot.name == name; })) return name;
    }
}

void UserReportingPopupView::Restore(const UserReportingData& report) {
    Field("InputField_Title").SetText(report.title);
    Field("InputField_Body").SetText(report.body);
    Field("InputField_Mail").SetText(report.mail);
    for (const Screenshot& screenshot : report.screenshots) Attach(screenshot);
}

void UserReportingPopupView::Attach(Screenshot screenshot) {
    SceneObject* row = Library::Instantiate(TemplateId::REPORTING_ATTACHMENT, RequireChild(Object(), "Container_Attachment_Prefabs"));
    if (!row) return;
    attached.push_back({std::move(screenshot), row});
    SetLabelText(*row, "Text_Attachment_Name", attached.back().screenshot.name);
    RequireChild(*row, "Button_Remove").Require<Button>().onClick.AddListener(this, [this, row] {
        // Found by its row, as positions shift when an earlier picture goes.
        std::erase_if(attached, [&](const Attached& each) { return each.row == row; });
        row->Destroy();
        ShowRoom();
        KeepPictures();
    });
    ShowRoom();
}

void UserReportingPopupView::ShowRoom() {
    RequireChild(Object(), "Button_Add_Attachment").Require<Button>().SetInteractable(attached.size() < mostScreenshots);
}

void UserReportingPopupView::Submit(const std::string& mail, const std::string& message) {
    UserReportingData report{Field("InputField_Title").GetText(), message, mail, {}};
    std::size_t characters = 0;
    for (const Attached& each : attached) {
        report.screenshots.push_back(each.screenshot);
        characters += each.screenshot.png.size();
    }
    // Base64 makes 4 characters of 3 bytes, so 6,000,000 bytes of PNG in one picture give just
    // 8,000,000 and pass. Beyond that the form stays open.
    if (characters > mostCharacters) return onTooLarge.Dispatch();
    onSendMessage.Dispatch(report);
    OnClickClose();
}

// --- Without

void CustomerSupportMessagePopupView::SetUid(const std::string& uid) {
    Field("InputField_UID").SetText(uid);
    Field("InputField_UID").SetInteractable(false);
}

void CustomerSupportMessagePopupView::Restore(const CustomerSupportMessageData& data) {
    Field("InputField_Mail").SetText(data.mail);
    // Needs a message that Submit has built: substr throws when the text is shorter than the
    // greeting.
    Field("InputField_Message").SetText(data.message.substr(Greeting(data.mail).size()));
}

void CustomerSupportMessagePopupView::Submit(const std::string& mail, const std::string& message) {
    const std::string subject = RequireChild(Object(), "Text_Subject").Require<Text>().GetText();
    onSendMessage.Dispatch({subject, Greeting(mail) + message, mail});
    OnClickClose();
}

} // namespace pino
