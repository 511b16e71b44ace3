#pragma once
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

/// The global variables that the game uses, by id, each named after its label. They are defined in the variables
/// manager.
namespace Variable {

constexpr int Choice = 1;        // used as the end of a local variable's name: Door_3
constexpr int QuestCounter = 4;  // progress of the quest, as text
constexpr int QuestIsDone = 5;
constexpr int QuestID = 6;  // the current objective; -1 for none
constexpr int PhoneRings = 7;
constexpr int ScatteredText = 8;
constexpr int ConversationSNSButton = 10;  // shown in conversations
constexpr int HasDocuments = 13;
constexpr int HasGlasses = 14;
constexpr int HasDocumentMenu = 15;
constexpr int HeadLight = 16;
constexpr int HandLight = 17;
constexpr int SenseArrow = 18;
constexpr int DocumentArrow = 20;
constexpr int DocumentsIntroduced = 21;
constexpr int TutorialSenseSeen = 22;
constexpr int TutorialSenseBegun = 23;        // the first part of the tutorial is over
constexpr int ConversationQuestionFlag = 24;  // for the next conversation; see also 30, 35 and 39
constexpr int Episode = 27;
constexpr int ConversationSentenceFlag = 30;
constexpr int WasReadBefore = 33;            // about the post, option or chapter picked last
constexpr int ItemDetails = 34;              // what the menu "ItemGet" shows
constexpr int ConversationNumlockFlag = 35;  // the picture of the number lock
constexpr int TutorialTodoView = 36;
constexpr int TutorialSNSView = 37;
constexpr int TutorialSNSGlassView = 38;
constexpr int ConversationSystemWindowFlag = 39;
constexpr int RescueSlot = 41;
constexpr int WasLaunched = 43;
constexpr int WasSaved = 44;
constexpr int LargeSubtitles = 51;
constexpr int HasLibrary = 52;
constexpr int OuterDesign = 54;     // what fills the screen beside the picture
constexpr int PostHidesWords = 82;  // the post picked last, from who doesn't look through the glasses

}

/// Reads a flag by id, including variables linked to something else.
inline bool IsSet(int variable) {
    return Vek::GlobalVariables::GetBooleanValue(variable, true);
}
inline void SetFlag(int variable, bool isOn) {
    Vek::GlobalVariables::SetBooleanValue(variable, isOn, true);
}

/// Its objective's id; -1 for none.
inline int CurrentQuest() {
    return Vek::GlobalVariables::GetIntegerValue(Variable::QuestID, true);
}

/// By label. If there is no such variable, the result is false or 0. Only with `synchronise` is a link read first.
inline bool IsSet(const std::string& label, bool synchronise = false) {
    return Vek::GVar::ValueOf<bool>(Vek::GlobalVariables::GetVariable(label, synchronise),
                                    &Vek::GVar::BooleanValue);
}
/// Returns false if there is no such flag.
inline bool SetFlag(const std::string& label, bool isOn) {
    Vek::GVar* variable = Vek::GlobalVariables::GetVariable(label);
    if (!variable) return false;
    variable->setBooleanValue(isOn);
    variable->Upload();
    return true;
}
inline int NumberOf(const std::string& label) {
    return Vek::GVar::ValueOf<int>(Vek::GlobalVariables::GetVariable(label), &Vek::GVar::IntegerValue);
}

/// The next conversation is shown in the usual way again. Another one may have set its own message already.
inline void ForgetQuestion(bool withMessage) {
    using Vek::GlobalVariables;
    for (const int id : {Variable::ConversationQuestionFlag, Variable::ConversationSentenceFlag,
                         Variable::ConversationSystemWindowFlag})
        if (GlobalVariables::GetVariable(id) && (withMessage || id != Variable::ConversationSystemWindowFlag))
            SetFlag(id, false);
    if (GlobalVariables::GetVariable(Variable::ConversationNumlockFlag))
        GlobalVariables::SetIntegerValue(Variable::ConversationNumlockFlag, 0, true);
}

/// Gives the player Mara's documents, their menu and the glasses, when starting in the middle of the story.
inline void GiveWhatMaraCarries() {
    for (const int has : {Variable::HasDocuments, Variable::HasGlasses, Variable::HasDocumentMenu})
        SetFlag(has, true);
}
