#pragma once

namespace Vek {

class ActionList;
class ActionListManager;

/// Runs the scene's list for changed variables when the player gets control. What it changes by itself or by the lists that
/// it leads to doesn't count, otherwise it would run forever.
class ChangedVariables {
public:
    void Note(const ActionList* by);
    void RunList(const ActionListManager& lists);
    void Forget() { areChanged = false; }
    void OnGameplay() { isAnswering = false; }

private:
    bool areChanged = false;
    bool isAnswering = false;  // the list keeps the player from control
};

}
