#pragma once
#include "vekworks/actionlist/Action.h"
#include "vekworks/character/NPC.h"
#include "vekworks/navigation/SortingMap.h"
#include "vekworks/save/remember/Remember.h"

// Actions that animate and change characters, and let them follow one another.
namespace Vek {

ENUMERATION(AnimMethodChar, PlayCustom, StopCustom, ResetToIdle, SetStandard)
ENUMERATION(AnimStandard, Idle, Walk, Run, Talk)
ENUMERATION(CharControllerMethod, ChangeParameterValue, SetStandard, PlayCustom)
ENUMERATION(StandardParameter, MoveSpeedFloat, TalkBool, TurnFloat)
ENUMERATION(ParameterKind, Float, Int, Bool, Trigger)
ENUMERATION(RenderLock, NoChange, Set, Release)
ENUMERATION(FollowType, StartFollowing, StopFollowing)

/// The character's animation engine does the work. Which fields apply depends on the engine.
class ActionCharAnim final : public Action {
public:
    ACTION(ActionCharAnim, Character, "Animate",
           "Plays or stops a Character's animation, or changes the standard ones for standing, walking, running "
           "and talking.")
    OBJECT(Char, animChar, constantID, parameterID, runtimeAnimChar);
    OR_PLAYER(runtimeAnimChar, isPlayer, playerID, parameterID);

    // ---- For characters that play animation clips directly
    INPUT(Engine::Ref<Engine::AnimationClip>, clip, clipParameterID);
    FIELD(AnimLayer, layer, AnimLayer::Base);  // the whole body, or a part that moves while the rest continues
    FIELD(AnimPlayMode, playMode, AnimPlayMode::PlayOnce);                      // for a part of the body
    FIELD(AnimPlayModeBase, playModeBase, AnimPlayModeBase::PlayOnceAndClamp);  // for the whole body
    FIELD(bool, doLoop);                                                        // overrides the play mode
    FIELD(bool, idleAfterCustom);                                               // only if willWait is set

    // ---- For characters whose animations are chosen by name
    FIELD(AnimMethodChar, method, AnimMethodChar::PlayCustom);
    INPUT(std::string, clip2D, clip2DParameterID);
    FIELD(bool, includeDirection);                      // "wave" becomes "wave_L" if the character faces left
    FIELD(AnimStandard, standard, AnimStandard::Idle);  // for SetStandard, like the sound and the speed
    FIELD(bool, changeSound);
    INPUT(Engine::Ref<Engine::AudioClip>, newSound, newSoundParameterID);
    FIELD(bool, changeSpeed);
    INPUT(float, newSpeed, newSpeedParameterID);
    FIELD(int, layerInt);
    FIELD(float, fadeTime);  // seconds
    FIELD(bool, idleAfter);  // only if willWait is set
    FIELD(bool, hideHead);   // if it has a head of its own, for clips that include one

    // ---- For characters whose animators are driven by parameters
    FIELD(CharControllerMethod, controllerMethod, CharControllerMethod::ChangeParameterValue);
    FIELD(StandardParameter, standardParameter, StandardParameter::MoveSpeedFloat);
    FIELD(ParameterKind, parameterKind, ParameterKind::Float);
    INPUT(std::string, parameterName, parameterNameID);
    INPUT(float, parameterValue, parameterValueParameterID);

    static std::shared_ptr<ActionCharAnim> CreateNew_PlayCustom(Char* character, const std::string& clip2D,
                                                                bool includeDirection = false, int layerInt = 0,
                                                                float fadeTime = 0, bool waitUntilFinish = true,
                                                                bool idleAfter = true);
    FACTORY(CreateNew_SetParameter, animChar, parameterName, parameterKind, parameterValue)
    static std::shared_ptr<ActionCharAnim> CreateNew_SetStandard(Char* character, AnimStandard standard,
                                                                 const std::string& clip2D);
    static std::shared_ptr<ActionCharAnim> CreateNew_ResetToIdle(Char* character);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    bool ChangesScene() const override { return isForgotten(runtimeAnimChar); }
    Ongoing GoesOn() const override;

    /// What a directly played clip does when it ends.
    AnimPlayMode ClipPlayMode() const;

private:
    AnimEngine* Animation();
};

class ActionCharRender final : public Action {
public:
    ACTION(ActionCharRender, Character, "Change rendering",
           "Overrides a Character's scale, sorting order, sprite direction or Sorting Map. This is intended mainly "
           "for 2D games.")
    OBJECT(Char, _char, constantID, parameterID, runtimeChar);
    OR_PLAYER(runtimeChar, isPlayer, playerID, parameterID);
    // Each lock says what happens to the fields after it. Release leaves them to the character again.
    FIELD(RenderLock, renderLock_sorting, RenderLock::NoChange);
    FIELD(SortingMapType, mapType, SortingMapType::SortingLayer);
    INPUT(int, sortingOrder, sortingOrderParameterID);
    INPUT(std::string, sortingLayer, sortingLayerParameterID);
    FIELD(RenderLock, renderLock_scale, RenderLock::NoChange);
    INPUT(int, scale, scaleParameterID);  // percent
    FIELD(RenderLock, renderLock_direction, RenderLock::NoChange);
    INPUT(CharDirection, direction, directionParameterID, CharDirection::Up);
    FIELD(RenderLock, renderLock_sortingMap, RenderLock::NoChange);
    OBJECT(SortingMap, sortingMap, sortingMapConstantID, sortingMapParameterID, runtimeSortingMap);
    FIELD(bool, setNewDirections);
    FIELD(SpriteDirectionData, spriteDirectionData);
    FACTORY(CreateNew, _char, renderLock_sorting, mapType, sortingOrder, sortingLayer, renderLock_scale, scale,
            renderLock_direction, direction, renderLock_sortingMap, sortingMap)

