#pragma once
#include <string>

#include "engine/motion/Tween.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroups.h"

class ConversationSentenceButton;

/// What lies in a blank: a slip of paper with the word, or a sign that there is none. The blank becomes as wide as its word, so
/// that the sentence stays readable. The fields are authored as those of the blank.
class ConversationSentenceSlip {
public:
    explicit ConversationSentenceSlip(ConversationSentenceButton& blank) : blank(blank) {}
    FIELD(Engine::Ref<Engine::SceneObject>, emptySign);  // shown while the blank is empty
    FIELD(Engine::Ref<Engine::RectTransform>, slip);     // otherwise shown, with the word on it
    FIELD(float, wordMargin, 40);                        // on both sides of a word
    FIELD(Engine::Ref<Engine::HorizontalLayout>, row);   // contains the blank and the texts beside it

    void Remember();  // how everything is authored
    void SetWord(const std::string& word, Engine::Label* label);
    void GlideFrom(const Engine::RectTransform& place);  // brings it from where it lay
    void Arrive() const { gliding.complete(); }          // at once
    void Lift() const;                                   // leaves the blank as if it were empty
    void KeepRoom() const;                               // in each frame

private:
    ConversationSentenceButton& blank;
    float emptyWidth = -1, spacing = 0;  // as authored
    float width = -1;                    // of the blank, for its word
    Engine::Tween gliding;
};
