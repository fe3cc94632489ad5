#include <gmock/gmock.h>

#include "net/Http.h"

namespace pino {
namespace {

TEST(Http, ReadsAddressesAndForms) {
    const HttpRequest request{"https://host:8080/entry%20points/up.php?session=a%2Bb&nick=x+y&empty#q=1"};
    EXPECT_EQ(request.Path(), "/entry points/up.php");
    EXPECT_EQ(request.Query("session"), "a+b");
    EXPECT_EQ(request.Query("nick"), "x y");
    EXPECT_EQ(request.Query("q"), "");
    EXPECT_EQ(HttpRequest{"/a?u=http://b/c"}.Path(), "/a");
    EXPECT_EQ(HttpRequest{"http://host?a=1"}.Path(), "/");
    EXPECT_EQ(HttpRequest{"http://host?a=1"}.Query("a"), "1");

    const std::vector<std::pair<std::string, std::string>> fields{{"json", "{\"a\": \"ü&=+%\"}"}, {"x", ""}};
    EXPECT_EQ(ReadForm(WriteForm(fields)), fields);

    EXPECT_EQ(WithoutQuery("https://user:pass@host/a@b?session=1"), "https://host/a@b");
    EXPECT_EQ(WithoutQuery("http://host/a#session"), "http://host/a");
}

TEST(Http, InProcessAnswersWithinAStep) {
    Clock clock;
    InProcessHttpClient client([](const HttpRequest& request) -> std::optional<HttpResponse> {
        if (request.Path() == "/silent") return {};
        if (request.Path() == "/throws") throw std::runtime_error("meant to fail");
        return HttpResponse{.status = 200, .body = request.Form("json")};
    }, &clock);
    std::vector<std::string> answers;
    const auto send = [&](const char* url) {
        return client.Send({url, {{"json", url}}}, [&](const HttpResponse& response) {
            answers.push_back(std::to_string(response.status) + response.body + response.error);
        });
    };
    send("http://a/ok");
    const auto silent = send("http://a/silent");
    send("http://a/throws");
    send("file:///etc/passwd");
    EXPECT_TRUE(answers.empty());
    client.Step();
    EXPECT_THAT(answers, testing::ElementsAre("200http://a/ok", "500", "0Neither http nor https"));

    EXPECT_FALSE(silent->IsDone());
    silent->Abort();
    client.Step();
    EXPECT_EQ(answers.back(), "0Request aborted");
    const auto forgotten = send("http://a/silent");
    clock.Step(29);
    client.Step();
    EXPECT_FALSE(forgotten->IsDone());
    clock.Step(1);
    client.Step();
    EXPECT_TRUE(forgotten->IsDone());
    client.isReachable = false;
    send("http://a/ok");
    client.Step();
    EXPECT_EQ(answers.back(), "0Cannot connect to destination host");
}

} // namespace
} // namespace pino
