#pragma once
#include <string_view>

#include "vekworks/actionlist/Action.h"

// Actions on the options screen. The title uses another menu for it than the scenes do.
namespace Vek {

class ActionOptionOpen final : public Action {
public:
    ACTION(ActionOptionOpen, Menu, "Open OptionsMenu", "Opens the options.")
    // These have no effect
    FIELD(int, constantID);
    FIELD(int, parameterID, -1);
    FIELD(bool, isPlayer);
    FIELD(int, playerID, -1);

    static constexpr const char* GetTitleOptionTitle() { return "Options_Title_Mobile"; }
    static constexpr const char* GetIngameOptionTitle() { return "Options_InGame_Mobile"; }
    static bool IsTitleOptionTitle(std::string_view title);
    static bool IsIngameOptionTitle(std::string_view title);
    static bool IsAnyOptionTitle(std::string_view title);

    float Run() override;
};

class ActionOptionClose final : public Action {
public:
    ACTION(ActionOptionClose, Menu, "Close OptionsMenu", "Closes the options menu that is open.")
    FIELD(bool, doFade);

    float Run() override;
};

class ActionOptionSave final : public Action {
public:
    ACTION(ActionOptionSave, Save, "Save Option", "Saves the player's options.")
    FIELD(int, index);  // has no effect, like the next one
    FIELD(int, indexParameterID, -1);

    float Run() override;
};

}
