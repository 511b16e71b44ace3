/*
 * Supplies a character's display name, expression, portrait, mouth movement and the place where
 * its speech appears. Speech events set and clear activeSpeech, which decides whether the mouth
 * advances and the portrait animates. Expressions and lip sync both act on the character's
 * Shapeable, each through its own group ID. Callers name expressions by ID or label, but what is
 * stored is an index into the list, with -1 for none.
 */
#include "vekworks/character/Speaker.h"

#include "engine/frame/Time.h"
#include "engine/picture/Renderer.h"
#include "engine/picture/Sprite.h"
#include "engine/picture/Texture.h"
#include "engine/shapes/TouchShape.h"
#include "engine/sound/AudioSource.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/LogContext.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/scenery/Shapeable.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/speech/Speech.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

// ---- Name

namespace {

std::string translated(const Speaker& speaker, int languageNumber) {
    const LogContext here(speaker);
    return RuntimeLanguages::Translated(speaker.speechLabel, speaker.displayLineID, languageNumber,
                                        Vek_TextType::Character);
}

}

std::string Speaker::GetName(int languageNumber) const {
    if (speechLabel.empty()) return object().name();
    // Only the current language is cached. A request for another one is translated each time and
    // leaves the cache alone.
    if (languageNumber != Options::GetLanguage()) return translated(*this, languageNumber);
    if (cachedLabel.empty() || cachedLanguage != languageNumber) UpdateLabel(languageNumber);
    return cachedLabel;
}

void Speaker::UpdateLabel(int languageNumber) const {
    if (speechLabel.empty()) return;
    cachedLabel = translated(*this, languageNumber);
    cachedLanguage = languageNumber;
}

void Speaker::SetName(const std::string& newName, int newLineID) {
    // An empty name keeps the old label and line ID, and the call then only refreshes the cached
    // translation.
    if (!newName.empty()) {
        speechLabel = newName;
        displayLineID = newLineID;  // without a line ID the name isn't translated
    }
    // GetName only rebuilds the cache when it is empty or the language differs, so without this it
    // would go on returning the old name.
    UpdateLabel(Options::GetLanguage());
}

// ---- Face

const Expression* Speaker::CurrentExpression() const {
    return currentExpression >= 0 && currentExpression < int(expressions.size()) ? &expressions[currentExpression]
                                                                                 : nullptr;
}

int Speaker::GetExpressionID(const std::string& label) const {
    if (label == "None" || label == "none") return noExpression;
    const auto found = std::ranges::find(expressions, label, &Expression::label);
    return found == expressions.end() ? -1 : found->ID;
}

void Speaker::SetExpression(int ID) {
    // With expressions whose IDs are 4, 9 and 12, an ID of 9 is stored as index 1. An unknown ID
    // logs a warning and then clears the expression, just as noExpression does.
    const auto found = std::ranges::find(expressions, ID, &Expression::ID);
    const bool isKnown = ID != noExpression && found != expressions.end();
    if (ID != noExpression && !isKnown)
        VekDebug::LogWarning(
            "Cannot find expression with ID = " + std::to_string(ID) + " on character " + object().name(), this);
    ChangeExpression(isKnown ? int(found - expressions.begin()) : -1);
}

// Unlike an unknown ID, an unknown label leaves the current expression as it is.
void Speaker::SetExpression(const std::string& label) {
    const auto found = std::ranges::find(expressions, label, &Expression::label);
    if (found != expressions.end())
        SetExpression(found->ID);
    else
        VekDebug::LogWarning("Cannot find expression with name = " + label + " on character " + object().name(),
                             this);
}

void Speaker::ClearExpression() {
    ChangeExpression(-1);
    portraitIcon.Reset();
    for (Expression& expression : expressions) expression.portraitIcon.Reset();
}

Shapeable* Speaker::GetShapeable() const {
    return object().getBelow<Shapeable>(true);
}

void Speaker::ChangeExpression(int index) {
    // The new index is stored before the comparison, so CurrentExpression below already gives the
    // new one. Setting the same expression again neither restarts the transition nor calls
    // OnChangeExpression.
    if (std::exchange(currentExpression, index) == index) return;
    if (Shapeable* face = mapExpressionsToShapeable ? GetShapeable() : nullptr) {
        if (const Expression* shown = CurrentExpression())
            face->SetActiveKey(expressionGroupID, shown->label, 100, expressionTransitionTime, MoveMethod::Smooth);
        else
            face->DisableAllKeys(expressionGroupID, expressionTransitionTime, MoveMethod::Smooth);
    }
    OnChangeExpression();
}

