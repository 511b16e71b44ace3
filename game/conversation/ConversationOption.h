#pragma once
#include <string>

#include "engine/core/Ref.h"

namespace Vek {
class ButtonDialog;
class Conversation;
}

/// One of a conversation's options, for views that keep it. By the time they need it the conversation may be gone,
/// or its options may stand in another order.
class ConversationOption {
public:
    ConversationOption() = default;
    ConversationOption(Vek::Conversation& conversation, const Vek::ButtonDialog& option);

    Vek::ButtonDialog* get() const;  // none once it is gone
    explicit operator bool() const { return get() != nullptr; }

    /// As players read it.
    std::string Label() const;
    bool IsOffered() const;  // its conversation waits for an answer
    bool HasBeenChosen() const;
    void MarkAsChosen() const;
    /// It is picked, though its list begins only in a moment: until then no time runs out.
    void Hold() const;
    /// Begins its list; the conversation stays on.
    void Run() const;
    bool IsRunning() const;

private:
    Engine::Ref<Vek::Conversation> conversation;
    int ID = 0;
};
