#pragma once
#include "engine/scene/SceneObject.h"
#include "engine/text/RichText.h"

namespace Engine {

/// Types whatever text its label is given, letter by letter. The text is laid out once and only revealed, so no
/// letter changes its place. <waitfor=1> makes it wait, and what stands between {fade} and {/fade} fades in.
///
/// By default it drives the label of its own object. One above a pair of labels, for languages that are read from
/// the left and from the right, drives the one that is switched on.
class Typewriter : public Component {
public:
    COMPONENT(Typewriter)
    static constexpr int order = 1000;  // sees what everyone else has written in this frame

    FIELD(Ref<SceneObject>, leftToRight);
    FIELD(Ref<SceneObject>, rightToLeft);
    FIELD(float, secondsPerCharacter, 0.05f);  // may change while it types
    FIELD(float, fadeTime, 0.3f);
    FIELD(bool, canSkip, true);
    FIELD(bool, unscaled);  // types in real time, also while the game is paused

    void type(const std::string& text);  // also a text that stands there already
    void show(const std::string& text);  // all at once, without events
    void skip();                         // shows the rest at once

    int stopsAt = -1;  // types no further than to this character, until it is told to; -1 for no stop
    bool isStopped() const;

    bool isTyping() const { return typing; }
    /// Typed characters of all there are; exactly 1 once all are shown.
    float progress() const;
    int latest() const { return latest_; }  // the character that became visible last; -1 before the first
    RichText* label() const;                // the one in use
    SceneObject& inUse() const;             // its object

    Event<> onStarted;
    Event<char16_t> onCharacter;  // newly visible; none for spaces, nor for what a skip shows
    Event<bool> onShown;          // all of it; true after a skip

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

    Ref<SceneObject> driven;  // whose label has `written`
    std::string written;
    bool typing = false;
    int text = 0;  // counts texts, to notice a new one begun by a listener
    int latest_ = -1;
    size_t nextWait = 0;
    bool isWaiting = false;
    float due = 0;  // seconds until the next character
    std::vector<Fading> fading;
};

}
