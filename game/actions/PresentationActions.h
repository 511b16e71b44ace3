/*
 * Declares actions that an action list can run: switching scenes, fading a part of a screen,
 * changing portraits, turning the Player, and playing or loading sounds. The fields hold what was
 * entered, and the runtime objects beside them are what Run works on. The fade and the ambience
 * sound override AssignValues as well, which has to come before Run because it fills their private
 * members.
 */
#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/actions/MovementActions.h"
#include "vekworks/scenery/Marker.h"

namespace Engine {
class AudioSource;
}

// The game's own actions on scenes, screens, characters and sounds.
namespace Vek {

class ActionSceneObject final : public Action {
public:
    ACTION(ActionSceneObject, Scene, "Switch Object",
           "Moves the Player to a scene of the story, by its number in the table of scenes.")
    FIELD(int, sceneID, -1);
    FIELD(int, sceneDataParameterID, -1);
    FIELD(bool, assignScreenOverlay);
    FIELD(bool, onlyPreload);
    FIELD(bool, relativePosition);
    OBJECT(Marker, relativeMarker, relativeMarkerID, relativeMarkerParameterID, runtimeRelativeMarker);
    FIELD(bool, forceReload);

    /// A scene's own list ends with its scene, so nothing can follow.
    int NumSockets() const override { return onlyPreload || isAssetFile ? 1 : 0; }
    // 0 is the index of the single socket. -1 says that there is none, as when a scene's own list
    // really changes the scene.
    int GetNextOutputIndex() override { return NumSockets() > 0 ? 0 : -1; }
    float Run() override;
};

class ActionCanvasGroupFade final : public Action {
public:
    ACTION(ActionCanvasGroupFade, Object, "Fade canvasGroup", "Fades a part of a screen in or out.")
    INNER_ENUMERATION(FadeType, fadeIn, fadeOut)
    INNER_ENUMERATION(GetVarMethod, EnteredValue, GlobalVariable, LocalVariable, ComponentVariable)

    OBJECT(Engine::CanvasGroup, canvasGroupFader, constantID, parameterID, runtimeCanvasGroup);
    FIELD(int, parameterMethodID, -1);
    FIELD(FadeType, fadeType, FadeType::fadeIn);
    FIELD(float, fadeSpeed);  // seconds, unless a variable gives the time
    // EnteredValue and ComponentVariable both leave the time at fadeSpeed, as does a variable that
    // isn't found.
    FIELD(GetVarMethod, getVarMethod, GetVarMethod::EnteredValue);
    FIELD(int, variableID);
    FIELD(int, variableNumber);
    FIELD(bool, isAnimationChange);  // an animator in it starts this state and is frozen until the fade is over
    FIELD(std::string, animationState, "idle");

    // Fills the entered fields alone. _fadeSpeed stays 0 until AssignValues has run, so a Run
    // before that wouldn't use transitionTime.
    static std::shared_ptr<ActionCanvasGroupFade> CreateNew(Engine::CanvasGroup* canvasGroup, FadeType fadeType,
                                                            float transitionTime, bool waitUntilFinish = true);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    Ongoing GoesOn() const override;

private:
    // The time that Run uses, from a variable or from fadeSpeed. At 0 or below Run doesn't wait,
    // whatever willWait says.
    float _fadeSpeed = 0;
    // Kept so that GoesOn can ask about the fade and complete it after Run has returned.
    Engine::Tween fade;
};

// Sets useNewAssets on the character's CharDialogAnimationItem. A character without that
// component, or no character at all, is passed over without a message.
class ActionCharacterAnimatorChange final : public Action {
public:
    ACTION(ActionCharacterAnimatorChange, Character, "Character Aniamtor Change",
           "Chooses between a character's two sets of portraits.")
    OBJECT(Char, speaker, constantID, parameterID, runtimeSpeaker);
    OR_PLAYER(runtimeSpeaker, isPlayer, playerID, parameterID);
    FIELD(bool, isAnimatorNew);

    float Run() override;
};

class ActionPlayerFaceDirection final : public Action {
public:
    ACTION(ActionPlayerFaceDirection, Player, "Player Face direction", "Turns the Player to a character.")
    INPUT(CharDirection, direction, directionParameterID, CharDirection::Up);  // used if both are at the same place
    OBJECT(Char, charToMove, charToMoveID, charToMoveParameterID, runtimeCharToMove);
    OR_PLAYER(runtimeCharToMove, isPlayer, playerID, charToMoveParameterID);
    // If set, a path the Player is moving along isn't ended, and Run doesn't wait for the turn
    // even with willWait.
    FIELD(bool, isInstant);
    FIELD(RelativeTo, relativeTo, RelativeTo::Camera);

    float Run() override;
};

class ActionAmbienceAsOneShot final : public Action {
public:
    ACTION(ActionAmbienceAsOneShot, Sound, "Play ambience as Shot", "Plays the sound of an ambience track once.")
    OBJECT(Engine::Transform, origin, constantID, parameterID, runtimeOrigin);
    FIELD(int, trackID);
    FIELD(int, trackIDParameterID, -1);
    FIELD(bool, isForse);  // plays even while a sentence with blanks is being asked
    // A source given here plays the clip at the track's relative volume, and Skip lets it play on.
    // Otherwise VekSoundSupporter plays it and Skip searches for it.
    OBJECT(Engine::AudioSource, audioSource, audioSourceConstantID, audioSourceParameterID, runtimeAudioSource);
    FIELD(bool, isSchedule);

    static std::shared_ptr<ActionAmbienceAsOneShot> CreateNew(int trackID, Engine::Transform* origin,
                                                              bool waitUntilFinish);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    void Skip() override;

private:
    // Read in AssignValues, so a change of the variable between that and Run isn't noticed.
    bool conversationSentenceFlag = false;
};

class ActionLoadMusic final : public Action {
public:
    ACTION(ActionLoadMusic, Sound, "Load music",
           "Loads the clip of a music track before it is played, or unloads it.")
    INNER_ENUMERATION(MusicLoadAction, Load, Unload, UnloadAll, Preload)
    INPUT(int, trackID, trackIDParameterID);
    // Matters for Load alone; the other choices return at once.
    FIELD(bool, willWaitComplete);
    FIELD(MusicLoadAction, loadAction, MusicLoadAction::Load);

    float Run() override;
};

}
