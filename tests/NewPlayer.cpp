// Each test begins with a player who has chosen nothing yet, whatever language another test spoke at its end.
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
