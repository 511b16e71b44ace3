#include "game/mistakes/Mistakes.h"

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/files/Assets.h"
#include "engine/frame/Time.h"
#include "engine/play/Play.h"
#include "engine/scene/Place.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "game/hud/InGameHints.h"
#include "game/mistakes/CaseReader.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/scene/SceneChanger.h"

using namespace Engine;
using Vek::KickStarter;

void Mistake::Tell(const std::string& place, const std::string& mistake) {
    Log::warnOnce(place + ": " + mistake);
}
void Mistake::Tell(const Component& component, const std::string& mistake) {
    Tell(placeOf(component.object()), mistake);
}
void Mistake::TellMissing(const std::string& place, const std::string& missing) {
    Log::warnOnce(missing + " (" + place + ")");
}
void Mistake::TellOfLack(const std::string& place, const std::string& mistake) {
    if (Scenes::active().missing().empty()) Tell(place, mistake);
}

namespace {

/// Whether the active scene's lists and hotspots do nothing.
bool isDead() {
    const auto isThere = [](const auto& found) { return found && &found->object().scene() == &Scenes::active(); };
    const bool needsEngine =
        isThere(Scenes::findFirst<Vek::Hotspot>()) || isThere(Scenes::findFirst<Vek::ActionList>());
    return needsEngine && !isThere(Scenes::findFirst<KickStarter>());
}

Routine settle() {
    constexpr double longest = 60;
    const double end = Time::unscaled() + longest;
    while (!KickStarter::hasSceneChanger() || KickStarter::sceneChanger().IsLoading()) {
        if (Time::unscaled() > end)
            throw std::runtime_error("the scene \"" + Scenes::active().name() + "\" never starts");
        co_await nextFrame();
    }
}

/// Opens all scenes, so that each is read. Waits after each, since some only lead to another one.
Routine readCase(std::unique_ptr<CaseReader>& reader) {
    const bool isLogShown = Log::isEnabled();
    reader = std::make_unique<CaseReader>(true);
    bool areAllRead = true;
    int rooms = 0;
    for (const std::string& address : Assets::addressesBelow("scenes")) {
        const std::string name = address.substr(address.rfind('/') + 1);
        if (name == "Bootup") continue;  // it would restart the game
        co_await settle();
        if (!Scenes::exists(name)) {
            areAllRead = false;
            continue;
        }
        KickStarter::sceneChanger().ChangeScene(name, false, true);
        co_await settle();
        Assets::unloadUnused();  // what only the scene before it has needed
        co_await seconds(0.5f);
        if (isDead()) {
            areAllRead = false;
            Mistake::Tell(Assets::fileOf(address),
                          "no list begins here, for it has no object with \"template\": \"templates/SceneEngine\"");
        }
        rooms += InGameHints::AppearIn(name);
        Log::setEnabled(isLogShown);  // the scene may have led to Bootup, which switches it off
    }
    reader->TellOfCase(areAllRead);
    reader = std::make_unique<CaseReader>(false);
    if (!Log::hasWarned()) Log::info(textOfNumber(rooms) + (rooms == 1 ? " room" : " rooms") + ", no mistakes.");
}

}

void WatchForMistakes() {
    const auto reader = std::make_shared<std::unique_ptr<CaseReader>>(std::make_unique<CaseReader>(false));
    Vek::EventManager::OnAfterChangeScene.add([reader](Vek::LoadingGame) {
        if (Log::isHeard()) (*reader)->ReadScene();  // players would only wait longer at each door
    });
    // While all scenes are looked at, none of their lists runs. It could save, delete what is saved or lead away.
    Vek::EventManager::OnBeginActionList.add([reader](Vek::ActionList*, Vek::ActionListAsset*, int, bool) {
        if ((*reader)->isWholeCase) Vek::ActionListManager::KillAll();
    });
    Play::addStep("mistakes", 0, 0, [reader](const Play::Words&) { return readCase(*reader); });
}
