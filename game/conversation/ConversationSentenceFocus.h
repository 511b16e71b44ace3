#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"

class ConversationBlanks;
class ConversationSentenceLine;
class ConversationSentenceSelectPanel;
class ConversationSentenceSubmit;

/// Decides which part of the panel is active: the lines, or the word pool for one of them. Inactive parts are
/// covered. While the pool is active, a tap on another line changes to that line, and one beside the words closes the
/// pool. So does a push on its front, and a pull opens it. After a word it stays open for the next line that wants one.
class ConversationSentenceFocus : public Engine::Component, public Engine::ClickTarget, public Engine::DragTarget {
public:
    COMPONENT(ConversationSentenceFocus)
    FIELD(Engine::Ref<ConversationSentenceSelectPanel>, _conversationSentenceSelectPanel);
    FIELD(Engine::Ref<ConversationSentenceSubmit>, _sentenceSubmit);
    FIELD(Engine::Ref<Engine::Button>, _returnSentenceButton);  // returns from the pool to the lines
    FIELD(Engine::Ref<Engine::SceneObject>, _selectCover);  // covers the pool; as a button, it opens and closes it
    FIELD(Engine::Ref<Engine::SceneObject>, _submitCover);
    FIELD(Engine::Ref<Engine::CanvasGroup>, submit);                        // both; goes once the answer was right
    FIELD(std::vector<Engine::Ref<Engine::SceneObject>>, _sentenceCovers);  // one per line
    /// Has no effect: the menu lists them.
    FIELD(std::vector<Engine::Ref<ConversationSentenceLine>>, _sentenceLines);
    FIELD(Engine::Ref<Engine::RectTransform>, drawer);  // contains the pool
    FIELD(float, drawerDepth);                          // how far it comes down while the pool is active
    FIELD(Engine::Ref<Engine::CanvasGroup>, words);     // not to shine through the paper while the drawer is closed

    /// Leaves the panel. With keys and pads, it is hidden while its button would only close the pool.
    FIELD(Engine::Ref<Engine::CanvasGroup>, leave);

    const ConversationBlanks* blanks = nullptr;  // of the menu

    void Init();  // starts with the lines, and with nothing to submit
    void OnSentence() { ReturnToLines(false); }
    void OnSelect(int index, bool isNg);  // opens the pool for a line; isNg: its word has been marked as wrong
    /// A word was put in. For a finger, the pool goes on to the next line that wants one, instead of returning to the lines.
    void OnWord();
    void Shut();  // as by a push on the pool's front
    bool IsSelecting() const { return isSelecting; }
    /// The pool is active for this one, or was last.
    ConversationSentenceLine* SelectedLine() const { return selectedLine; }
    const ConversationSentenceLine* NextLineToFill() const;  // null if no other one wants a word
    bool ChangeTo(const ConversationSentenceLine& line);     // false if the pool isn't active for it then
    /// A word was dragged from one line to another, or back into the pool if `to` is null. It is at `place` now.
    void Move(ConversationSentenceLine& from, ConversationSentenceLine* to, const Engine::RectTransform& place);

    void onCreated() override;
    void onStart() override;
    void onFrame() override;
    void onPointerClick(Engine::PointerEvent& event) override;
    void onDragPossible(Engine::PointerEvent& event) override;
    void onDragStart(Engine::PointerEvent& event) override;
    void onDrag(Engine::PointerEvent& /*event*/) override {}

private:
    void AllowSubmit() const;   // of a finished sentence
    void CoverTheRest() const;  // all but the active part
    void ReturnToLines(bool staysOpen);
    void PointOutEmptyBlanks() const;
    void SlideDrawer(bool isOpen);
    void UseDrawer();
    void Touch(const ConversationSentenceLine& line);  // while the pool is active

    bool isSelecting = false;  // the pool is active
    Engine::Ref<ConversationSentenceLine> selectedLine;
    bool isCorrecting = false;  // the word there is wrong, so the next wrong one follows
    float drawerTop = 0;        // while it is closed
    Engine::Tween sliding;
};
