#pragma once
#include "engine/text/Typewriter.h"
#include "engine/ui/CanvasGroup.h"

/// Keeps typed text readable over any picture by drawing dark boxes behind it: one per line, growing with the typed
/// text, or a single one behind the whole text.
class TypewriterSubtitles : public Engine::Component {
public:
    COMPONENT(TypewriterSubtitles)
    static constexpr int order = Engine::Typewriter::order + 1;

    FIELD(float, padding, 5);
    FIELD(bool, isCharacterShownVisible, true);             // boxes per line, which grow
    FIELD(Engine::Ref<Engine::RectTransform>, nextCursor);  // moves to the side of the single box

    void OnTypeWriterStart();  // creates the single box
    /// Creates the boxes of the lines, at full width unless they grow. Can be called from data.
    void OnTypeWriterStart2();
    void OnCharacterVisible(char16_t c);
    void OnTextShowd(bool skip);

    void onStart() override;
    void onAfterFrame() override;
    void onEnabled() override { ShowBoxes(true); }
    void onDisabled() override { ShowBoxes(false); }
    void onDestroyed() override { RemoveBoxes(); }

private:
    /// Both corners in the text's own space.
    struct TypewriterSubtitlesBackground {
        Engine::Vector2 bottomLeft, topRight;
        Engine::Ref<Engine::RectTransform> image;
    };

    void OnTyping();
    void RemoveBoxes();
    void ShowBoxes(bool on);
    /// `corner` is the bottom left one, or the bottom right.
    Engine::RectTransform& AddBox(Engine::Vector2 corner, Engine::Vector2 size, bool fromRight = false);
    void AddWholeBox(Engine::RichText& text);
    void FindLines(const Engine::RichText& text);

    Engine::Ref<Engine::Typewriter> animator;
    std::vector<TypewriterSubtitlesBackground> images;
    Engine::Ref<Engine::RectTransform> whole;
};