CursorIconBase* Speaker::GetPortrait() {
    const Expression* shown = useExpressions ? CurrentExpression() : nullptr;
    // An expression without a texture of its own falls back to the general portrait. The index is
    // valid here because CurrentExpression has checked it.
    return shown && shown->portraitIcon.texture ? &expressions[currentExpression].portraitIcon : &portraitIcon;
}

Engine::Sprite* Speaker::GetPortraitSprite() {
    CursorIconBase& portrait = *GetPortrait();
    return IsLipSyncing() ? portrait.GetSprite(GetLipSyncFrame()) : portrait.GetAnimatedSprite(isTalking());
}

// ---- Speaking

void Speaker::onEnabled() {
    hear(EventManager::OnStartSpeech_Alt, &Speaker::OnStartSpeech);
    hear(EventManager::OnStopSpeech_Alt, &Speaker::OnStopSpeech);
}

bool Speaker::isTalking() const {
    return activeSpeech && activeSpeech->IsAnimating();
}

void Speaker::OnStartSpeech(Speech* speech) {
    if (speech && speech->GetSpeakingCharacter() == this) activeSpeech = speech;
}

void Speaker::OnStopSpeech(Speech* speech) {
    // The first test also ends a speech whose speaking character is no longer reported as this
    // one.
    if (speech && (speech == activeSpeech || speech->GetSpeakingCharacter() == this)) activeSpeech = nullptr;
}

void Speaker::SetSpeechVolume(float volume) {
    if (speechAudioSource) speechAudioSource->volume = volume;
}

void Speaker::StopSpeaking() {
    StartLipSync({});
    activeSpeech = nullptr;
    if (speechAudioSource) speechAudioSource->stop();
}

void Speaker::StartLipSync(const std::vector<LipSyncShape>& shapes) {
    // Has to be checked before mouth.Start replaces the shapes, because it concerns the lip sync
    // that is ending. Without it the face would keep its last mouth shape.
    if (Shapeable* face = shapes.empty() && IsLipSyncing() && MovesMouth() ? GetShapeable() : nullptr)
        face->DisableAllKeys(lipSyncGroupID, 0.1f, MoveMethod::Linear);
    mouth.Start(shapes);
    // Shows the first shape at once instead of waiting for the next UpdateMouth.
    if (IsLipSyncing()) ShapeMouth();
}

void Speaker::UpdateMouth() {
    // While the speech isn't animating, the mouth isn't advanced either.
    if (isTalking() && mouth.Update()) ShapeMouth();
}

bool Speaker::MovesMouth() const {
    return KickStarter::speechManager().lipSyncOutput == LipSyncOutput::PortraitAndCharacter;
}

void Speaker::ShapeMouth() {
    if (Shapeable* face = MovesMouth() ? GetShapeable() : nullptr)
        mouth.Show(*face, lipSyncGroupID, lipSyncBlendShapeSpeedFactor);
}

Vector3 Speaker::GetSpeechWorldPosition() const {
    // A placement set by hand overrides everything that is measured below.
    if (speechMenuPlacement) return speechMenuPlacement->position();
    Vector3 place = transform().position();
    float height = 0;
    for (const auto* shape : object().getAll<Engine::TouchShape>())  // a low one only keeps others away
        height = std::max(height, shape->bounds().size().y);
    // The tallest shape is added to the object's own position: at y = 1 with shapes 0.2 and 1.8
    // high, the result is 2.8. If no shape has any height, the top of the picture is used, and
    // without a picture the position itself.
    const auto* picture = object().getBelow<Engine::Renderer>();
    place.y = height > 0 || !picture ? place.y + height : picture->bounds().highest.y;
    return place;
}

Vector2 Speaker::GetSpeechScreenPosition(bool keepWithinScreen) const {
    const Engine::Camera* camera = KickStarter::CameraMain();
    // Without a camera the middle of the screen is returned.
    if (!camera) return {0.5f, 0.5f};
    const Vector2 place = camera->worldToViewport(GetSpeechWorldPosition());
    // Viewport coordinates run from 0 to 1, so a place at (1.3, 0.5) is pulled back to (1, 0.5).
    return keepWithinScreen ? glm::clamp(place, Vector2(0), Vector2(1)) : place;
}

}
