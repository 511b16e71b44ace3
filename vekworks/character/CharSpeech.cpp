/*
 * Handles what a character shows and says of itself: its translated name, its expression and
 * portrait, its lip sync, and the place where its speech appears. Changes of expression all go
 * through ChangeExpression, which updates the face, the animation engine and the listeners
 * together. activeSpeech links the character to its present speech and decides whether it counts
 * as talking, while isLipSyncing decides how the portrait and mouth move. The name is cached for
 * the language in use, so code that changes the label has to refresh the cache, as SetName does.
 */
#include "engine/frame/Time.h"
#include "engine/picture/Renderer.h"
#include "engine/picture/Sprite.h"
#include "engine/picture/Texture.h"
#include "engine/shapes/TouchShape.h"
#include "engine/sound/AudioSource.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Char.h"
#include "vekworks/character/engines/AnimEngine.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/LogContext.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/scenery/Shapeable.h"
#include "vekworks/sound/Sound.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/speech/Speech.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

// ---- Its name

namespace {

std::string Translate(const Char& character, int languageNumber) {
    // Needs a name, although nothing reads it: an unnamed temporary would be gone before the
    // translation starts.
    const LogContext here(character);
    return RuntimeLanguages::Translated(character.speechLabel, character.displayLineID, languageNumber,
                                        Vek_TextType::Character);
}

}

std::string Char::GetName(int languageNumber) const {
    if (speechLabel.empty()) return object().name();
    // Other languages bypass the cache, so asking for one of them doesn't push out the name in the
    // language in use.
    if (languageNumber != Options::GetLanguage()) return Translate(*this, languageNumber);
    if (cachedLabel.empty() || cachedLanguage != languageNumber) UpdateLabel(languageNumber);
    return cachedLabel;
}

void Char::UpdateLabel(int languageNumber) const {
    if (speechLabel.empty()) return;
    cachedLabel = Translate(*this, languageNumber);
    cachedLanguage = languageNumber;
}

void Char::SetName(const std::string& newName, int newLineID) {
    // An empty name keeps the present label and line ID, and just refreshes the cached
    // translation.
    if (!newName.empty()) {
        speechLabel = newName;
        displayLineID = newLineID;  // without one it is the same in all languages
    }
    UpdateLabel(Options::GetLanguage());
}

// ---- Its face

const Expression* Char::CurrentExpression() const {
    // currentExpression is an index into expressions, not an expression ID. An index outside the
    // list, such as -1, means no expression.
    return currentExpression >= 0 && currentExpression < int(expressions.size()) ? &expressions[currentExpression]
                                                                                 : nullptr;
}

int Char::GetExpressionID(const std::string& label) const {
    // Tested before the list, so an expression that is itself labelled "None" can't be found here.
    // Other labels that aren't in the list give -1.
    if (label == "None" || label == "none") return noExpression;
    const auto found = std::ranges::find(expressions, label, &Expression::label);
    return found == expressions.end() ? -1 : found->ID;
}

void Char::SetExpression(int ID) {
    const auto found = std::ranges::find(expressions, ID, &Expression::ID);
    const bool isKnown = ID != noExpression && found != expressions.end();
    if (ID != noExpression && !isKnown)
        VekDebug::LogWarning(
            "Cannot find expression with ID = " + std::to_string(ID) + " on character " + object().name(), this);
    // With the IDs 4 and 7, ID 7 becomes index 1. An unknown ID such as 5 gives a warning and
    // clears the expression, whereas an unknown label in the overload below leaves the present one
    // in place.
    ChangeExpression(isKnown ? int(found - expressions.begin()) : -1);
}

void Char::SetExpression(const std::string& label) {
    const auto found = std::ranges::find(expressions, label, &Expression::label);
    if (found != expressions.end())
        SetExpression(found->ID);
    else
        VekDebug::LogWarning("Cannot find expression with name = " + label + " on character " + object().name(),
                             this);
}

void Char::ClearExpression() {
    ChangeExpression(-1);
    portraitIcon.Reset();
    for (Expression& expression : expressions) expression.portraitIcon.Reset();
}

Shapeable* Char::GetShapeable() const {
    return object().getBelow<Shapeable>(true);
}

