#pragma once
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/character/Mouth.h"
#include "vekworks/core/ITranslatable.h"
#include "vekworks/speech/Expression.h"

namespace Engine {
class AudioClip;
class AudioSource;
class Sprite;
}

namespace Vek {

class Shapeable;
class Speech;

/// Someone who can speak: has a name, a face or a portrait, and a mouth that moves.
class Speaker : public Engine::Component, public ITranslatable {
public:
    // ---- Name

    FIELD(std::string, speechLabel);  // if empty, the object's name is used
    FIELD(int, lineID, -1);
    int displayLineID = -1;

    std::string GetName(int languageNumber = 0) const;
    void SetName(const std::string& newName, int newLineID);
    void UpdateLabel(int languageNumber) const;
    std::string GetTranslatableString(int /*index*/) const override { return speechLabel; }
    int GetTranslationID(int /*index*/) const override { return lineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Character; }

    // ---- Speech

    FIELD(Engine::Colour, speechColor, 1, 1, 1, 1);
    FIELD(Engine::Ref<Engine::Transform>, speechMenuPlacement);  // speech menus are placed here
    FIELD(Engine::Ref<Engine::AudioClip>, textScrollClip);
    FIELD(Engine::Ref<Engine::AudioSource>, speechAudioSource);

    bool isTalking() const;
    Speech* GetCurrentSpeech() const { return activeSpeech; }
    void StopSpeaking();
    void SetSpeechVolume(float volume);
    Engine::Vector3 GetSpeechWorldPosition() const;
    /// 0 to 1 across the screen.
    Engine::Vector2 GetSpeechScreenPosition(bool keepWithinScreen = true) const;

    // ---- Face

    FIELD(CursorIconBase, portraitIcon);
    FIELD(bool, useExpressions);
    FIELD(std::vector<Expression>, expressions);
    // For a mesh face, on the character or a child object
    FIELD(bool, mapExpressionsToShapeable);  // to the shape keys with the same labels
    FIELD(int, expressionGroupID);
    FIELD(float, expressionTransitionTime);      // seconds
    FIELD(int, lipSyncGroupID);                  // shape keys are numbered like the mouth shapes
    FIELD(float, lipSyncBlendShapeSpeedFactor);  // 0: blends until the next shape begins; 1: changes at once

    static constexpr int noExpression = 99;
    /// 99 for "None" or "none", -1 if unknown.
    int GetExpressionID(const std::string& expressionLabel) const;
    int GetExpressionID() const { return CurrentExpression() ? CurrentExpression()->ID : 0; }  // 0 also for none
    const Expression* CurrentExpression() const;
    void SetExpression(int ID);
    void SetExpression(const std::string& expressionLabel);
    void ClearExpression();
    CursorIconBase* GetPortrait();
    Engine::Sprite* GetPortraitSprite();
    Shapeable* GetShapeable() const;

    /// Without shapes the mouth closes.
    void StartLipSync(const std::vector<LipSyncShape>& shapes);
    /// True if lip sync should move the character's own mouth, not just its portrait.
    bool MovesMouth() const;
    bool IsLipSyncing() const { return mouth.IsMoving(); }
    int GetLipSyncFrame() const { return mouth.Frame(); }
    float GetLipSyncNormalised() const { return mouth.Normalised(); }  // from 0 to 1

    void onCreated() override { displayLineID = lineID; }
    void onEnabled() override;

protected:
    void UpdateMouth();
    virtual void OnChangeExpression() {}

private:
    void OnStartSpeech(Speech* speech);
    void OnStopSpeech(Speech* speech);
    void ChangeExpression(int index);
    void ShapeMouth();

    mutable std::string cachedLabel;
    mutable int cachedLanguage = 0;
    Engine::Ref<Speech> activeSpeech;
    int currentExpression = -1;  // index in `expressions`
    Mouth mouth;
};

}
