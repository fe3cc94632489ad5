/*
 * Collects in memory what clients send in: error traces, statistics and complaints. Each kind has
 * its own queue, which drops its oldest entry once it holds more than maxEntries. Several actions
 * share TakeNote, while letters, reports and complaints about players all end in Keep. The files
 * of the latest report lie apart in lastPictures, and Forget removes what belongs to an account.
 */
#include "practice/reports/Reports.h"

#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "practice/House.h"

namespace pino::practice {

namespace {
constexpr std::size_t maxEntries = 1000, maxTrace = 64 << 10;
} // namespace

Reports::Reports(House& house) {
    house.desk.OnForget(this, &Reports::Forget);
    // The whole request may be 128 KiB, twice the longest trace, which leaves room for escapes and
    // the other fields. Errors can also come before a login.
    house.desk.OnAction("log", this, &Reports::Write, {.needsLogin = false, .maxSize = 2 * maxTrace});
    house.desk.OnAction("account/contact_support", this, &Reports::OnLetter, {.maxSize = 32 << 10});
    house.desk.OnAction("support/report", this, &Reports::OnReport, {.maxSize = 9 << 20});
    house.desk.OnAction("account/store_ads_revenue", this, &Reports::OnRevenue);
    house.desk.OnMessage(ServerCommandTypes::REPORT_USER, this, &Reports::OnPlayer);
    for (const char* action :
         {"account/account_add_advertiser_data", "account/store_ab_test_data", "push_notifications/register_token",
          "survey/hardware_setting", "survey/client_request_time", "survey/client_loading_time",
          "survey/hardware_performance"})
        house.desk.OnAction(action, this, &Reports::TakeNote);
}

void Reports::Forget(const std::string& uid) {
    std::erase_if(notes, [&](const auto& note) { return note.value("account", "") == uid; });
    // Searches from the newest complaint back to one with pictures, since lastPictures does not
    // say whose they are. This has to happen before the complaints are erased, or their sender
    // could no longer be found.
    const auto last = std::ranges::find_if(complaints.rbegin(), complaints.rend(), [](const auto& one) { return one.pictures > 0; });
    if (last != complaints.rend() && last->from == uid) lastPictures.clear();
    std::erase_if(complaints, [&](const Complaint& one) { return one.from == uid || one.about == uid; });
}

void Reports::Write(const GatewayRequest& request, nlohmann::json&) {
    // A missing category is kept as -1.
    log.push_back({request.Number("category").value_or(-1), request.Text("trace", maxTrace)});
    if (log.size() > maxEntries) log.pop_front();
}

void Reports::TakeNote(const GatewayRequest& request, nlohmann::json&) {
    notes.push_back(request.json);
    notes.back().erase("session"); // a secret
    // Overwrites whatever the client sent under this key, so that Forget can rely on it to find
    // the notes of an account.
    notes.back()["account"] = request.account->Uid();
    if (notes.size() > maxEntries) notes.pop_front();
}

// The place that has earned something rests for a minute.
void Reports::OnRevenue(const GatewayRequest& request, nlohmann::json& answer) {
    TakeNote(request, answer);
    // The answer is an array with a single object, which repeats the type from the request, or 0
    // without one.
    answer["objects"] = {{{"type", request.Number("type").value_or(0)}, {"coolDown", 60}}};
}

void Reports::Keep(Complaint complaint) {
    complaints.push_back(std::move(complaint));
    if (complaints.size() > maxEntries) complaints.pop_front();
}

void Reports::OnPlayer(Player& player, const TypedArray& arguments) {
    const Short reason = arguments.Get<Short>(1, 1, 4);
    Keep({.from = player.uid, .about = arguments.Get<Utf>(0), .text = std::to_string(reason)});
    player.Send(ServerCommandTypes::REPORT_USER, TypedObject()); // it has arrived: there is no more to say
}

void Reports::OnLetter(const GatewayRequest& request, nlohmann::json&) {
    const auto read = [&](const char* name) { return DecodeBase64Text(request.Text(name, 16 << 10)); };
    Keep({.from = request.account->Uid(), .about = read("subject"), .text = read("message"), .mail = read("mail")});
}

void Reports::OnReport(const GatewayRequest& request, nlohmann::json&) {
    std::vector<std::string> pictures;
    for (const auto& picture : request.json.value("attachments", nlohmann::json::array()))
        pictures.push_back(DecodeBase64(picture.at("content").get<std::string>()));
    // Replaced once all attachments are decoded: if one of them throws, the earlier pictures stay.
    // The count below is read from lastPictures, because the local vector has been moved from.
    lastPictures = std::move(pictures);
    Keep({.from = request.account->Uid(),
          .about = request.Text("title", 1000),
          .text = request.Text("body", 16 << 10),
          .mail = request.Text("mail"),
          .pictures = int(lastPictures.size())});
}

} // namespace pino::practice
