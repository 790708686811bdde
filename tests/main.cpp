#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/ProjectRoot.h"

std::string ProjectRoot() {
    return PROJECT_ROOT;
}

int main(int argc, char** argv) {
    testing::InitGoogleMock(&argc, argv);
    return RUN_ALL_TESTS();
}
