#pragma once
#include "engine/scene/SceneObject.h"
#include "engine/text/RichText.h"

namespace Engine {

/// Types its label's text letter by letter. The text is laid out once and then revealed, so no letter moves.
/// <waitfor=1> pauses for a second, and text between {fade} and {/fade} fades in.
///
/// By default it uses the label on its own object. With `leftToRight` and `rightToLeft`, a pair of labels for
/// languages written in either direction, it uses the one that is switched on.
class Typewriter : public Component {
public:
    COMPONENT(Typewriter)
    static constexpr int order = 1000;  // runs after everything that sets texts in this frame

    FIELD(Ref<SceneObject>, leftToRight);
    FIELD(Ref<SceneObject>, rightToLeft);
    FIELD(float, secondsPerCharacter, 0.05f);  // may change during typing
    FIELD(float, fadeTime, 0.3f);
    FIELD(bool, canSkip, true);
    FIELD(bool, unscaled);  // in real time, so also while the game is paused

    void type(const std::string& text);  // starts again if the text is already there
    void show(const std::string& text);  // shows it at once, without events
    void skip();                         // shows the rest at once, if `canSkip` allows it

    int stopsAt = -1;  // pauses typing at this character until it is changed; -1 for none
    bool isStopped() const;

    bool isTyping() const { return typing; }
    /// The fraction of characters typed; exactly 1 once all are visible.
    float progress() const;
    int latest() const { return latest_; }  // the last character that became visible; -1 before the first
    RichText* label() const;                // the one in use
    SceneObject& inUse() const;             // its object

    Event<> onStarted;
    Event<char16_t> onCharacter;  // a newly visible character; not raised for spaces or skipped text
    Event<bool> onShown;          // all text is visible; true after a skip

    void onAfterFrame() override;

private:
    float delta() const;
    struct Fading {
        int character;
        float age;
    };
    void begin(RichText& label, const std::string& text);
    void advance(RichText& label);
    void reveal(RichText& label);
    void finish(bool skipped);
    void fade(RichText& label);

    Ref<SceneObject> driven;  // the object whose label has `written`
    std::string written;
    bool typing = false;
    int text = 0;  // counts texts, to notice when a listener starts a new one
    int latest_ = -1;
    size_t nextWait = 0;
    bool isWaiting = false;
    float due = 0;  // seconds until the next character
    std::vector<Fading> fading;
};

}
