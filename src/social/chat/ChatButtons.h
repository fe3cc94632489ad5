#pragma once
#include "wiring/BaseView.h"

namespace pino {

class ChatModel;

// A badge with the number of people who have written something new: beside a text named "Text_New_Message_Info".
class ChatUnreadInfoView : public BaseView {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void ShowUnread();
    Inject<ChatModel> chat{this};
};

} // namespace pino
