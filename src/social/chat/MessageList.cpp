/*
 * Feeds a recycling list with the messages of one conversation, choosing a template, a height and
 * the words for each row. Show sets the source, Update reloads when the number of messages has
 * changed, and a change of width measures the texts anew. Whether the reader stands at the bottom
 * decides if a resize keeps him there.
 */
#include "social/chat/MessageList.h"

#include "core/assets/AssetIds.h"
#include "runtime/text/Localisation.h"
#include "runtime/text/Text.h"
#include "social/chat/Unread.h"
#include "ui/Labels.h"

namespace pino {

TemplateId MessageList::RowOf(const ChatData& message) const {
    switch (message.type) {
    case ChatMessageType::CHAT_MESSAGE_ME: return TemplateId::CHAT_ITEM_SELF;
    case ChatMessageType::CHAT_MESSAGE_OTHER: return TemplateId::CHAT_ITEM_OTHER;
    case ChatMessageType::SYSTEM_MESSAGE:
    case ChatMessageType::CHAT_MESSAGE_ADMIN: break;
    }
    return TemplateId::CHAT_ITEM_SYSTEM;
}

std::string MessageList::Words(const ChatData& message) const {
    // Drops one leading blank, no more: "  hi" becomes " hi".
    return WithoutBreaks(message.message.substr(message.message.starts_with(' ') ? 1 : 0));
}

void MessageList::OnInstantiate() {
    ScrollArea& area = List().Area();
    // Less than one unit from the end counts as the end: with a range of 500, 499.5 does and 499
    // does not.
    area.onScrolled.AddListener(this, [this] { isAtNewest = List().Position() > List().Range() - 1; });
    area.onResized.AddListener(this, [this] {
        if (isAtNewest) List().SetPosition(List().Range());
    });
}

void MessageList::Show(std::shared_ptr<const std::vector<ChatData>> newMessages) {
    messages = std::move(newMessages);
    shown = messages->size();
    textHeights.clear();
    List().SetSource(*this);
    List().Reload(1);
}

void MessageList::Update() {
    if (!messages || shown == messages->size()) return;
    shown = messages->size();
    List().Reload(1);
}

void MessageList::OnRectChanged() {
    const float width = Measure().Object().Size().x;
    // The width is remembered even without messages. Equal widths stop here, so that a reload
    // happens only for a real change.
    if (std::exchange(listedWidth, width) == width || !messages) return;
    isAtNewest ? List().Reload(1) : List().ReloadInPlace();
}

RecyclingList& MessageList::List() { return Object().Require<RecyclingList>(); }

Text& MessageList::Measure() { return RequireChild(*Object().Parent(), "Text_Measure").Require<Text>(); }

float MessageList::CellSize(int index) {
    Text& measure = Measure();
    const float width = measure.Object().Size().x;
    // Heights depend on where lines wrap, so none measured at another width may stay.
    if (width != measuredWidth) textHeights.clear();
    measuredWidth = width;
    const auto place = std::size_t(index);
    // Heights are filled from the front: asking for row 5 with three known measures rows 3, 4 and
    // 5. This relies on messages being added only at the end.
    while (textHeights.size() <= place) {
        measure.SetText(Words((*messages)[textHeights.size()]));
        textHeights.push_back(measure.PreferredSize(width).y);
    }
    return textHeights[place] + heights.Of(RowOf((*messages)[place]), Object());
}

std::string MessageList::CellTemplate(int index) { return PathOf(RowOf(Message(index))); }

void MessageList::FillCell(SceneObject& cell, int index) {
    const ChatData& message = Message(index);
    if (RowOf(message) == TemplateId::CHAT_ITEM_SYSTEM)
        SetLabelTerm(cell, "Text_Name", "lang/chat/server");
    else
        SetLabelText(cell, "Text_Name", message.senderName);
    SetLabelText(cell, "Text_Message", Words(message));
    SetLabelText(cell, "Text_Time",
                 GetWorld().System<Localisation>().GetCulture().Date(message.time, DateFormat::DATE_TIME));
}

} // namespace pino
