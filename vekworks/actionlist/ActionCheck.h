#pragma once
#include "vekworks/actionlist/Action.h"

namespace Vek {

/// An action with two endings: the first is followed if its condition holds, the second if it doesn't. Without
/// `endings` the list continues in the first case and stops in the second.
class ActionCheck : public Action {
public:
    OBJECT_CLASS(ActionCheck)

    // Used if the action has no `endings`.
    FIELD(ResultAction, resultActionTrue, ResultAction::Continue);
    FIELD(int, skipActionTrue, -1);
    FIELD(Engine::Ref<Action>, skipActionTrueActual);
    FIELD(Engine::Ref<Cutscene>, linkedCutsceneTrue);
    FIELD(Engine::Ref<ActionListAsset>, linkedAssetTrue);
    FIELD(ResultAction, resultActionFail, ResultAction::Stop);
    FIELD(int, skipActionFail, -1);
    FIELD(Engine::Ref<Action>, skipActionFailActual);
    FIELD(Engine::Ref<Cutscene>, linkedCutsceneFail);
    FIELD(Engine::Ref<ActionListAsset>, linkedAssetFail);

    int NumSockets() const override { return 2; }
    int GetNextOutputIndex() override { return CheckCondition() ? 0 : 1; }
    void Upgrade() override;

    virtual bool CheckCondition() { return false; }
    bool OnlyReads() const override { return true; }

    using Action::SetOutputs;
    void SetOutputs(const ActionEnd& actionEndOnPass, const ActionEnd& actionEndOnFail) {
        endings = {actionEndOnPass, actionEndOnFail};
    }
};

/// An action with any number of endings.
class ActionCheckMultiple : public Action {
public:
    OBJECT_CLASS(ActionCheckMultiple)
    FIELD(int, numSockets, 2);
    int NumSockets() const override { return numSockets; }
};

}
