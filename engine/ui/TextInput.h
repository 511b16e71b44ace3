#pragma once
#include "engine/text/Label.h"
#include "engine/ui/Selectable.h"

namespace Engine {

/// A line to write in: with a keyboard, with the one that a phone slides in, or with a pad, whose up and down
/// change the last letter while right and left add and take one.
class TextInput : public Selectable, public ClickTarget, public SubmitTarget {
public:
    COMPONENT(TextInput)
    INNER_ENUMERATION(Kind, Any, LettersAndDigits, Digits)

    FIELD(std::string, text);  // what is written into it shows, and tells nobody
    FIELD(Kind, kind, Kind::Any);
    FIELD(int, limit, 0);              // characters; 0 for none
    FIELD(Ref<Label>, label);          // that shows the text
    FIELD(Ref<Graphic>, placeholder);  // seen while there is none
    FIELD(Ref<Graphic>, caret);        // seen behind the text while it is written in

    Event<const std::string&> onChanged;
    Event<const std::string&> onEnded;  // writing is over

    /// What of the text may stand in a line of that kind.
    static std::string allowed(const std::string& written, Kind kind, int limit);

    void begin();
    void end();
    bool isWriting() const { return writing; }

    void show(bool groupsInteractable) override;
    void onPointerClick(PointerEvent& event) override;
    void onSubmit() override;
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
