/*
 * Takes the picture that goes with a save and stores it through the save file handler.
 * AddScreenshot is a routine: it hides the menus, waits for the end of the frame, stores the
 * picture and brings the menus back. A shared flag lets one save at a time do this, since the
 * menus have a single backup. The picture is cut to the playable area and scaled by the factor in
 * the settings.
 */
#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/picture/Texture.h"
#include "engine/scene/LifeCycle.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/save/Autosave.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/screen/VekScreen.h"

namespace Vek {

namespace {

/// The width or height of the playable area in pixels, limited to that of the screen.
int screenshotSize(float Engine::Rect::*side, int screen) {
    // The member pointer picks the side to measure. With a screen of 1920, an area of 1600 and a
    // factor of 0.5 the result is 800, while a factor of 2 gives 1920 instead of 3200. Without a
    // camera the whole screen counts.
    MainCamera* camera = KickStarter::mainCamera();
    const float area = camera ? camera->GetPlayableScreenArea(false).*side : float(screen);
    return Engine::wholePartOf(
        std::min(float(screen), area * KickStarter::settingsManager().screenshotResolutionFactor));
}

/// A picture would disturb the menu of a talk, or what else is open. After that, there is another save.
bool isMidway(int saveID) {
    const PlayerInput* input = KickStarter::playerInput();
    const bool isInTalk =
        input && input->IsInConversation(true) && !KickStarter::settingsManager().allowGameplayDuringConversations;
    return isInTalk || (saveID == 0 && Autosave::IsDue());
}

}

int SaveSystem::ScreenshotWidth() const {
    return screenshotSize(&Engine::Rect::width, VekScreen::width());
}

int SaveSystem::ScreenshotHeight() const {
    return screenshotSize(&Engine::Rect::height, VekScreen::height());
}

std::shared_ptr<Engine::Texture> SaveSystem::GetScreenshotTexture() {
    MainCamera* camera = KickStarter::mainCamera();
    if (!camera) {
        VekDebug::LogWarning("Cannot take screenshot - no main Camera found!");
        return nullptr;
    }
    std::shared_ptr<Engine::Texture> picture = camera->TakeScreenshot(camera->GetPlayableScreenArea(false));
    const int width = ScreenshotWidth(), height = ScreenshotHeight();
    // The picture is used unscaled if it has the right size already or if the wanted size is
    // empty, as a tiny factor can make it.
    if (width <= 0 || height <= 0 || (width == picture->width() && height == picture->height())) return picture;
    // The scaled texture belongs to the caller, and the deleter hands it to the engine when the
    // last owner lets go.
    return {new Engine::Texture(picture->read().scaled(width, height)),
            [](Engine::Texture* texture) { Engine::destroy(texture); }};
}

// The file is taken by value, because the routine goes on over several frames after the caller has
// moved on.
Engine::Routine SaveSystem::AddScreenshot(SaveFile file) {
    if (!KickStarter::settingsManager().HasScreenshot(file.saveID) || isMidway(file.saveID)) co_return;
    while (isTakingSaveScreenshot) co_await Engine::endOfFrame();  // for another save
    // Set right after the wait, with no pause between, so two waiting saves can't both go ahead.
    isTakingSaveScreenshot = true;
    KickStarter::playerMenus().PreScreenshotBackup();
    co_await Engine::endOfFrame();
    if (const std::shared_ptr<Engine::Texture> picture = GetScreenshotTexture()) {
        // A plain pointer: `picture` keeps the texture alive until the handler is done.
        file.screenShot = picture.get();
        // If it fails, the menus must still return.
        Engine::LifeCycle::tell(*this, [&] { SaveFileHandler().SaveScreenshot(file); });
        GatherSaveFiles();  // the save may already be listed
    }
    KickStarter::playerMenus().PostScreenshotBackup();
    isTakingSaveScreenshot = false;
}

}
