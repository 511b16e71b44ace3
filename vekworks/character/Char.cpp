#include "vekworks/character/Char.h"

#include "engine/sound/AudioSource.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/speech/Dialog.h"

namespace Vek {

using Engine::Quaternion;
using Engine::Vector3;

std::string Char::GetName(int /*languageNumber*/) const {
    return object().name();
}

void Char::Teleport(Vector3 position, bool recalculateActivePathFind) {
    transform().setPosition(position);
    if (recalculateActivePathFind) RecalculateActivePathfind();
    object().send("OnTeleport");
    if (EventManager* events = KickStarter::eventManager())
        events->Call_OnCharacterTeleport(this, position, TransformRotation());
}

// ---- Speech

bool Char::isTalking() const {
    const Dialog* dialog = KickStarter::dialog();
    return dialog && dialog->CharacterIsSpeaking(this);
}

int Char::GetExpressionID(const std::string& label) const {
    if (label == "None" || label == "none") return 99;
    const auto found = std::ranges::find(expressions, label, &Expression::label);
    return found == expressions.end() ? -1 : found->ID;
}

void Char::SetSpeechVolume(float volume) {
    if (speechAudioSource) speechAudioSource->volume = volume;
}

void Char::StopSpeaking() {
    if (speechAudioSource) speechAudioSource->stop();
}

// ---- Turning

Quaternion Char::TransformRotation() const {
    return turn2DCharactersIn3DSpace ? transform().rotation() : actualRotation;
}

void Char::setTransformRotation(Quaternion rotation) {
    if (turn2DCharactersIn3DSpace)
        transform().setRotation(rotation);
    else
        actualRotation = rotation;
}

void Char::SetLookDirection(Vector3 direction, bool isInstant) {
    const auto sideOf = [](float x) { return std::abs(x) < 1e-5f ? 0 : x < 0 ? -1 : 1; };
    const bool isNew = sideOf(direction.x) != sideOf(lookDirection.x);
    lookDirection = {direction.x, 0, 0};
    if (isInstant && direction.x != 0) {
        setTransformRotation(Engine::rotationOf({0, direction.x < 0 ? -90.0f : 90.0f, 0}));
        object().send("OnSnapRotate");
    }
    if (EventManager* events = KickStarter::eventManager(); events && isNew)
        events->Call_OnSetLookDirection(this, lookDirection, isInstant);
}

}