void Char::ChangeExpression(int index) {
    // The new index is stored even before the comparison, so CurrentExpression() already returns
    // the new expression below. Setting the same one again has no effect and sends no event.
    if (std::exchange(currentExpression, index) == index) return;
    if (Shapeable* face = mapExpressionsToShapeable ? GetShapeable() : nullptr) {
        if (const Expression* shown = CurrentExpression())
            face->SetActiveKey(expressionGroupID, shown->label, 100, expressionTransitionTime, MoveMethod::Smooth);
        else
            face->DisableAllKeys(expressionGroupID, expressionTransitionTime, MoveMethod::Smooth);
    }
    if (animEngine) animEngine->OnSetExpression();
    EventManager::Call_OnCharacterSetExpression(this, const_cast<Expression*>(CurrentExpression()));
}

CursorIconBase* Char::GetPortrait() {
    const Expression* shown = useExpressions ? CurrentExpression() : nullptr;
    // An expression without a portrait texture falls back to the character's main portrait, so the
    // result is never null.
    return shown && shown->portraitIcon.texture ? &expressions[currentExpression].portraitIcon : &portraitIcon;
}

Engine::Sprite* Char::GetPortraitSprite() {
    CursorIconBase& portrait = *GetPortrait();
    // During lip sync the mouth shape chooses the frame. Otherwise the icon animates by itself,
    // depending on whether the character is talking.
    return isLipSyncing ? portrait.GetSprite(GetLipSyncFrame()) : portrait.GetAnimatedSprite(isTalking());
}

// ---- While it speaks

bool Char::isTalking() const {
    return activeSpeech && activeSpeech->IsAnimating();
}

bool Char::ShowsTalking() const {
    // With an animation engine other than Custom, talking shows only in the Standard talking
    // style.
    return isTalking() &&
           (talkingAnimation == TalkingAnimation::Standard || animationEngine == AnimationEngine::Custom);
}

void Char::OnStartSpeech(Speech* speech) {
    // Speech by anyone else is ignored, so activeSpeech belongs to this character.
    if (speech && speech->GetSpeakingCharacter() == this) activeSpeech = speech;
}

void Char::OnStopSpeech(Speech* speech) {
    if (speech && (speech == activeSpeech || speech->GetSpeakingCharacter() == this)) activeSpeech = nullptr;
}

void Char::SetSpeechVolume(float volume) {
    if (speechSound && speechSound->audioSource())
        speechSound->audioSource()->volume = volume;
    else if (speechAudioSource)
        speechAudioSource->volume = volume;
}

void Char::StopSpeaking() {
    StartLipSync({});
    activeSpeech = nullptr;
    if (speechAudioSource) speechAudioSource->stop();
}

/// Without shapes the mouth closes.
void Char::StartLipSync(const std::vector<LipSyncShape>& shapes) {
    // isLipSyncing still tells of the time before this call. The mouth is therefore closed just
    // once, and stopping again doesn't touch the face.
    if (Shapeable* face = shapes.empty() && isLipSyncing && MovesMouth() ? GetShapeable() : nullptr)
        face->DisableAllKeys(lipSyncGroupID, 0.1f, MoveMethod::Linear);
    mouth.Start(shapes);
    isLipSyncing = !shapes.empty();
    // Shows the first shape now, without waiting for the next update.
    if (isLipSyncing) ShapeMouth();
}

bool Char::MovesMouth() const {
    return KickStarter::speechManager().lipSyncOutput == LipSyncOutput::PortraitAndCharacter;
}

void Char::ShapeMouth() {
    if (Shapeable* face = MovesMouth() ? GetShapeable() : nullptr)
        mouth.Show(*face, lipSyncGroupID, lipSyncBlendShapeSpeedFactor);
}

Vector3 Char::GetSpeechWorldPosition() const {
    if (speechMenuPlacement) return speechMenuPlacement->position();
    Vector3 place = transform().position();
    // The shape supplies a height to add to the character's position: with bounds from 1 to 2.8
    // and a position at 1, the result is 2.8. The renderer supplies the top edge itself, which
    // replaces the height.
    if (const auto* shape = get<Engine::TouchShape>())
        place.y += shape->bounds().max.y - shape->bounds().min.y;
    else if (const auto* picture = object().getBelow<Engine::Renderer>())
        place.y = picture->bounds().highest.y;
    return place;
}

Vector2 Char::GetSpeechScreenPosition(bool keepWithinScreen) const {
    const Engine::Camera* camera = KickStarter::CameraMain();
    // Without a camera, the middle of the screen stands in.
    if (!camera) return {0.5f, 0.5f};
    const Vector2 place = camera->worldToViewport(GetSpeechWorldPosition());
    // Viewport coordinates run from 0 to 1 across the screen, so (1.2, 0.4) is pulled back to (1,
    // 0.4).
    return keepWithinScreen ? glm::clamp(place, Vector2(0), Vector2(1)) : place;
}

}
