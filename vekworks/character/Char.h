#pragma once
#include <string>

#include "vekworks/core/Registered.h"
#include "vekworks/speech/Expression.h"
#include "vekworks/speech/LipSyncShape.h"

namespace Engine {
class AudioClip;
class AudioSource;
class Sprite;
}

namespace Vek {

class Speech;

/// A figure that walks, turns and talks.
class Char : public Registered<Char> {
public:
    COMPONENT(Char)

    virtual bool IsPlayer() const { return false; }
    virtual std::string GetName(int /*languageNumber*/ = 0) const;
    virtual void EndPath() {}
    virtual void Halt(bool /*haltTurning*/ = true) {}
    /// Nobody sees the way there.
    void Teleport(Engine::Vector3 position, bool recalculateActivePathFind = false);
    virtual void RecalculateActivePathfind() {}

    // ---- Where it looks: to the left or to the right

    FIELD(bool, turn2DCharactersIn3DSpace, true);  // its object turns with it; else only its picture does

    void SetLookDirection(Engine::Vector3 direction, bool isInstant);
    Engine::Vector3 GetLookDirection() const { return lookDirection; }
    Engine::Quaternion TransformRotation() const;
    void setTransformRotation(Engine::Quaternion rotation);
    Engine::Vector3 TransformForward() const { return TransformRotation() * Engine::Vector3(0, 0, 1); }
    Engine::Vector3 TransformRight() const { return TransformRotation() * Engine::Vector3(1, 0, 0); }

    // ---- Speech

    FIELD(std::string, speechLabel);  // its name
    FIELD(int, lineID, -1);
    int displayLineID = -1;
    FIELD(Engine::Colour, speechColor);
    FIELD(CursorIconBase, portraitIcon);
    FIELD(std::vector<Expression>, expressions);
    FIELD(Engine::Ref<Engine::AudioClip>, textScrollClip);
    FIELD(Engine::Ref<Engine::AudioSource>, speechAudioSource);
    bool isLipSyncing = false;

    const CursorIconBase* GetPortrait() const { return &portraitIcon; }
    Engine::Sprite* GetPortraitSprite() const { return nullptr; }
    bool isTalking() const;
    int GetExpressionID(const std::string& label) const;
    void SetExpression(int /*ID*/) {}
    void ClearExpression() {}
    void StartLipSync(const std::vector<LipSyncShape>& /*shapes*/) {}
    void SetSpeechVolume(float volume);
    void StopSpeaking();

    virtual void _Update() {}
    virtual void _LateUpdate() {}
    virtual void _FixedUpdate() {}

protected:
    Engine::Vector3 lookDirection{0};
    Engine::Quaternion actualRotation{1, 0, 0, 0};  // of one whose object does not turn
};

}
