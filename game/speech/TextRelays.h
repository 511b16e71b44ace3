#pragma once
#include <optional>
#include <string>

#include "engine/frame/Routine.h"
#include "engine/ui/Label.h"

namespace Engine {
class Typewriter;
}
namespace Vek {
class Speech;
}

/// Copies the current speech line, or another label's text, to a label or its typewriter. A tap that completes the
/// line also completes the typing.
class SpeechTextRelay : public Engine::Component {
public:
    COMPONENT(SpeechTextRelay)
    FIELD(Engine::Ref<Engine::Label>, textMeshToCopyTo);

    // What it copies
    FIELD(bool, speechSet, true);  // the speech line; otherwise the text of this label:
    FIELD(Engine::Ref<Engine::Label>, textToCopyFrom);

    // When it copies
    FIELD(bool, onenabletime);  // each time it is switched on; otherwise once, at the start
    // Also whenever the other label changes. Without speechSet and onenabletime, it always does.
    FIELD(bool, updateCheck);
    FIELD(float, delay);          // seconds to wait before it
    FIELD(bool, isMessageSpeed);  // sets the delay to 0.3 seconds

    // How it shows the text
    FIELD(bool, animatePlaySet);  // types it again even if the text is the same

    // Only for another label's text, with onenabletime
    FIELD(bool, isConversionTagReplace);  // removes its tags
    FIELD(bool, isWaitTextEnabled);       // without a delay: waits until it isn't empty

    void OnSkipSpeech(Vek::Speech* speech, bool justCompletingScroll);

    void onEnabled() override;
    void onStart() override;
    void onFrame() override;

private:
    // One of these, after the delay: at the start, or each time it is switched on
    Engine::Routine CopyLineAtStart();
    Engine::Routine CopyLine();
    Engine::Routine CopyLabelAtStart();
    Engine::Routine CopyLabel();
    void EmptyTarget() const;
    void Give(const std::string& text, Engine::Typewriter* player);
    Engine::Typewriter* player() const;
    std::string source() const;

    std::optional<std::string> txtBuffer;  // the other label's text at the last copy; null before the first
};

/// When switched on, types another label's text with the typewriter on its own object.
class TypewriterTextRelay : public Engine::Component {
public:
    COMPONENT(TypewriterTextRelay)
    FIELD(Engine::Ref<Engine::Label>, textToCopyFrom);
    FIELD(float, delay);        // in real time
    FIELD(bool, onenabletime);  // without this it does nothing

    void onEnabled() override;
};

/// Shows the large or the normal texts, depending on the player's setting; nothing during narration.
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
