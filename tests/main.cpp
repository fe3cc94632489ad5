#include <csignal>
#include <cstring>
#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>

namespace {

// Whatever ends the program says nothing of the test it was in. When one hangs, ./test ends it.
void NameTheTest(int signal) {
    alarm(1); // while a failure is being printed, such as to a closed pipe, the name can't be had
    if (const auto* test = testing::UnitTest::GetInstance()->current_test_info())
        std::fprintf(stderr, "%s in %s.%s\n", strsignal(signal), test->test_suite_name(), test->name());
    std::signal(signal, SIG_DFL);
    std::raise(signal);
}

} // namespace

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    for (const int signal : {SIGABRT, SIGTERM, SIGPIPE}) std::signal(signal, NameTheTest);
#if !__has_feature(address_sanitizer) // which says more
    std::signal(SIGSEGV, NameTheTest);
#endif
    // Clients leave pictures to share there.
    const auto folder = std::filesystem::temp_directory_path() / ("pinochle-tests-" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    setenv("TMPDIR", folder.c_str(), true);
    const int result = RUN_ALL_TESTS();
    std::filesystem::remove_all(folder);
    const auto& unit = *testing::UnitTest::GetInstance();
    std::printf("%d passed, %d failed\n", unit.successful_test_count(), unit.failed_test_count());
    return result;
}
