/*
 * Downloads a web page, turns its HTML into markup and shows it as a list with one row for each
 * part between page marks. The download starts once both the address and the services are there,
 * whichever comes last. The popup is itself the source of its list: the list asks it for the
 * number, height and content of the rows, which come from the parts of the last page that loaded.
 */
#include "legal/UrlPopup.h"

#include "base/Encoding.h"
#include "core/text/HtmlText.h"
#include "core/views/PopupContainer.h"
#include "net/Http.h"
#include "runtime/text/Text.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"

namespace pino {

namespace {

constexpr double patience = 30;        // seconds for the whole page
// 4 * 1,048,576 = 4,194,304 bytes, handed to the client as the limit for an answer.
constexpr std::size_t mostBytes = 4 << 20;
constexpr float gap = 24;              // below each part

// Without the lines between them: the list itself keeps them apart.
std::vector<Markup> SplitPages(const Markup& text) {
    constexpr std::string_view mark = "<page>";
    std::vector<Markup> parts;
    std::string_view rest = text.Code();
    while (true) {
        const std::size_t end = rest.find(mark);
        // Blank parts are dropped: "one<page> <page>two" gives "one" and "two", not three rows.
        // Without a further mark, end is npos and substr takes all that is left.
        if (const auto part = Trimmed(rest.substr(0, end)); !part.empty()) parts.emplace_back(std::string(part));
        if (end == rest.npos) return parts;
        rest.remove_prefix(end + mark.size());
    }
}

} // namespace

void UrlPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPagePopupParent(Object(), PopupContainer::APP);
    list = Object().GetInChildren<RecyclingList>();
    list->SetSource(*this);
    list->Area().onResized.AddListener(this, &UrlPopupView::OnResized);
    measure = &RequireChild(Object(), "Text_Measure").Require<Text>();
    OnClick(*this, "Button_Retry", &UrlPopupView::Load);
    Show(State::LOADING);
}

void UrlPopupView::Init(const std::string& pageAddress, const std::string& headlineTerm) {
    address = pageAddress;
    SetLabelTerm(Object(), "Text_Popup_Headline", headlineTerm);
    // Before the services are injected the address is only kept, and OnInjected starts the
    // download.
    if (isReady) Load();
}

// A view is set up before it knows the services.
void UrlPopupView::OnInjected() {
    isReady = true;
    if (!address.empty()) Load();
}

// What hides it ends the download.
void UrlPopupView::OnShown() {
    if (isLoading) Load();
}

void UrlPopupView::Load() {
    // Stays true if the routine is cut off before Download clears it; that is how OnShown knows it
    // must start again.
    isLoading = true;
    StartRoutine(Download());
}

Routine UrlPopupView::Download() {
    Show(State::LOADING);
    const auto transfer = web->Send({.url = address, .maxAnswerSize = mostBytes});
    co_await Until([&] { return transfer->IsDone(); }, patience);
    // Reached when the transfer is done or the 30 seconds are over; in the second case this ends
    // what is still running.
    transfer->Abort();
    isLoading = false;
    if (transfer->Response().IsOk()) parts = SplitPages(HtmlToMarkup(transfer->Response().body));
    // Judged by the parts and not by the response, so a page that loads but holds no text counts
    // as failed, too.
    Show(parts.empty() ? State::FAILED : State::SHOWN);
    list->Reload();
}

void UrlPopupView::Show(State state) {
    RequireChild(Object(), "Spinner").SetActive(state == State::LOADING);
    RequireChild(Object(), "Container_Failed").SetActive(state == State::FAILED);
}

// --- Rows

void UrlPopupView::OnResized() {
    // Heights depend on the width because text wraps. A change from 400 to 400.5 is ignored, one
    // from 400 to 402 has the rows measured again.
    if (std::abs(list->Area().ViewSize().x - width) > 1) list->ReloadInPlace();
}

float UrlPopupView::CellSize(int index) {
    // Remembered for OnResized, which compares the new width with the one last measured for.
    width = list->Area().ViewSize().x;
    measure->SetText(parts[index]);
    // A part that needs 100 at this width gets a row of 100 + 24 = 124.
    return measure->PreferredSize(width).y + gap;
}

std::string UrlPopupView::CellTemplate(int) { return std::string(InfoOf(TemplateId::TEXT_ITEM).path); }

void UrlPopupView::FillCell(SceneObject& cell, int index) { SetLabelText(cell, parts[index]); }

void UrlPopupMediator::OnInstantiate() {
    priority = PopupPriority::READING;
    BecomePage();
}

} // namespace pino
