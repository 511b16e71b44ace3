/*
 * Opens, closes and saves the options. Opening picks one menu by the name of the current scene,
 * while closing goes through the player's menus and turns off those whose title is in either list
 * below. With willWait set, both can hold the action list for the length of a fade and end on the
 * next call.
 */
#include "game/actions/OptionMenuActions.h"

#include <algorithm>

#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"
#include "vekworks/scene/SceneChanger.h"

namespace Vek {

namespace {

constexpr std::string_view onTitle[] = {"Options_Title", "Options_Title_Switch", "Options_Title_Mobile"};
constexpr std::string_view inGame[] = {"Options_InGame", "Options_InGame_Switch", "Options_InGame_Mobile"};

}

bool ActionOptionOpen::IsTitleOptionTitle(std::string_view title) {
    return std::ranges::count(onTitle, title) > 0;
}
bool ActionOptionOpen::IsIngameOptionTitle(std::string_view title) {
    return std::ranges::count(inGame, title) > 0;
}
bool ActionOptionOpen::IsAnyOptionTitle(std::string_view title) {
    return IsTitleOptionTitle(title) || IsIngameOptionTitle(title);
}

float ActionOptionOpen::Run() {
    if (isRunning) return Done();
    // The search is case-sensitive and matches anywhere in the name: "Title_01" counts as a title
    // scene, "title" does not.
    const bool isTitle = SceneChanger::CurrentSceneName().find("Title") != std::string::npos;
    Menu* menu = PlayerMenus::GetMenuWithName(isTitle ? GetTitleOptionTitle() : GetIngameOptionTitle());
    if (!menu || !menu->TurnOn(true)) return 0;
    return willWait && menu->fadeSpeed > 0 ? Again(menu->fadeSpeed) : 0;
}

float ActionOptionClose::Run() {
    if (isRunning) return Done();
    float longest = 0;
    for (Menu* menu : PlayerMenus::GetMenus())
        if (ActionOptionOpen::IsAnyOptionTitle(menu->title) && menu->TurnOff(doFade))
            longest = std::max(longest, menu->fadeSpeed);
    // The menus fade side by side, so the longest fade sets the wait: 0.3 and 0.5 give 0.5, not
    // 0.8.
    return doFade && willWait && longest > 0 ? Again(longest) : 0;
}

float ActionOptionSave::Run() {
    Options::SavePrefs(true);
    return 0;
}

}
