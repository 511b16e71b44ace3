/*
 * Turns a list or conversation in a scene into a text for saves, and such a text back into the
 * component. A constant ID is preferred; otherwise the name is the object's path, with a number if
 * several share it. savedNameOf and findSaved must agree on both forms, so they use the same two
 * helpers.
 */
#include "vekworks/actionlist/SavedName.h"

#include "engine/core/Numbers.h"
#include "engine/scene/Scenes.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/scene/SubScene.h"
#include "vekworks/speech/Conversation.h"

namespace Vek {

bool isSavedWith(const Engine::Scene& scene, SubScene* subScene) {
    if (!subScene) return &scene == &Engine::Scenes::active();
    return KickStarter::settingsManager().referenceScenesInSave == ChooseSceneBy::Name
               ? scene.name() == subScene->SceneName()
               : scene.buildIndex() == subScene->SceneIndex();
}

namespace {

template <class T>
T* findNumbered(int constantID, SubScene* subScene) {
    // 0 means that the object has no ID, so nothing can be found by it.
    if (!constantID) return nullptr;
    return subScene ? ConstantID::GetComponent<T>(constantID, subScene->object().scene(), false)
                    : ConstantID::GetComponent<T>(constantID);
}

/// "/Street/Paper#1" is the second one there.
template <class T>
std::string placeOf(const T& one) {
    // Counts the components before this one that have the same path in the same scene. The first
    // gets no suffix, the second "#1". The number depends on the order in which findAll lists
    // them.
    const std::string path = one.object().path();
    int before = 0;
    for (const T* other : Engine::Scenes::findAll<T>(true)) {
        if (other == &one) break;
        before += &other->object().scene() == &one.object().scene() && other->object().path() == path;
    }
    return "/" + path + (before ? "#" + Engine::textOfNumber(before) : "");
}

}

template <class T>
std::string savedNameOf(const T& one, SubScene* subScene) {
    const int constantID = Serializer::GetConstantID(&one.object(), false);
    // The ID is used only if looking it up leads back to this very component. A second one on the
    // same object would otherwise be saved under the name of the first.
    return findNumbered<T>(constantID, subScene) == &one ? Engine::textOfNumber(constantID)
                                                         : AdvGame::PrepareStringForSaving(placeOf(one));
}

template <class T>
T* findSaved(const std::string& name, SubScene* subScene) {
    // A place begins with "/" and so is no number; a text that is one must be an ID.
    if (const auto constantID = Engine::numberOfText<int>(name)) return findNumbered<T>(*constantID, subScene);
    for (T* one : Engine::Scenes::findAll<T>(true))
        if (name.starts_with("/" + one->object().path()) && isSavedWith(one->object().scene(), subScene) &&
            placeOf(*one) == name)
            return one;
    return nullptr;
}

template std::string savedNameOf(const ActionList&, SubScene*);
template std::string savedNameOf(const Conversation&, SubScene*);
template ActionList* findSaved(const std::string&, SubScene*);
template Conversation* findSaved(const std::string&, SubScene*);

}
