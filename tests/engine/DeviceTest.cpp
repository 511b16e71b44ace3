#include "engine/platform/Device.h"

#include <gtest/gtest.h>

#include "Environment.h"
#include "TestGame.h"
#include "engine/files/Files.h"
#include "engine/platform/Screen.h"

using namespace Engine;

namespace {

TEST(DeviceTest, ReportsLanguageAndAnIdOtherThanTheMachineId) {
    const Environment language("LANG"), languages("LANGUAGE");
    languages.unset();
    for (const auto& [set, told] :
         {std::pair("pt_BR.UTF-8", "pt-BR"), std::pair("ja", "ja"), std::pair("zh_TW", "zh-TW")}) {
        language.set(set);
        EXPECT_EQ(Device::language(), told);
    }

    EXPECT_EQ(Device::id().size(), 16u);
    EXPECT_EQ(Device::id(), Device::id());
    EXPECT_EQ(Files::readPath("/etc/machine-id").value_or("").find(Device::id()), std::string::npos);
}

TEST(DeviceTest, ScreenSizeCanBeSetWithoutADisplay) {
    TestGame game;
    Screen::setSize(640, 360);
    Screen::setFullScreen(true);
    EXPECT_TRUE(Screen::isFullScreen());
    EXPECT_EQ(Screen::displaySize().width, 640);
    game.begin();
    EXPECT_FALSE(Screen::isFullScreen());
}

}
