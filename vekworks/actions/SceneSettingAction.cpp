/*
 * Changes a setting of a scene while the game runs: its navigation mesh or the holes in it, the
 * default player start, the sorting or tint map, or a cutscene. AssignParentList finds the
 * SceneSettings, AssignValues resolves the one object that sceneSetting calls for into
 * runtimeObject, and Run casts it back to its type and stores it. They need this order, and
 * sceneSetting must stay the same from AssignValues to Run. Without scene settings, Run changes
 * nothing.
 */
#include "vekworks/actions/SceneSettingAction.h"

#include "vekworks/character/Char.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/EngineVersionHandler.h"

namespace Vek {

namespace {

// Writes the object to the field given as a member pointer. T is deduced from both field and
// object, so a pair that doesn't match won't compile.
template <class T>
std::shared_ptr<ActionNavMesh> change(SceneSetting setting, Engine::Ref<T> ActionNavMesh::*field, T* object) {
    auto made = std::make_shared<ActionNavMesh>();
    made->sceneSetting = setting;
    (*made).*field = object;
    return made;
}

}

std::shared_ptr<ActionNavMesh> ActionNavMesh::CreateNew_ChangeDefaultNavMesh(NavigationMesh* newNavMesh) {
    return change(SceneSetting::DefaultNavMesh, &ActionNavMesh::newNavMesh, newNavMesh);
}

std::shared_ptr<ActionNavMesh> ActionNavMesh::CreateNew_AddNavMeshHole(Engine::PolygonShape* holeToAdd) {
    auto made = change(SceneSetting::DefaultNavMesh, &ActionNavMesh::hole, holeToAdd);
    // Needed along with the hole: otherwise ChangesHoles is false and AssignValues resolves
    // newNavMesh instead.
    made->changeNavMeshMethod = ChangeNavMeshMethod::ChangeNumberOfHoles;
    return made;
}

std::shared_ptr<ActionNavMesh> ActionNavMesh::CreateNew_RemoveNavMeshHole(Engine::PolygonShape* holeToRemove) {
    auto made = CreateNew_AddNavMeshHole(holeToRemove);
    made->holeAction = InvAction::Remove;
    return made;
}

std::shared_ptr<ActionNavMesh> ActionNavMesh::CreateNew_ChangeDefaultPlayerStart(PlayerStart* newPlayerStart) {
    return change(SceneSetting::DefaultPlayerStart, &ActionNavMesh::playerStart, newPlayerStart);
}

std::shared_ptr<ActionNavMesh> ActionNavMesh::CreateNew_ChangeSortingMap(SortingMap* newSortingMap) {
    return change(SceneSetting::SortingMap, &ActionNavMesh::sortingMap, newSortingMap);
}

std::shared_ptr<ActionNavMesh> ActionNavMesh::CreateNew_ChangeTintMap(TintMap* newTintMap) {
    return change(SceneSetting::TintMap, &ActionNavMesh::tintMap, newTintMap);
}

// Both cutscene factories fill the same field. sceneSetting alone tells Run whether
// cutsceneOnStart or cutsceneOnLoad is replaced.
std::shared_ptr<ActionNavMesh> ActionNavMesh::CreateNew_ChangeCutsceneOnStart(Cutscene* newCutscene) {
    return change(SceneSetting::OnStartCutscene, &ActionNavMesh::cutscene, newCutscene);
}

std::shared_ptr<ActionNavMesh> ActionNavMesh::CreateNew_ChangeCutsceneOnLoad(Cutscene* newCutscene) {
    return change(SceneSetting::OnLoadCutscene, &ActionNavMesh::cutscene, newCutscene);
}

// ---- Resolving the objects

void ActionNavMesh::AssignParentList(ActionList* list) {
    // The scene of the list's own object comes first, so a list in an additional scene changes
    // that scene. The current scene's settings are just the fallback.
    if (list) sceneSettings = EngineVersionHandler::GetSceneSettingsOfObject(&list->object());
    if (!sceneSettings) sceneSettings = KickStarter::sceneSettings();
    Action::AssignParentList(list);
}

// If this is false, the whole mesh is exchanged instead. AssignValues and Run both ask and must
// get the same answer, because it decides the type to which runtimeObject is cast.
bool ActionNavMesh::ChangesHoles() const {
    return changeNavMeshMethod == ChangeNavMeshMethod::ChangeNumberOfHoles && sceneSettings &&
           sceneSettings->navigationMethod == Vek_NavigationMethod::PolygonCollider;
}

void ActionNavMesh::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    // Drops the object of an earlier run, so that the return below can't leave it in place.
    runtimeObject = nullptr;
    if (!sceneSettings) return;
    // Generic because the fields hold different types. They can share parameterID and constantID,
    // as an action changes one setting only.
    const auto assign = [&](auto& field) {
        runtimeObject = AssignFile(parameters, parameterID, constantID, field.get());
    };
    switch (sceneSetting) {
        case SceneSetting::DefaultNavMesh:
            if (ChangesHoles())
                assign(hole);
            else
                assign(newNavMesh);
            break;
        case SceneSetting::DefaultPlayerStart:
            assign(playerStart);
            break;
        case SceneSetting::SortingMap:
            assign(sortingMap);
            break;
        case SceneSetting::TintMap:
            assign(tintMap);
            break;
        case SceneSetting::OnStartCutscene:
        case SceneSetting::OnLoadCutscene:
            assign(cutscene);
            break;
    }
}

