/*
 * Declares bare component types for code that needs little more than their names; only the focus
 * has a state, the flag isSelecting. They must not meet the full headers, such as
 * ConversationSentenceLine.h, in one source file, as a class would then be defined twice.
 */
#pragma once
#include "engine/text/Label.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroups.h"

class ConversationSentenceLine : public Engine::Component {
public:
    COMPONENT(ConversationSentenceLine)
};
class ConversationSentenceFocus : public Engine::Component {
public:
    COMPONENT(ConversationSentenceFocus)
    bool isSelecting = false;  // the pool of words is live
    bool IsSelecting() const { return isSelecting; }
    // Does nothing here: isSelecting keeps its value.
    void OnSentence() {}
};
class ConversationSentenceSelectButton : public Engine::Component {
public:
    COMPONENT(ConversationSentenceSelectButton)
};
class ConversationSentenceSelectPanel : public Engine::Component {
public:
    COMPONENT(ConversationSentenceSelectPanel)
};
