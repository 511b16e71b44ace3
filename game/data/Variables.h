#pragma once
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

/// The global variables that the game reads or sets by their numbers. The variables manager of its content defines
/// them.
namespace Variable {

constexpr int Choice = 1;        // ends the name of a local variable: Door_3
constexpr int QuestCounter = 4;  // how much of it is found, as a text
constexpr int QuestIsDone = 5;
constexpr int QuestID = 6;  // the present objective; -1 for none
constexpr int PhoneRings = 7;
constexpr int ScatteredText = 8;
constexpr int NetworkButton = 10;  // in conversations
constexpr int HasDocuments = 13;
constexpr int HasGlasses = 14;
constexpr int HasDocumentMenu = 15;
constexpr int HeadLight = 16;
constexpr int HandLight = 17;
constexpr int GlassesArrow = 18;
constexpr int DocumentsArrow = 20;
constexpr int DocumentsIntroduced = 21;
constexpr int GlassesTutorialSeen = 22;
constexpr int GlassesTutorialBegun = 23;  // its first part is over
constexpr int AsksQuestion = 24;          // the next conversation; so do 30, 35 and 39 in their ways
constexpr int Episode = 27;
constexpr int AsksSentence = 30;
constexpr int WasReadBefore = 33;  // the post or choice picked last
constexpr int ItemDetails = 34;    // shown by the menu "ItemGet"
constexpr int AsksNumber = 35;     // the picture of its lock
constexpr int TodoTutorial = 36;
constexpr int PostTutorial = 37;
constexpr int PostGlassesTutorial = 38;
constexpr int ShowsSystemWindow = 39;
constexpr int RescueSlot = 41;
constexpr int WasLaunched = 43;
constexpr int WasSaved = 44;
constexpr int LargeSubtitles = 51;
constexpr int HasLibrary = 52;
constexpr int OuterDesign = 54;  // what fills a screen beside the picture

}

/// A flag by its number, together with what it is linked to.
inline bool IsSet(int variable) {
    return Vek::GlobalVariables::GetBooleanValue(variable, true);
}
inline void SetFlag(int variable, bool isOn) {
    Vek::GlobalVariables::SetBooleanValue(variable, isOn, true);
}

/// By their labels; one that is missing is off, or 0.
inline bool IsSet(const std::string& label, bool synchronise = false) {
    return Vek::GVar::ValueOf<bool>(Vek::GlobalVariables::GetVariable(label, synchronise),
                                    &Vek::GVar::BooleanValue);
}
/// Says whether there is such a flag.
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

/// Her documents, their menu and the glasses, for who begins in the middle.
inline void GiveWhatMaraCarries() {
    for (const int has : {Variable::HasDocuments, Variable::HasGlasses, Variable::HasDocumentMenu})
        SetFlag(has, true);
}
