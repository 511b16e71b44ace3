/*
 * Takes stock of the active scene when it is constructed: its components, its lists, the loaded
 * list files, and the course of all they can lead to. It doesn't follow later changes, so another
 * scene needs another OpenScene.
 */
#include "game/mistakes/reading/OpenScene.h"

#include <algorithm>
#include <iterator>

#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "game/hud/InGameHints.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/RuntimeActionList.h"
#include "vekworks/core/KickStarter.h"

using namespace Engine;

namespace {

/// Also of objects that are switched off.
Components componentsHere() {
    Components components;
    for (const SceneObject* root : Scenes::active().roots())
        std::ranges::copy(root->getAllBelow<Component>(true), std::back_inserter(components));
    return components;
}

std::vector<Vek::ActionList*> listsHere() {
    std::vector<Vek::ActionList*> lists = Scenes::findAll<Vek::ActionList>(true);
    // Leaves the lists whose actions stand in the scene itself. Those that run a file are still
    // followed by courseOf, which searches anew, because they may hand the file values of their
    // own.
    std::erase_if(lists, [](const Vek::ActionList* list) {
        return list->source != Vek::ActionListSource::InScene || dynamic_cast<const Vek::RuntimeActionList*>(list);
    });
    return lists;
}

Course courseOf(const ListFiles& files) {
    Course course;
    for (const Vek::ActionList* list : Scenes::findAll<Vek::ActionList>(true)) course.Follow(*list);
    for (const Vek::ActionListAsset* file : files) course.Follow(*file);
    return course;
}

}

// Members are initialised in the order of their declaration, not of this list: name has to be
// declared before isRoom, and files before course.
OpenScene::OpenScene(bool isWholeCase)
    : isWholeCase(isWholeCase),
      name(Scenes::active().name()),
      isRoom(InGameHints::AppearIn(name)),
      components(componentsHere()),
      lists(listsHere()),
      files(Assets::loaded<Vek::ActionListAsset>()),
      course(courseOf(files)),
      settings(Vek::KickStarter::sceneSettings()) {}
