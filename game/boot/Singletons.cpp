/*
 * Manages the singletons through a table of function pairs, one to find an object and one to make
 * it. MakeMissing() can be called repeatedly, as it skips what is found. Release() moves the
 * existing objects into the active scene, which ends their independence from scenes.
 */
#include "game/boot/Singletons.h"

#include "game/glasses/IntractIconManager.h"
#include "game/loading/ImageAssetManager.h"
#include "game/quests/QuestSystem.h"
#include "game/screen/SafeAreaManager.h"
#include "game/screen/ScreenSleepTimeoutManager.h"
#include "game/settings/SettingManager.h"
#include "game/sound/VekSoundSupporter.h"

namespace Qarn::Bootup {

namespace {

struct Entry {
    Engine::Component* (*find)();
    void (*make)();
};

// Fits classes with these two static functions. The lambdas capture nothing, so they convert to
// plain function pointers.
template <class T>
constexpr Entry entry{[]() -> Engine::Component* { return T::s_Instance(); },
                      [] { T::OnAfterSceneLoadRuntimeMethod(); }};

// This one also needs setup(), which runs only when it has just been made here.
constexpr Entry soundSupporter{entry<VekSoundSupporter>.find, [] {
                                   VekSoundSupporter::OnAfterSceneLoadRuntimeMethod();
                                   if (VekSoundSupporter* made = VekSoundSupporter::s_Instance()) made->setup();
                               }};

// The instance is a static field here, so the template doesn't fit.
constexpr Entry questSystem{[]() -> Engine::Component* { return Vek::QuestSystem::instance_g; },
                            Vek::QuestSystem::OnAfterSceneLoadRuntimeMethod};

constexpr Entry table[] = {
    soundSupporter,
    questSystem,
    entry<SettingManager>,
    entry<SafeAreas::SafeAreaManager>,
    entry<ScreenSleepTimeoutManager>,
    entry<IntractIconManager>,
    entry<ImageAssetManager>,
};

}

void Singletons::MakeMissing() {
    for (const Entry& one : table)
        if (!one.find()) one.make();
}

void Singletons::Release() {
    for (const Entry& one : table)
        if (Engine::Component* found = one.find()) Engine::Scenes::move(found->object(), Engine::Scenes::active());
}

}
