/*
 * Declares an action that points one of the scene's settings to another object or, for a
 * navigation mesh, can change its holes instead. sceneSetting picks the setting and, with it, the
 * one reference field that counts; changeNavMeshMethod and holeAction narrow down the navigation
 * mesh case. The CreateNew functions cover common combinations of these fields, and the private
 * helpers divide the work along the same lines.
 */
#pragma once
#include "engine/shapes/TouchShape.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/navigation/FollowTintMap.h"
#include "vekworks/navigation/NavMeshBase.h"
#include "vekworks/navigation/SortingMap.h"
#include "vekworks/scene/PlayerStart.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

ENUMERATION(SceneSetting, DefaultNavMesh, DefaultPlayerStart, SortingMap, OnStartCutscene, OnLoadCutscene, TintMap)
ENUMERATION(ChangeNavMeshMethod, ChangeNavMesh, ChangeNumberOfHoles)

/// Changes an object that the scene's settings refer to.
class ActionNavMesh final : public Action {
public:
    ACTION(
        ActionNavMesh, Scene, "Change setting",
        "Changes any of the following scene parameters: NavMesh, Default PlayerStart, Sorting Map, Tint Map, "
        "Cutscene On Load, and Cutscene On Start. When the NavMesh is a Polygon Collider, this Action can also be "
        "used to add or remove holes from it.")
    FIELD(SceneSetting, sceneSetting, SceneSetting::DefaultNavMesh);
    // Only has a meaning while sceneSetting is DefaultNavMesh, as the other settings have no holes
    // to change.
    FIELD(ChangeNavMeshMethod, changeNavMeshMethod, ChangeNavMeshMethod::ChangeNavMesh);
    INNER_ENUMERATION(InvAction, Add, Remove, Replace)
    FIELD(InvAction, holeAction, InvAction::Add);

    /// Only one of these is used, depending on the setting. The ids below are for that one.
    FIELD(Engine::Ref<NavigationMesh>, newNavMesh);
    FIELD(Engine::Ref<PlayerStart>, playerStart);
    FIELD(Engine::Ref<SortingMap>, sortingMap);
    FIELD(Engine::Ref<TintMap>, tintMap);
    FIELD(Engine::Ref<Cutscene>, cutscene);
    FIELD(Engine::Ref<Engine::PolygonShape>, hole);
    FIELD(int, constantID);
    FIELD(int, parameterID, -1);

    // Replace needs two shapes at once, so the second one has IDs of its own and doesn't share
    // constantID and parameterID with `hole`.
    OBJECT(Engine::PolygonShape, replaceHole, replaceConstantID, replaceParameterID, runtimeReplaceHole);

    static std::shared_ptr<ActionNavMesh> CreateNew_ChangeDefaultNavMesh(NavigationMesh* newNavMesh);
    static std::shared_ptr<ActionNavMesh> CreateNew_AddNavMeshHole(Engine::PolygonShape* holeToAdd);
    // There is no such function for InvAction::Replace; that needs holeAction and replaceHole to
    // be set as fields.
    static std::shared_ptr<ActionNavMesh> CreateNew_RemoveNavMeshHole(Engine::PolygonShape* holeToRemove);
    static std::shared_ptr<ActionNavMesh> CreateNew_ChangeDefaultPlayerStart(PlayerStart* newPlayerStart);
    static std::shared_ptr<ActionNavMesh> CreateNew_ChangeSortingMap(SortingMap* newSortingMap);
    static std::shared_ptr<ActionNavMesh> CreateNew_ChangeTintMap(TintMap* newTintMap);
    static std::shared_ptr<ActionNavMesh> CreateNew_ChangeCutsceneOnStart(Cutscene* newCutscene);
    static std::shared_ptr<ActionNavMesh> CreateNew_ChangeCutsceneOnLoad(Cutscene* newCutscene);

    void AssignParentList(ActionList* list) override;
    void AssignValues(ActionParameters* parameters) override;
    float Run() override;

private:
    bool ChangesHoles() const;
    void ChangeHoles();
    void ChangeNavMesh();
    // Takes the setting by reference, so that the same code can write to either of the two
    // cutscene settings.
    void ChangeCutscene(Engine::Ref<Cutscene>& setting, const std::string& what);
    void WarnIfUnsaved(const std::string& what) const;

    Engine::Ref<SceneSettings> sceneSettings;
    // Held as the common base type, so it must be cast back to the type that sceneSetting calls
    // for.
    Engine::Ref<Engine::Component> runtimeObject;  // whichever object is used
};

}
