#pragma once
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/character/Mouth.h"
#include "vekworks/speech/Expression.h"
#include "vekworks/speech/ITranslatable.h"

namespace Engine {
class AudioClip;
class AudioSource;
class Sprite;
}

namespace Vek {

class Shapeable;
class Speech;

/// Somebody who can speak: a name, a face on the figure or in a portrait, and a mouth that moves.
class Speaker : public Engine::Component, public ITranslatable {
public:
    // ---- Its name

    FIELD(std::string, speechLabel);  // else it has the name of its object
    FIELD(int, lineID, -1);
    int displayLineID = -1;

    std::string GetName(int languageNumber = 0) const;
    void SetName(const std::string& newName, int newLineID);
    void UpdateLabel(int languageNumber) const;
    std::string GetTranslatableString(int /*index*/) const override { return speechLabel; }
    int GetTranslationID(int /*index*/) const override { return lineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Character; }

    // ---- Its words

    FIELD(Engine::Colour, speechColor, 1, 1, 1, 1);
    FIELD(Engine::Ref<Engine::Transform>, speechMenuPlacement);  // where speech menus keep to
    FIELD(Engine::Ref<Engine::AudioClip>, textScrollClip);
    FIELD(Engine::Ref<Engine::AudioSource>, speechAudioSource);

    bool isTalking() const;
    Speech* GetCurrentSpeech() const { return activeSpeech; }
    void StopSpeaking();
    void SetSpeechVolume(float volume);
    Engine::Vector3 GetSpeechWorldPosition() const;
    /// From 0 to 1 across the screen.
    Engine::Vector2 GetSpeechScreenPosition(bool keepWithinScreen = true) const;

    // ---- Its face

    FIELD(CursorIconBase, portraitIcon);
    FIELD(bool, useExpressions);
    FIELD(std::vector<Expression>, expressions);
    // One that is a mesh, on the figure or below it
    FIELD(bool, mapExpressionsToShapeable);  // to the keys with their labels
    FIELD(int, expressionGroupID);
    FIELD(float, expressionTransitionTime);      // seconds
    FIELD(int, lipSyncGroupID);                  // whose keys have the numbers of the mouth's shapes
    FIELD(float, lipSyncBlendShapeSpeedFactor);  // from 0, each is there when the next begins, to 1, at once

    static constexpr int noExpression = 99;
    /// 99 for "None" or "none", -1 for an unknown one.
    int GetExpressionID(const std::string& expressionLabel) const;
    int GetExpressionID() const { return CurrentExpression() ? CurrentExpression()->ID : 0; }
    const Expression* CurrentExpression() const;
    void SetExpression(int ID);
    void SetExpression(const std::string& expressionLabel);
    void ClearExpression();
    CursorIconBase* GetPortrait();
    Engine::Sprite* GetPortraitSprite();
    Shapeable* GetShapeable() const;

    /// Without shapes the mouth closes.
    void StartLipSync(const std::vector<LipSyncShape>& shapes);
    /// It is seen on the figure itself, not on its portrait alone.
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
    int currentExpression = -1;  // its place among them
    Mouth mouth;
};

}
