/*
 * Shows the least that each kind of action must override: Run for a plain one, CheckCondition for
 * a check, GetNextOutputIndex for one with several outputs.
 */
#pragma once
#include "engine/core/Random.h"
#include "vekworks/actionlist/ActionCheck.h"

// Empty actions to copy when writing a new one.
namespace Vek {

class ActionTemplate final : public Action {
public:
    ACTION(ActionTemplate, Custom, "Template", "This is a blank Action template.")

    float Run() override { return isRunning ? Done() : Again(); }
};

class ActionCheckTemplate final : public ActionCheck {
public:
    ACTION(ActionCheckTemplate, Custom, "Check template", "This is a blank 'Check' Action template.")

    bool CheckCondition() override { return false; }
};

class ActionCheckMultipleTemplate final : public ActionCheckMultiple {
public:
    ACTION(ActionCheckMultipleTemplate, Custom, "Check multiple template",
           "This is a blank 'Check multiple' Action template.")
    ActionCheckMultipleTemplate() { numSockets = 3; }

    // Draws from numSockets, which the constructor sets to 3, so a copy with another count needs
    // no change here.
    int GetNextOutputIndex() override { return Engine::Random::range(0, numSockets); }
};

}
