#pragma once
#include "core/files/ImageUploadService.h"
#include "core/popups/Drafts.h"
#include "core/popups/PopupMediator.h"

namespace pino {

class InputField;

// What players write to the people who run the service.
struct Screenshot {
    std::string name;
    std::string png; // in Base64
};
struct UserReportingData {
    std::string title, body, mail;
    std::vector<Screenshot> screenshots;
};
struct CustomerSupportMessageData {
    std::string subject, message, mail;
};

// Both forms: an address for the answer and a message, "Text_Chars" counts it. Nothing is lost by a form that was refused:
// it closes only when all is well.
class SupportFormView : public BasePopupView {
public:
    Signal<> onEmailInvalid, onMessageTooShort, onCancel;

    void Init(const std::string& mail); // what is no address is left out
    void OnInstantiate() override;
    void OnClickClose() override;

protected:
    virtual const char* MessageField() const = 0;
    virtual void Submit(const std::string& mail, const std::string& message) = 0; // then closes, unless it was refused
    InputField& Field(const char* name) const;

private:
    void CountCharacters();
    void Send();
};

// With pictures: TemplateId::POPUP_USER_REPORTING.
class UserReportingPopupView : public SupportFormView {
public:
    static constexpr std::size_t mostScreenshots = 3, mostCharacters = 8000000; // of all pictures, as they are sent

    Signal<const UserReportingData&> onSendMessage;
    Signal<> onTooLarge, onAddScreenshot; // the second is answered by AddScreenshot
    void OnInstantiate() override;
    void OnFirstShown() override;
    void Restore(const UserReportingData& report); // as it was when it was sent
    void AddScreenshot(const ChosenPicture& picture); // with at most `screenshotPixels` at its longer side
    static constexpr int screenshotPixels = 1280;

private:
    const char* MessageField() const override { return "InputField_Body"; }
    void Submit(const std::string& mail, const std::string& message) override;
    void Attach(Screenshot screenshot);
    void ShowRoom();
    std::string FreeName(const std::string& file) const;
    std::string PicturesName() const; // of their draft
    void KeepPictures();
    void ForgetPictures();

    struct Attached {
        Screenshot screenshot;
        Ref<SceneObject> row;
    };
    std::vector<Attached> attached;
    Inject<Drafts> drafts{this};
};

// Without: TemplateId::POPUP_CUSTOMER_SUPPORT_MESSAGE.
class CustomerSupportMessagePopupView : public SupportFormView {
public:
    Signal<const CustomerSupportMessageData&> onSendMessage;
    void SetUid(const std::string& uid);
    void Restore(const CustomerSupportMessageData& data);

private:
    const char* MessageField() const override { return "InputField_Message"; }
    void Submit(const std::string& mail, const std::string& message) override;
};

} // namespace pino
