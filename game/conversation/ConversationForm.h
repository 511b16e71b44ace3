#pragma once
#include <string>
#include <vector>

#include "engine/frame/Routine.h"
#include "engine/scene/SceneObject.h"
#include "game/conversation/TalkCourse.h"

namespace Vek {
class Menu;
}
class ConversationManager_Modify;

/// One of the ways in which the menu "Conversation" shows a talk. Its fields are authored as those of the menu.
class ConversationForm {
public:
    explicit ConversationForm(ConversationManager_Modify& menu) : menu(menu) {}
    virtual ~ConversationForm() = default;

    virtual Engine::SceneObject* Panel() const = 0;
    virtual void Wire() = 0;  // its buttons, once
    /// Shows the options. False if nothing is left to ask; throws if they have a mistake that keeps them from being shown.
    /// `before` is where this talk stood until now.
    virtual bool Fill(Vek::Conversation& conversation, TalkStage before) = 0;
    /// Shows what else belongs to it, in the player's language.
    virtual void SetDisplay() {}
    /// The last step before it fades in.
    virtual Engine::Routine Arrange() { co_return; }
    /// A menu turns off, maybe its own.
    virtual void Leave(const Vek::Menu& /*closed*/) {}
    /// Whether it offers the notebook and the log, if the player has them.
    virtual bool HasNotebook() const { return false; }
    /// Then the menu's cue is heard only with the glasses on.
    virtual bool HasOwnOpeningCue() const { return false; }

protected:
    static std::vector<ConversationOption> ShownOptions(Vek::Conversation& conversation);
    static std::string TextOf(const char* variable);  // in the player's language

    ConversationManager_Modify& menu;
};
