#include "game/hud/ActionBrain.h"

#include "engine/motion/Tween.h"
#include "engine/scene/Scenes.h"
#include "game/common/LetPlayerAct.h"
#include "game/data/Variables.h"
#include "game/hud/BrainUIManager.h"
#include "game/input/MenuState.h"
#include "game/input/VekInputBridge.h"
#include "game/sound/VekSoundSupporter.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

namespace {

Menu* menuOf(const char* title) {
    return PlayerMenus::GetMenuWithName(title);
}

BrainUIManager* brain() {
    return Engine::Scenes::findFirst<BrainUIManager>(true);
}

Engine::Tween leaving;             // until the last thought is over
Engine::Ref<ActionList> thinking;  // the list that has begun the present one

void endThinking() {
    Menu* screen = menuOf("Brain");
    if (screen && !screen->IsEnabled()) return;  // the scene has changed meanwhile
    if (!IsMenuOn("Doc")) LetPlayerAct(true);
    if (Menu* menu = menuOf("InGame")) {
        menu->isLocked = false;
        menu->TurnOn(true);
    }
    if (BrainUIManager* thoughts = brain()) thoughts->IsVisible = false;
    if (screen) screen->TurnOff(true);
}

}

float ActionBrain::Run() {
    if (isRunning) return Done();
    if (onOff == Vek_OnOff::On)
        Enter();
    else
        Leave();
    return Again(onOff == Vek_OnOff::On ? 1 : 1.5f);  // the time that the picture takes to form or dissolve
}

void ActionBrain::Skip() {
    Action::Skip();
    leaving.complete();
}

/// Nothing else would let the player act again.
void ActionBrain::CutOff() {
    BrainUIManager* screen = parentList && thinking == parentList ? brain() : nullptr;
    if (!screen) return;
    thinking = nullptr;  // the list's other actions of this kind are cut off, too
    VekSoundSupporter::PlayCue("BrainBGMEnd");
    screen->Close();
}

void ActionBrain::Enter() const {
    leaving.complete();  // or it would close this thought, too
    thinking = parentList;
    LetPlayerAct(false);
    if (Menu* menu = menuOf("InGame")) {
        menu->ForceOff();
        menu->isLocked = true;
    }
    if (Menu* menu = menuOf("Brain")) menu->TurnOn(true);
    if (BrainUIManager* screen = brain()) screen->SetSortingOrder(BrainUIManager::behindQuestion);
}

void ActionBrain::Leave() {
    thinking = nullptr;
    if (BrainUIManager* screen = brain()) {
        VekInputBridge::DisableAllMap(screen);
        screen->SetSortingOrder(BrainUIManager::inFront);
    }
    if (IsSet("BrainDocDiagram"))
        if (Menu* menu = menuOf("Doc")) menu->TurnOn(true);
    constexpr float seconds = 1;
    const auto dissolve = [] {
        VekSoundSupporter::PlayCue("EndBrainMode");
        VekSoundSupporter::PlayCue("BrainBGMEnd");
        if (BrainUIManager* screen = brain()) screen->Destroy(1, seconds);
    };
    leaving = Engine::Sequence().wait(0.5f).call(dissolve).wait(seconds).onEnd(endThinking);
}

}
