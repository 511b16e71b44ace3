/*
 * Declares the game's smaller actions and checks. An Action works in Run and may be called several
 * times until it is done, while an ActionCheck answers yes or no through CheckCondition. Two of
 * the actions carry text and hand it out through ITranslatable, together with the ID under which
 * its translation is looked up.
 */
#pragma once
#include "vekworks/actionlist/ActionCheck.h"
#include "vekworks/speech/ITranslatable.h"
#include "vekworks/variables/GVar.h"

// The game's own actions that need no page for themselves.
namespace Vek {

class ActionPauseCustom final : public Action {
public:
    ACTION(ActionPauseCustom, Engine, "WaitCustom", "Waits as many seconds as a variable says.")
    VARIABLE(location, variableID, parameterID, variables, variablesConstantID, runtimeVariable);
    FIELD(int, variableNumber);
    FIELD(float, timeToPause);  // without that variable; below 0 for one frame

    float Run() override;
};

// Run splits the translated text at its line breaks and stores one of the lines in the global
// variable var_number. A text of two lines gives one or the other.
class ActionHintRandomSpeech final : public Action, public ITranslatable {
public:
    ACTION(ActionHintRandomSpeech, Dialogue, "Hint Random Speech",
           "Puts one line of a text, any of them, into a variable.")
    FIELD(std::string, line_buffer);
    FIELD(int, var_number);  // a global String
    FIELD(int, lineID_1, -1);

    float Run() override;

    // There is a single text, so the index is ignored. Run looks up the same text, ID and type, so
    // a change here has to be made there too.
    std::string GetTranslatableString(int /*index*/) const override { return line_buffer; }
    int GetTranslationID(int /*index*/) const override { return lineID_1; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Speech; }
};

// Needs a menu called SceneTitle and ends at once without it. The three seconds count from when
// the menu is turned on; its fade-out comes on top.
class ActionSceneTitle final : public Action, public ITranslatable {
public:
    ACTION(ActionSceneTitle, Scene, "Title View", "Shows what a scene is called, for three seconds.")
    FIELD(std::string, sceneTitle);
    FIELD(int, lineID, -1);

    float Run() override;
    // Turns the menu off without a fade, so a skipped list has nothing to wait for.
    void Skip() override;

    std::string GetTranslatableString(int /*index*/) const override { return sceneTitle; }
    int GetTranslationID(int /*index*/) const override { return lineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Speech; }
};

// defineName is compared with the labels of DefineType first and read as a number second, so a
// label wins.
class ActionDefineCheck final : public ActionCheck {
public:
    ACTION(ActionDefineCheck, Custom, "Check define", "Queries whether this is a certain build of the game.")
    FIELD(std::string, defineName);  // ANDROID_BUILD, IOS_BUILD or APPLEARCADE_BUILD

    bool CheckCondition() override;
};

class ActionLeaveCheck final : public ActionCheck {
public:
    ACTION(ActionLeaveCheck, Save, "Check leaving",
           "Saves the game before the player leaves it. Where that fails, it asks whether to leave all the same.")

    bool CheckCondition() override;
};

// Run unloads first and pauses afterwards, for 1.5 seconds unless another time is set. A negative
// time becomes defaultPauseTime.
class ActionUnloadUnusedAssets final : public Action {
public:
    ACTION(ActionUnloadUnusedAssets, Engine, "UnloadUnusedAssets",
           "Gives back the memory of what nothing uses any more.")
    INPUT(float, timeToPause, parameterID, 1.5f);  // seconds

    static std::shared_ptr<ActionUnloadUnusedAssets> CreateNew(float waitTime);

    float Run() override;
};

class ActionControllerVibration final : public Action {
public:
    ACTION(ActionControllerVibration, Custom, "Control Vibration",
           "Lets the pad vibrate, as far as the player wants that.")
    INNER_ENUMERATION(VibrationPreset, Light, Medium, Heavy, Custom)
    FIELD(VibrationPreset, preset, VibrationPreset::Custom);
    FIELD(int, motorIndex);
    FIELD(float, motorLevel);
    FIELD(float, duration);  // seconds, as is the next
    // Passes before the vibration; at 0 or below the first call already starts it.
    FIELD(float, delay);

    float Run() override;
};

// ---- What other machines do. Here they do nothing.

class ActionSaveMemory final : public Action {
public:
    ACTION(ActionSaveMemory, Save, "Save Memory", "Does nothing on this machine.")
    FIELD(std::string, saveFileName);
    // Ends on the first call, so the list goes straight on.
    float Run() override { return Done(); }
};

class ActionSNSGlass final : public Action {
public:
    ACTION(ActionSNSGlass, Custom, "SNS Glass", "Does nothing on this machine.")
};

}

// Stands outside Vek, unlike the actions above, so names from there need the prefix or the alias
// below.
class ActionPS5StartActivity final : public Vek::Action {
    using ActionCategory = Vek::ActionCategory;

public:
    ACTION(ActionPS5StartActivity, Custom, "PS5 startActivity", "Does nothing on this machine.")
    FIELD(std::string, activityId);
};

class ActionPS5EndActivity final : public Vek::Action {
    using ActionCategory = Vek::ActionCategory;

public:
    ACTION(ActionPS5EndActivity, Custom, "PS5 endActivity", "Does nothing on this machine.")
    FIELD(std::string, activityId);
};

/// Skipped, it leaves the variable as it is.
class ActionWaitForLocalVar final : public Vek::Action {
    using ActionCategory = Vek::ActionCategory;

public:
    ACTION(ActionWaitForLocalVar, Custom, "Wait for Local Bool variable",
           "Waits until a variable of the scene is true.")
    FIELD(int, variableID);

    // Holds the list while the variable is a Boolean that is false, and reads it again on each
    // call.
    float Run() override;
};
