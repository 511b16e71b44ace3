#pragma once
#include <string>

#include "engine/motion/Curve.h"
#include "vekworks/core/Enumerations.h"

namespace Engine {
class AudioSource;
class Camera;
class MixerGroup;
}

namespace Vek {

class Char;
class References;

/// Small services that every part uses.
class AdvGame {
public:
    static References* GetReferences();

    // ---- Texts inside save texts, where "|" and ":" stand between things

    static std::string PrepareStringForSaving(std::string text);
    static std::string PrepareStringForLoading(std::string text);

    /// With what its tokens in [ ] stand for.
    static std::string ConvertTokens(const std::string& text) { return text; }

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
    /// The camera's view, with its vanishing point moved.
    static Engine::Matrix SetVanishingPoint(const Engine::Camera& camera, Engine::Vector2 perspectiveOffset,
                                            bool accountForFOV = false);

    static int GetAnimLayerInt(AnimLayer animLayer);
    /// The name, with the first number from 2 to 19 that no object's name has yet; with 19 if all are taken.
    static std::string UniqueName(const std::string& name);

    // ---- Sound, where the settings give volumes to mixer groups

    static void SetMixerVolume(Engine::MixerGroup* audioMixerGroup, const std::string& parameterName, float volume);
    static void AssignMixerGroup(Engine::AudioSource* audioSource, SoundType soundType);
};

}
