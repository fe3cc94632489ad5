#pragma once
#include "people/chat/ChatModel.h"
#include "runtime/layout/RecyclingList.h"
#include "ui/lists/DataItem.h"

namespace pino {

class Text;

// What was written, the newest at the bottom. Stands beside a `list`, with a hidden "Text_Measure" around it that is as
// wide as the words of a message may be; the templates of the rows say how high they are without their words.
class MessageList : public Component, public IListSource {
public:
    // They may grow afterwards: Update shows it.
    void Show(std::shared_ptr<const std::vector<ChatData>> newMessages);
    void Update(); // goes to the newest when there is one

    int CellCount() override { return messages ? int(messages->size()) : 0; }
    float CellSize(int index) override;
    std::string CellTemplate(int index) override;
    void FillCell(SceneObject& cell, int index) override;
    void OnInstantiate() override;
    void OnRectChanged() override;

protected:
    const ChatData& Message(int index) const { return (*messages)[std::size_t(index)]; }

private:
    virtual TemplateId RowOf(const ChatData& message) const;
    virtual std::string Words(const ChatData& message) const; // that need room
    RecyclingList& List();
    Text& Measure();

    std::shared_ptr<const std::vector<ChatData>> messages;
    std::size_t shown = 0;
    bool isAtNewest = true; // it stays in sight when the phone is turned or its keyboard comes
    std::vector<float> textHeights; // of the first messages, at `measuredWidth`
    float measuredWidth = 0;
    float listedWidth = 0; // of the list: others may have asked for a height since
    TemplateHeights heights;
};

} // namespace pino
