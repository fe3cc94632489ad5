#include <gtest/gtest.h>

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    const int result = RUN_ALL_TESTS();
    const auto& unit = *testing::UnitTest::GetInstance();
    std::printf("%d passed, %d failed\n", unit.successful_test_count(), unit.failed_test_count());
    return result;
}
