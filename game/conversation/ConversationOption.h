#pragma once
#include <functional>
#include <string>

#include "engine/core/Ref.h"

namespace Vek {
class ButtonDialog;
class Conversation;
}

/// A safe reference to one option of a conversation, for views that keep it. Meanwhile the conversation may have
/// ended, or its options may have been reordered.
class ConversationOption {
public:
    ConversationOption() = default;
    ConversationOption(Vek::Conversation& conversation, const Vek::ButtonDialog& option);

    Vek::ButtonDialog* get() const;  // null once it is gone
    explicit operator bool() const { return get() != nullptr; }

    /// In the player's language.
    std::string Label() const;
    bool IsOffered() const;  // its conversation is waiting for an answer
    /// Calls this at once or, if another list has begun, behind that. Never if the conversation is over by then, or if that
    /// list is an answer itself.
    void WhenOffered(Engine::Object& owner, std::function<void()> call) const;
    bool IsDefault() const;  // of its conversation
    bool HasBeenChosen() const;
    void MarkAsChosen() const;
    /// Marks the option as picked although its list will start only in a moment. Until then, time limits are
    /// suspended.
    void Hold() const;
    /// The same, for a right answer. It is saved at once.
    void Decide() const;
    /// Adds it to the speech log, as a line of the player.
    void Say() const;
    /// Runs its list; the conversation stays open.
    void Run() const;
    bool IsRunning() const;

private:
    bool IsAsked() const;  // also while another list runs

    Engine::Ref<Vek::Conversation> conversation;
    int ID = 0;
};
