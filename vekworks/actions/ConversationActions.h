#pragma once
#include <algorithm>

#include "vekworks/actionlist/Action.h"
#include "vekworks/core/ITranslatable.h"

// Actions that start and end conversations and change their options.
namespace Vek {

class Conversation;
class Menu;
class MenuDialogList;

/// Shows the options of a conversation. The list ends here, unless one of these is set:
///
/// - `overrideOptions`: each option has its own ending of this action, so the list continues where the choice
///   leads.
/// - `willWait`: the list continues with the first ending once the conversation is over, unless the settings allow
///   gameplay during conversations.
class ActionConversation final : public Action {
public:
    ACTION(ActionConversation, Dialogue, "Start conversation",
           "Enters Conversation mode, and displays the available dialogue options in a specified conversation.")
    OBJECT(Conversation, conversation, constantID, parameterID, runtimeConversation);
    FIELD(std::vector<int>, overrideOptionSocketIDs);  // for each ending, the ID of its option
    FIELD(bool, overrideOptions);
    FIELD(bool, setElement);  // show them in a menu element, a MenuDialogList
    TEXT(menuName, menuParameterID, runtimeMenuName);
    TEXT(containerElementName, elementParameterID, runtimeElementName);
    FIELD(int, numSockets);  // number of endings; ignored if there are more `endings`
    FACTORY(CreateNew, conversation)

    int NumSockets() const override { return std::max(numSockets, int(endings.size())); }
    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    int GetNextOutputIndex() override;

    /// Matches the endings to the conversation's options, in the same order. A new option gets an ending that stops
    /// the list.
    void UpdateSocketIDs(const Conversation& conversation);
    /// Where the list goes on with the option of this index.
    ActionEnd EndingFor(const Conversation& conversation, int option);

private:
    void AssignElement();

    Engine::Ref<Menu> runtimeMenu;
    Engine::Ref<MenuDialogList> runtimeDialogList;
};

class ActionDialogueEndConversation final : public Action {
public:
    ACTION(ActionDialogueEndConversation, Dialogue, "End Conversation", "Ends the conversation that is active.")
    float Run() override;
    bool IsOnlyWaiting() const override { return isRunning; }
};

ENUMERATION(SwitchType, On, Off, OnForever, OffForever)

class ActionDialogOption final : public Action {
public:
    ACTION(ActionDialogOption, Dialogue, "Toggle option",
           "Sets the display of a dialogue option. Can hide, show, and lock options.")
    FIELD(SwitchType, switchType, SwitchType::On);
    FIELD(int, optionNumber);  // its ID - 1
    FIELD(int, constantID);
    FIELD(Engine::Ref<Conversation>, linkedConversation);

    static std::shared_ptr<ActionDialogOption> CreateNew(Conversation* conversation, int dialogueOptionID,
                                                         SwitchType switchType);
    void AssignValues() override;
    float Run() override;

private:
    Engine::Ref<Conversation> runtimeLinkedConversation;
};

class ActionDialogOptionRename final : public Action, public ITranslatable {
public:
    ACTION(ActionDialogOptionRename, Dialogue, "Rename option", "Renames the label of a dialogue option.")
    FIELD(int, optionID);
    FIELD(std::string, newLabel);
    FIELD(int, lineID, -1);  // of the label's translations
    FIELD(int, constantID);
    FIELD(Engine::Ref<Conversation>, linkedConversation);
    FACTORY(CreateNew, linkedConversation, optionID, newLabel, lineID)

    std::string GetTranslatableString(int /*index*/) const override { return newLabel; }
    int GetTranslationID(int /*index*/) const override { return lineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::DialogueOption; }

    void AssignValues() override;
    float Run() override;

private:
    Engine::Ref<Conversation> runtimeLinkedConversation;
};

}