float ActionNavMesh::Run() {
    if (!sceneSettings) return 0;
    if (sceneSetting == SceneSetting::DefaultNavMesh) {
        if (runtimeObject && ChangesHoles())
            ChangeHoles();
        else if (runtimeObject)
            ChangeNavMesh();
        // Done even if no object was resolved. Paths found on the mesh as it was before would
        // otherwise stay in use.
        for (Char* character : KickStarter::stateHandler().characters) character->RecalculateActivePathfind();
        return 0;
    }
    if (!runtimeObject) return 0;
    // Each cast relies on AssignValues having resolved the field for the same case, so a new
    // setting needs a case in both switches.
    switch (sceneSetting) {
        case SceneSetting::DefaultPlayerStart:
            sceneSettings->defaultPlayerStart = static_cast<PlayerStart*>(runtimeObject.get());
            WarnIfUnsaved("new default PlayerStart");
            break;
        case SceneSetting::SortingMap:
            sceneSettings->SetSortingMap(static_cast<SortingMap*>(runtimeObject.get()));
            WarnIfUnsaved("new SortingMap");
            break;
        case SceneSetting::TintMap:
            sceneSettings->SetTintMap(static_cast<TintMap*>(runtimeObject.get()));
            WarnIfUnsaved("new TintMap");
            break;
        case SceneSetting::OnStartCutscene:
            ChangeCutscene(sceneSettings->cutsceneOnStart, "Cutscene On Start");
            break;
        case SceneSetting::OnLoadCutscene:
            ChangeCutscene(sceneSettings->cutsceneOnLoad, "Cutscene On Load");
            break;
        case SceneSetting::DefaultNavMesh:
            break;
    }
    return 0;
}

void ActionNavMesh::ChangeHoles() {
    NavigationMesh* navMesh = sceneSettings->navMesh;
    // Without a mesh there is nothing to cut holes in, so the action passes quietly.
    if (!navMesh) return;
    auto* changed = static_cast<Engine::PolygonShape*>(runtimeObject.get());
    if (holeAction == InvAction::Remove) return navMesh->RemoveHole(changed);
    navMesh->AddHole(changed);
    // Replace adds the new hole and then takes out the old one. Remove has returned before
    // anything is added.
    if (holeAction == InvAction::Replace) navMesh->RemoveHole(runtimeReplaceHole);
}

void ActionNavMesh::ChangeNavMesh() {
    // The reference needs a resolved object, which Run has tested.
    sceneSettings->SetNavMesh(static_cast<NavigationMesh&>(*runtimeObject));
    WarnIfUnsaved("new NavMesh");
}

// The reference leads to a member of sceneSettings, so the assignment changes the scene directly.
// With asset files the value is stored too, but that warning takes the place of the one about
// ConstantID.
void ActionNavMesh::ChangeCutscene(Engine::Ref<Cutscene>& setting, const std::string& what) {
    setting = static_cast<Cutscene*>(runtimeObject.get());
    if (sceneSettings->actionListSource == ActionListSource::AssetFile)
        LogWarning(
            "Warning: As the Scene Manager relies on asset files for its cutscenes, changes made with the 'Scene: "
            "Change setting' Action will not be felt.");
    else
        WarnIfUnsaved(what);
}

// Called after the change, which stays in effect whether or not this warns. runtimeObject must not
// be null. The text in what completes the sentence: "new NavMesh" gives "Changing to new NavMesh
// with no ConstantID".
void ActionNavMesh::WarnIfUnsaved(const std::string& what) const {
    if (!runtimeObject->get<ConstantID>())
        LogWarning(
            "Warning: Changing to " + what + " with no ConstantID - change will not be recognised by saved games.",
            runtimeObject);
}

}
