// Each test starts with default options, even if the previous one changed the language.
#include <gtest/gtest.h>

#include "vekworks/options/Options.h"

namespace {

class NewPlayer : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { Vek::Options::optionsData.reset(); }
};

const bool isNew = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new NewPlayer);
    return true;
}();

}
