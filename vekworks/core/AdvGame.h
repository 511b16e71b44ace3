#pragma once
#include <string>
#include <vector>

#include "engine/core/Numbers.h"
#include "engine/motion/Curve.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/screen/TextStyle.h"

namespace Engine {
class AnimationClip;
class Animator;
class AudioSource;
class Camera;
class MixerGroup;
class SceneObject;
}

namespace Vek {

class ActionListAsset;
class ActionParameter;
class Char;
class Conversation;
class LocalVariables;
class References;
class RuntimeActionList;
enum class AnimPlayMode : int;

/// Small services that every part uses.
class AdvGame {
public:
    static References* GetReferences();

    // ---- Lists of assets. None for an asset without actions.

    static RuntimeActionList* RunActionListAsset(ActionListAsset* asset, Conversation* endConversation, int i,
                                                 bool doSkip, bool addToSkipQueue);
    /// With a value for one of its parameters.
    static RuntimeActionList* RunActionListAsset(ActionListAsset* asset, int parameterID = -1,
                                                 int parameterValue = 0);
    /// With an object for its first parameter.
    static RuntimeActionList* RunActionListAsset(ActionListAsset* asset, Engine::SceneObject* parameterValue);
    static RuntimeActionList* RunActionListAsset(ActionListAsset* asset, int i, bool addToSkipQueue) {
        return RunActionListAsset(asset, nullptr, i, false, addToSkipQueue);
    }
    static RuntimeActionList* RunActionListAsset(ActionListAsset* asset, Conversation* endConversation) {
        return RunActionListAsset(asset, endConversation, 0, false, true);
    }
    static RuntimeActionList* SkipActionListAsset(ActionListAsset* asset, int i = 0,
                                                  Conversation* endConversation = nullptr) {
        return RunActionListAsset(asset, endConversation, i, true, false);
    }
    /// On an object of its own, without any action yet.
    static RuntimeActionList& MakeRuntimeList(const ActionListAsset& asset);

    // ---- Texts with tokens, "[var:3]", that stand for what is true at the moment

    static std::string ConvertTokens(const std::string& text);
    static std::string ConvertTokens(std::string text, int languageNumber, LocalVariables* localVariables = nullptr,
                                     std::vector<ActionParameter>* parameters = nullptr);
    /// In the order in which the language is read.
    static std::string CombineLanguageString(const std::string& string1, const std::string& string2,
                                             int languageIndex, bool separateWithSpace = true);

    /// Numbers, brackets, + - * / and % for the remainder. 0, with a warning, for anything else.
    /// Engine::wholePartOf makes any result an integer.
    static double CalculateFormula(const std::string& formula);

    // ---- Texts inside save texts, where "|" and ":" stand between things

    static std::string PrepareStringForSaving(std::string text);
    static std::string PrepareStringForLoading(std::string text);

    // ---- Curves. Nothing is clamped: what lies outside 0 to 1 goes on.

    static float Lerp(float from, float to, float t) { return from + (to - from) * t; }
    static Engine::Vector3 Lerp(Engine::Vector3 from, Engine::Vector3 to, float t) {
        return from + (to - from) * t;
    }
    static Engine::Quaternion Lerp(Engine::Quaternion from, Engine::Quaternion to, float t);
    /// Of the way from start to end, the part done at this moment of the game's time.
    static float Interpolate(float startT, float deltaT, MoveMethod moveMethod, const Engine::Curve& curve = {});
    static float Interpolate(float weight, MoveMethod moveMethod, const Engine::Curve& curve = {});

    // ---- Directions

    /// In degrees; below 0 clockwise.
    static float SignedAngle(Engine::Vector2 from, Engine::Vector2 to);
    /// On the screen, as (x, 0, y).
    static Engine::Vector3 GetScreenDirection(Engine::Vector3 originWorldPosition,
                                              Engine::Vector3 targetWorldPosition);
    /// As the camera sees it, or as the character does if there is one.
    static Engine::Vector3 GetCharLookVector(CharDirection direction, const Char* character = nullptr);
    /// The ground that the screen shows at the point. Ground in space alone counts, else it is the point itself.
    static Engine::Vector3 GetScreenNavMesh(Engine::Vector3 worldPosition);
    /// The camera's view, with its vanishing point moved.
    static Engine::Matrix SetVanishingPoint(const Engine::Camera& camera, Engine::Vector2 perspectiveOffset,
                                            bool accountForFOV = false);

    // ---- Drawing without screen elements (ImmediateDrawing.cpp), in pixels from the upper left

    /// About a point in fractions of the screen; its sizes are in fractions of the screen's width.
    static Engine::Rect GUIRect(float centre_x, float centre_y, float width, float height);
    static Engine::Rect GUIBox(float centre_x, float centre_y, float size) {
        return GUIRect(centre_x, centre_y, size, size);
    }
    static Engine::Rect GUIBox(Engine::Vector2 posVector, float size);  // about pixels from the lower left
    /// With an outline or a shadow so many pixels wide.
    static void DrawTextEffect(Engine::Rect rect, const std::string& text, const TextStyle& style,
                               Engine::Colour outColor, float size, TextEffects effectsToUse);

    // ---- Clips that an animator plays without a controller

    static void AddAnimClip(Engine::Animator* animator, Engine::AnimationClip* clip);  // it begins without a hitch
    static void PlayAnimClip(Engine::Animator* animator, int layer, Engine::AnimationClip* clip,
                             AnimPlayMode playMode, float fadeTime = 0);
    /// It stands there, from 0 to 1.
    static void PlayAnimClipFrame(Engine::Animator* animator, int layer, Engine::AnimationClip* clip, float part);
    static void CleanUnusedClips(Engine::Animator* animator);
    static int GetAnimLayerInt(AnimLayer animLayer);
    /// The name, with the first number from 2 to 19 that no object's name has yet; with 19 if all are taken.
    static std::string UniqueName(const std::string& name);

    // ---- Sound, where the settings give volumes to mixer groups

    static void SetMixerVolume(Engine::MixerGroup* audioMixerGroup, const std::string& parameterName, float volume);
    static void AssignMixerGroup(Engine::AudioSource* audioSource, SoundType soundType);
};

}
