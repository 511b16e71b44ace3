#pragma once
#include "vekworks/actionlist/ActionCheck.h"

// Actions that depend on the platform the game was built for. Those for other platforms do nothing here.
namespace Vek {

class ActionDefineCheck final : public ActionCheck {
public:
    ACTION(ActionDefineCheck, Custom, "Check define", "Checks whether the game was built for a certain platform.")
    FIELD(std::string, defineName);  // ANDROID_BUILD, IOS_BUILD or APPLEARCADE_BUILD, or its number

    bool CheckCondition() override;
};

class ActionSaveMemory final : public Action {
public:
    ACTION(ActionSaveMemory, Save, "Save Memory", "Does nothing on this machine.")
    FIELD(std::string, saveFileName);
    float Run() override { return Done(); }
};

class ActionSNSGlass final : public Action {
public:
    ACTION(ActionSNSGlass, Custom, "SNS Glass", "Does nothing on this machine.")
};

}

class ActionPS5StartActivity final : public Vek::Action {
public:
    ACTION(ActionPS5StartActivity, Custom, "PS5 startActivity", "Does nothing on this machine.")
    FIELD(std::string, activityId);
};

class ActionPS5EndActivity final : public Vek::Action {
public:
    ACTION(ActionPS5EndActivity, Custom, "PS5 endActivity", "Does nothing on this machine.")
    FIELD(std::string, activityId);
};
