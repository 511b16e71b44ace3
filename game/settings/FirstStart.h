#pragma once
#include <string>

#include "engine/platform/Screen.h"

/// What a new player hasn't chosen yet follows from the device. Also called by way of SettingManager.
struct FirstStart {
    // ---- What is still to be done, and is noted in variables then

    static bool IsFirstLaunch();
    static bool IsFirstSave();
    static bool IsFirstLibrary();
    static void InitializeSavedata();
    static void InitializeLanguage();

    // ---- The language

    static inline bool followsDeviceLanguage = true;  // if not, the language set in the content is kept
    static std::string GetSystemLanguage();
    static std::string GetOSLanguage();  // the same, but any Chinese except that of Taiwan is the simplified one
    static void SetGameLanguage(const std::string& language);

    // ---- The window

    /// The largest 16:9 size that fits inside this one.
    static Engine::Screen::Size CropTo16By9(int width, int height);
    static void ScreenInitialize();  // sets that size, or 1280 by 720 if it would be tiny
};
