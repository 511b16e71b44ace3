#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"

namespace Engine {

/// A one-line text field for a keyboard, an on-screen keyboard or a gamepad: up and down change the last letter,
/// right and left add and remove one.
class TextInput : public Selectable, public ClickTarget, public SubmitTarget, public CancelTarget {
public:
    COMPONENT(TextInput)
    INNER_ENUMERATION(Kind, Any, LettersAndDigits, Digits)

    FIELD(std::string, text);  // setting it updates the display without an event, also while the player writes
    FIELD(Kind, kind, Kind::Any);
    FIELD(int, limit, 0);              // of characters; 0 for none
    FIELD(Ref<Label>, label);          // shows the text
    FIELD(Ref<Graphic>, placeholder);  // visible while there is no text
    FIELD(Ref<Graphic>, caret);        // shown after the text while editing

    Event<const std::string&> onChanged;
    Event<const std::string&> onEnded;  // editing is over

    /// Removes what a field of that kind doesn't allow.
    static std::string allowed(const std::string& written, Kind kind, int limit);

    void begin();
    void end();
    bool isWriting() const { return writing; }

    void show(bool groupsInteractable) override;
    void onPointerClick(PointerEvent& event) override;
    void onSubmit() override;
    void onCancel() override;
    void onMove(Direction direction) override;
    void onWhileSelected() override;
    void onDeselected() override { end(); }
    void onDisabled() override;

private:
    void take(const std::string& written);
    void placeCaret();

    bool writing = false;
    int64_t endFrame = 0;
};

}
