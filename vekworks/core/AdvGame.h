#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Curve.h"
#include "engine/core/Numbers.h"
#include "vekworks/core/Enumerations.h"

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
struct TextStyle;

/// Helper functions for the whole framework.
class AdvGame {
public:
    static References* GetReferences();

    // ---- Running list assets. `i` is the index of the first action to run; null if the asset has none there.
    // `endConversation` begins when the list has ended.

    static RuntimeActionList* RunActionListAsset(ActionListAsset* asset, Conversation* endConversation, int i,
                                                 bool doSkip, bool addToSkipQueue);
    /// Sets one of its parameters.
    static RuntimeActionList* RunActionListAsset(ActionListAsset* asset, int parameterID = -1,
                                                 int parameterValue = 0);
    /// Sets its first parameter to an object.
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
    /// On a new object, without any actions yet.
    static RuntimeActionList& MakeRuntimeList(const ActionListAsset& asset);

    // ---- Replacing tokens such as "[var:3]" with their current values

    static std::string ConvertTokens(const std::string& text);  // in the current language
    static std::string ConvertTokens(std::string text, int languageNumber, LocalVariables* localVariables = nullptr,
                                     std::vector<ActionParameter>* parameters = nullptr);
    /// `shown` once was `from`, with values in place of its tokens. Returns `to`, the same line in another language, with
    /// these values; those that are still up to date are translated, too. Nothing if `shown` isn't that line.
    static std::optional<std::string> TranslateShown(std::string_view shown, std::string_view from,
                                                     int fromLanguage, std::string to, int toLanguage);
    /// Joins the texts in the language's reading direction.
    static std::string CombineLanguageString(const std::string& string1, const std::string& string2,
                                             int languageIndex, bool separateWithSpace = true);

    /// Supports numbers, brackets, + - * / and % (remainder). Anything else gives 0 and a warning. Use
    /// Engine::wholePartOf for an integer result.
    static double CalculateFormula(const std::string& formula);

    // ---- Escaping texts in save data, where "|" and ":" are separators

    static std::string PrepareStringForSaving(std::string text);
    static std::string PrepareStringForLoading(std::string text);

    // ---- Interpolation, for values from 0 to 1. Nothing is clamped: beyond 1 a line goes on, and an eased one turns
    // back.

    static float Lerp(float from, float to, float t) { return from + (to - from) * t; }
    static Engine::Vector3 Lerp(Engine::Vector3 from, Engine::Vector3 to, float t) {
        return from + (to - from) * t;
    }
    static Engine::Quaternion Lerp(Engine::Quaternion from, Engine::Quaternion to, float t);
    /// The progress of a transition that started at `startT` and takes `deltaT` seconds.
    static float Interpolate(float startT, float deltaT, MoveMethod moveMethod, const Engine::Curve& curve = {});
    static float Interpolate(float weight, MoveMethod moveMethod, const Engine::Curve& curve = {});

    // ---- Directions

    /// In degrees; negative is clockwise.
    static float SignedAngle(Engine::Vector2 from, Engine::Vector2 to);
    /// The way on the screen in pixels, as (x, 0, y).
    static Engine::Vector3 GetScreenDirection(Engine::Vector3 originWorldPosition,
                                              Engine::Vector3 targetWorldPosition);
    /// Relative to the camera, or to the character if there is one.
    static Engine::Vector3 GetCharLookVector(CharDirection direction, const Char* character = nullptr);
    /// The ground that the camera sees in the same place on the screen. Without 3D ground, the point itself.
    static Engine::Vector3 GetScreenNavMesh(Engine::Vector3 worldPosition);
    /// Returns the camera's projection matrix with a vanishing point shifted by `perspectiveOffset`, in units on the
    /// near plane. With `accountForFOV`, uses the camera's fieldOfView instead of its present projection.
    static Engine::Matrix SetVanishingPoint(const Engine::Camera& camera, Engine::Vector2 perspectiveOffset,
                                            bool accountForFOV = false);

    // ---- Immediate-mode drawing (ImmediateDrawing.cpp), in pixels from the upper left

    /// The centre is in fractions of the screen, the size in fractions of the screen's width.
    static Engine::Rect GUIRect(float centre_x, float centre_y, float width, float height);
    static Engine::Rect GUIBox(float centre_x, float centre_y, float size) {
        return GUIRect(centre_x, centre_y, size, size);
    }
    static Engine::Rect GUIBox(Engine::Vector2 posVector, float size);  // centre in pixels from the lower left
    /// Adds an outline or shadow, `size` pixels wide.
    static void DrawTextEffect(Engine::Rect rect, const std::string& text, const TextStyle& style,
                               Engine::Colour outColor, float size, TextEffects effectsToUse);

    // ---- Playing clips on an animator without a controller

    static void AddAnimClip(Engine::Animator* animator, Engine::AnimationClip* clip);  // preloads the clip
    static void PlayAnimClip(Engine::Animator* animator, int layer, Engine::AnimationClip* clip,
                             AnimPlayMode playMode, float fadeTime = 0);
    /// Freezes the clip at a point from 0 to 1.
    static void PlayAnimClipFrame(Engine::Animator* animator, int layer, Engine::AnimationClip* clip, float part);
    static void CleanUnusedClips(Engine::Animator* animator);
    static int GetAnimLayerInt(AnimLayer animLayer);
    /// Appends the first free number from 2 to 19 if an object already has this name. If all are taken, appends 19.
    static std::string UniqueName(const std::string& name);

    // ---- Sound, if the settings use mixer groups for volume

    static void SetMixerVolume(Engine::MixerGroup* audioMixerGroup, const std::string& parameterName, float volume);
    static void AssignMixerGroup(Engine::AudioSource* audioSource, SoundType soundType);
};

}
