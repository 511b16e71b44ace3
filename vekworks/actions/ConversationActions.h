#pragma once
#include <algorithm>

#include "vekworks/actionlist/Action.h"
#include "vekworks/speech/ITranslatable.h"

// Actions that begin and end conversations, and change what can be said in them.
namespace Vek {

class Conversation;
class Menu;
class MenuDialogList;

/// Shows what can be said. The list ends here, and can go on in one of two ways:
///
/// - With `overrideOptions` each option is an ending of the action, so what is picked decides where the list goes on.
/// - With `willWait` the list goes on with the first ending once the conversation is over, unless the settings allow
///   gameplay during conversations.
class ActionConversation final : public Action {
public:
    ACTION(ActionConversation, Dialogue, "Start conversation",
           "Enters Conversation mode, and displays the available dialogue options in a specified conversation.")
    OBJECT(Conversation, conversation, constantID, parameterID, runtimeConversation);
    FIELD(std::vector<int>, overrideOptionSocketIDs);  // for each ending, the ID of its option
    FIELD(bool, overrideOptions);
    FIELD(bool, setElement);  // shows them in an element of a menu, a MenuDialogList
    TEXT(menuName, menuParameterID, runtimeMenuName);
    TEXT(containerElementName, elementParameterID, runtimeElementName);
    FIELD(int, numSockets);  // of its endings; those that are there count anyway
    FACTORY(CreateNew, conversation)

    int NumSockets() const override { return std::max(numSockets, int(endings.size())); }
    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    int GetNextOutputIndex() override;

    /// Gives each option of the conversation its ending, in the order of the options. One that is new stops the
    /// list.
    void UpdateSocketIDs(const Conversation& conversation);

private:
    void FindElement();

    Engine::Ref<Menu> runtimeMenu;
    Engine::Ref<MenuDialogList> runtimeDialogList;
};

class ActionDialogueEndConversation final : public Action {
public:
    ACTION(ActionDialogueEndConversation, Dialogue, "End Conversation", "Ends the conversation that is active.")
    float Run() override;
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
