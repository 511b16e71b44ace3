#pragma once
#include "engine/frame/Routine.h"
#include "engine/text/Label.h"

namespace Engine {
class Typewriter;
}
namespace Vek {
class Speech;
}

/// Gives a label, or its typewriter, the line that is spoken now or the text of another label. A tap that completes
/// the line completes what is typed.
class SpeechTextRelay : public Engine::Component {
public:
    COMPONENT(SpeechTextRelay)
    FIELD(Engine::Ref<Engine::Label>, textToCopyFrom);
    FIELD(Engine::Ref<Engine::Label>, textMeshToCopyTo);
    FIELD(bool, speechSet, true);         // the line, not the other label
    FIELD(float, delay);                  // seconds before it
    FIELD(bool, isMessageSpeed);          // 0.3 of them
    FIELD(bool, onenabletime);            // whenever it is switched on, not when it starts
    FIELD(bool, updateCheck);             // and each time the other label changes
    FIELD(bool, animatePlaySet);          // typed anew, even if it stands there already
    FIELD(bool, isConversionTagReplace);  // the other label's text without its tags
    FIELD(bool, isWaitTextEnabled);       // once the other label has a text

    void OnSkipSpeech(Vek::Speech* speech, bool justCompletingScroll);

    void onEnabled() override;
    void onStart() override;
    void onFrame() override;

private:
    Engine::Routine CopyAtStart();
    Engine::Routine CopyWhenEnabled();
    Engine::Routine CopySourceWhenEnabled();
    void FollowSkips();
    void Give(const std::string& text, Engine::Typewriter* player);
    Engine::Typewriter* player() const;
    std::string source() const;

    std::string txtBuffer = "DEFAULT";  // what was copied from the other label last
    bool boCopy = false;
    bool isSkipEvent = false;
};

/// Shows another label's text on its own object, by the typewriter there, when it is switched on.
class TypewriterTextRelay : public Engine::Component {
public:
    COMPONENT(TypewriterTextRelay)
    FIELD(Engine::Ref<Engine::Label>, textToCopyFrom);
    FIELD(float, delay);  // in real time
    FIELD(bool, onenabletime);

    void onEnabled() override;
};

/// Shows the large texts or the normal ones, as the player has chosen, and nothing at all for a narration.
class UIController_Overlay : public Engine::Component {
public:
    COMPONENT(UIController_Overlay)
    FIELD(Engine::Ref<Engine::SceneObject>, panel_narration);
    FIELD(Engine::Ref<Engine::SceneObject>, tm_subtitle_size);
    FIELD(Engine::Ref<Engine::SceneObject>, tm_subtitle_normal);
    FIELD(Engine::Ref<Engine::SceneObject>, tm_subtitle_nar_size);
    FIELD(Engine::Ref<Engine::SceneObject>, tm_subtitle_nar_normal);

    void onStart() override;
};
