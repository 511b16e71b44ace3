#pragma once
#include "engine/scene/Component.h"

namespace Engine {
class Typewriter;
}

class CharDialogAnimationItem;
struct SpeakingFace;

/// Lip sync: lies over a portrait's own mouth, and moves as the letters come. It is only seen while it is open. With
/// the first letter the portrait's animator plays its state "nods", if it has one.
class PortraitMouth : public Engine::Component {
public:
    COMPONENT(PortraitMouth)
    FIELD(float, pause, 0.16f);  // seconds that it stays closed at a comma, and that it waits for the next letter

    void SetOwner(const CharDialogAnimationItem* newOwner);  // null for a character without such a look
    void Speak(Engine::Typewriter& line);                    // follows it from now on

    void onAfterFrame() override;

private:
    void OnCharacter(char16_t character);
    void Take(int newShape, float seconds);

    Engine::Ref<const CharDialogAnimationItem> owner;
    const SpeakingFace* face = nullptr;  // of the owner
    int shape = 0;                       // 0 is closed
    float stays = 0;                     // seconds
    float silence = 0;
    bool begins = false;  // the line has no letter yet
};
