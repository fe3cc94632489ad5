#include <csignal>
#include <gtest/gtest.h>

namespace {

// Whatever aborts the program says nothing of the test it was in.
void NameTheTest(int) {
    if (const auto* test = testing::UnitTest::GetInstance()->current_test_info())
        std::fprintf(stderr, "Aborted in %s.%s\n", test->test_suite_name(), test->name());
    std::signal(SIGABRT, SIG_DFL);
    std::raise(SIGABRT);
}

} // namespace

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    std::signal(SIGABRT, NameTheTest);
    const int result = RUN_ALL_TESTS();
    const auto& unit = *testing::UnitTest::GetInstance();
    std::printf("%d passed, %d failed\n", unit.successful_test_count(), unit.failed_test_count());
    return result;
}
