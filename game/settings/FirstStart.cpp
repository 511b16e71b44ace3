/*
 * Reads from global variables which steps of the first start are still due, and derives the
 * language and the window size from the device. The language methods leave the matching to
 * GameLanguage and pass the resulting index to Options. ScreenInitialize measures the screen or
 * window and has CropTo16By9 work out the new size.
 */
#include "game/settings/FirstStart.h"

#include <cmath>

#include "engine/platform/Device.h"
#include "game/data/Variables.h"
#include "game/text/GameLanguage.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/speech/RuntimeLanguages.h"

using namespace Vek;
namespace Screen = Engine::Screen;

namespace {

// A variable that doesn't exist gives false, so its step counts as done and is not run at every
// start.
bool isStillFalse(int variableID) {
    const GVar* variable = GlobalVariables::GetVariable(variableID);
    return variable && !variable->BooleanValue();
}

}

bool FirstStart::IsFirstLaunch() {
    return isStillFalse(Variable::WasLaunched);
}
bool FirstStart::IsFirstSave() {
    return isStillFalse(Variable::WasSaved);
}
bool FirstStart::IsFirstLibrary() {
    return isStillFalse(Variable::HasLibrary);
}

void FirstStart::InitializeSavedata() {
    KickStarter::saveSystem().CopyTrialSaveData();
}

void FirstStart::InitializeLanguage() {
    if (followsDeviceLanguage)
        Options::SetLanguage(
            GameLanguage::FirstOf(KickStarter::runtimeLanguages().Languages(), Engine::Device::language()));
}
std::string FirstStart::GetSystemLanguage() {
    return GameLanguage::NameFor(Engine::Device::language());
}
std::string FirstStart::GetOSLanguage() {
    const std::string language = Engine::Device::language();
    // "zh-HK" becomes "zh-CN" here and gives the simplified script, while GetSystemLanguage gives
    // the traditional one for it.
    const bool isChinese = language == "zh" || language.starts_with("zh-");
    return GameLanguage::NameFor(isChinese && language != "zh-TW" ? "zh-CN" : language);
}
void FirstStart::SetGameLanguage(const std::string& language) {
    Options::SetLanguage(
        GameLanguage::FirstOf(KickStarter::runtimeLanguages().Languages(), GameLanguage::CodeOf(language)));
}

Screen::Size FirstStart::CropTo16By9(int width, int height) {
    constexpr float wanted = 1.7777778f;
    const float ratio = float(width) / float(height);
    // The side that is too long is cut: 2560 by 1080 becomes 1920 by 1080, and 1280 by 1024
    // becomes 1280 by 720.
    if (ratio > wanted) return {int(std::lrint(float(height) * wanted)), height};
    if (ratio < wanted) return {width, int(std::lrint(float(width) / wanted))};
    return {width, height};
}
void FirstStart::ScreenInitialize() {
    const Screen::Size now =
        Screen::isFullScreen() ? Screen::displaySize() : Screen::Size{Screen::width(), Screen::height()};
    const Screen::Size cropped = CropTo16By9(now.width, now.height);
    // A size that is already 16:9 is kept even if it is tiny, since the check below is not reached
    // then.
    if (cropped.width == now.width && cropped.height == now.height) return;
    const bool isTiny = cropped.width < 480 || cropped.height < 270;
    if (isTiny)
        Screen::setSize(1280, 720);
    else
        Screen::setSize(cropped.width, cropped.height);
}
