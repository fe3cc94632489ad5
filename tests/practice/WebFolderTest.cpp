/*
 * Lets a WebFolder read a small folder on disk, then asks it for paths that it should answer and
 * paths that it should refuse.
 */
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

#include "practice/WebFolder.h"

namespace pino::practice {
namespace {

TEST(WebFolder, OffersItsOwnFilesOnly) {
    const auto folder = std::filesystem::temp_directory_path() / "pino-web-folder";
    std::filesystem::create_directories(folder / "inner");
    std::ofstream(folder / "index.html") << "page";
    std::ofstream(folder / "inner" / "secret") << "secret";
    const WebFolder files(folder);
    // Gone before the first question, so an answer can only come from what the constructor has
    // read.
    std::filesystem::remove_all(folder);

    const auto answer = files.Find({"/?lang=de"});
    ASSERT_TRUE(answer);
    EXPECT_EQ(answer->body, "page");
    EXPECT_EQ(answer->contentType, "text/html; charset=utf-8");
    EXPECT_FALSE(answer->isLasting);
    for (const char* path : {"/inner/secret", "/../index.html", "//index.html", "/gateway_js.php"})
        EXPECT_FALSE(files.Find({path})) << path;
    // By now the folder no longer exists.
    EXPECT_THROW(WebFolder{folder}, std::exception);
}

} // namespace
} // namespace pino::practice