    float Run() override;
    bool ChangesScene() const override { return isForgotten(runtimeChar); }
};

/// For an inactive player who isn't in the scene, this changes the saved record.
class ActionCharPortrait final : public Action {
public:
    ACTION(ActionCharPortrait, Character, "Switch Portrait",
           "Changes the portrait that is shown while a Character speaks.")
    OBJECT(Char, _char, constantID, parameterID, runtimeChar);
    OR_PLAYER(runtimeChar, isPlayer, playerID, parameterID);
    FIELD(Engine::Ref<Engine::Texture>, newPortraitGraphic);
    FACTORY(CreateNew, _char, newPortraitGraphic)

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    bool ChangesScene() const override { return isForgotten(runtimeChar); }
};

class ActionCharRename final : public Action, public ITranslatable {
public:
    ACTION(ActionCharRename, Character, "Rename",
           "Changes the display name of a Character when subtitles are used.")
    FIELD(bool, isPlayer);
    FIELD(int, playerID, -1);
    FIELD(Engine::Ref<Char>, _char);
    FIELD(int, _charID);
    FIELD(std::string, newName);
    FIELD(int, lineID, -1);
    FACTORY(CreateNew, _char, newName, lineID)

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    bool ChangesScene() const override { return isForgotten(runtimeChar); }
    std::string GetTranslatableString(int /*index*/) const override { return newName; }
    int GetTranslationID(int /*index*/) const override { return lineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Character; }

private:
    Engine::Ref<Char> runtimeChar;
};

ENUMERATION(CharHoldMethod, ParentObjectToHand, MoveHandWithIK)
ENUMERATION(IKHoldMethod, SetTarget, Release, ReleaseInstantly)

class ActionCharHold final : public Action {
public:
    ACTION(ActionCharHold, Character, "Hold object",
           "Puts an object into a Character's hand, or makes the hand reach for it.")
    FIELD(bool, isPlayer);
    FIELD(int, playerID, -1);
    FIELD(int, playerParameterID, -1);
    FIELD(Engine::Ref<Char>, _char);
    FIELD(int, _charID);
    OBJECT(Engine::SceneObject, objectToHold, objectToHoldID, objectToHoldParameterID, loadedObject);
    FIELD(Hand, hand, Hand::Left);
    FIELD(CharHoldMethod, charHoldMethod, CharHoldMethod::ParentObjectToHand);
    INPUT(Engine::Vector3, localEulerAngles, localEulerAnglesParameterID, 0, 0, 0);
    // ---- For inverse kinematics
    FIELD(IKHoldMethod, ikHoldMethod, IKHoldMethod::SetTarget);
    FIELD(Engine::Curve, ikTransitionCurve, {0, 0}, {1, 1});  // weight over seconds
    FACTORY(CreateNew, _char, objectToHold, hand, localEulerAngles)

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    bool ChangesScene() const override {
        return charHoldMethod == CharHoldMethod::ParentObjectToHand ? isForgotten(loadedObject)
                                                                    : isForgotten(runtimeChar);
    }
    Ongoing GoesOn() const override;

private:
    Engine::Ref<Char> runtimeChar;
};

class ActionCharFollow final : public Action {
public:
    ACTION(ActionCharFollow, Character, "NPC follow",
           "Makes an NPC follow another Character at a distance, or stop following.")
    OBJECT(NPC, npcToMove, npcToMoveID, npcToMoveParameterID, runtimeNpcToMove);
    OBJECT(Char, charToFollow, charToFollowID, charToFollowParameterID, runtimeCharToFollow);
    FIELD(bool, followPlayer);  // instead of charToFollow
    FIELD(int, followPlayerID, -1);
    FIELD(bool, movePlayer);  // an inactive player follows instead of npcToMove, if players can be switched
    FIELD(int, movePlayerID, -1);
    FIELD(bool, faceWhenIdle);
    FIELD(float, updateFrequency, 2);  // seconds between two looks at where the other one is
    FIELD(float, followDistance, 1);
    FIELD(float, followDistanceMax, 15);  // beyond this distance it runs
    FIELD(FollowType, followType, FollowType::StartFollowing);
    FIELD(bool, randomDirection);  // walks to a random point around the other one
    FIELD(bool, followAcrossScenes);

    FACTORY(CreateNew_Start, npcToMove, charToFollow, followDistance, followDistanceMax, updateFrequency,
            randomDirection, faceWhenIdle)
    static std::shared_ptr<ActionCharFollow> CreateNew_Stop(NPC* npcToMove);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    bool ChangesScene() const override { return isForgotten(runtimeNpcToMove); }
};

}
