#pragma once

// An action is one step of an action list: a class that authors put into a list by name,
//
//     {"class": "ActionVolume", "soundObject": "Radio", "newRelativeVolume": 0.2, "changeTime": 3}
//
// and that reads like this:
//
//     class ActionVolume final : public Action {
//     public:
//         ACTION(ActionVolume, Sound, "Change volume", "Alters the 'relative volume' of any Sound object.")
//         OBJECT(Sound, soundObject, constantID, parameterID, runtimeSoundObject);
//         INPUT(float, newRelativeVolume, newRelativeVolumeParameterID, 1);
//         INPUT(float, changeTime, changeTimeParameterID);
//         FACTORY(CreateNew, soundObject, newRelativeVolume, changeTime, willWait)
//
//         float Run() override;
//     };
//
//     float ActionVolume::Run() {
//         if (isRunning) return Done();
//         if (!runtimeSoundObject) return 0;
//         runtimeSoundObject->ChangeRelativeVolume(newRelativeVolume, changeTime);
//         return willWait && changeTime > 0 ? Again(changeTime) : 0;
//     }
//
// ACTION       the class, its category, title and help text.
// FIELD        something the author sets (engine/core/Field.h).
// INPUT, ITEM, DOCUMENT, TEXT, OBJECT, OR_PLAYER, VARIABLE
//              the same, but a parameter of the list can supply the value (ActionInputs.h).
// FACTORY      a static function that creates such an action in code, with these fields as its arguments.
//
// What the list does with an action, in this order:
//   1. AssignParentList, AssignValues, Upgrade. The inputs are resolved here. To resolve more than those, override
//      AssignValues(parameters) and call Action::AssignValues(parameters) first, then an `Assign…` of those below.
//   2. Run. To wait, return Again(seconds), or Again() to be called once a frame, starting at the end of this one.
//      Run is then called again with isRunning set; return Done() when the work is finished. Returning 0 from the
//      first call ends the action too, and so does any other number that didn't come from Again().
//   3. GetNextOutputIndex chooses the ending to follow. Below 0, this line of the list stops.
//
// When a list is skipped, its remaining actions get Skip in place of Run. Skip must reach at once the state that
// Run would have reached in the end. If isRunning is set, Run has already started the work, and Skip only has to
// finish it. Most classes just name in GoesOn what takes time, whether the list waits for it or not:
//
//     Ongoing GoesOn() const override {
//         return {runtimeSoundObject, &Sound::IsChangingVolume, &Sound::EndVolumeChange};
//     }
//
// GoesOn is also called when the action has ended, because a skip also finishes what earlier actions left running.
//
// A class with two endings derives from ActionCheck (ActionCheck.h), one that places objects from RelativeAction.
// To make a class available to authors, add its name to the Classes.cpp of its folder or of its group there. Then run
// ./play --actions > content/actions.md, which writes the page of all actions.
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Class.h"
#include "vekworks/actionlist/ActionEnd.h"
#include "vekworks/actionlist/ActionInputs.h"
#include "vekworks/actionlist/Factory.h"
#include "vekworks/actionlist/Ongoing.h"

namespace Vek {

class ActionList;
class LocalVariables;
class Player;
enum class VariableLocation : int;

ENUMERATION(ActionCategory, ActionList, Camera, Character, Container, Dialogue, Document, Engine, Hotspot, Input,
            Inventory, Menu, Moveable, Object, Objective, Player, Save, Scene, Sound, ThirdParty, Variable, Custom)
ENUMERATION(BoolValue, False, True)

class Action : public Engine::Object {
public:
    OBJECT_CLASS(Action)

    FIELD(int, id);  // not used, like isDisplayed, isMarked and isBreakPoint: older data contains them
    FIELD(ActionCategory, category, ActionCategory::Custom);
    FIELD(std::string, title, "Untitled");
    FIELD(std::string, description);
    FIELD(bool, isDisplayed, true);
    FIELD(bool, showComment);
    FIELD(std::string, comment);  // written to the log when the action runs, if the settings or showComment say so
    FIELD(bool, willWait);        // the list continues only when what the action has started is over
    FIELD(std::vector<ActionEnd>, endings);
    FIELD(bool, isEnabled, true);  // the list skips a disabled one
    FIELD(bool, isMarked);
    FIELD(bool, isBreakPoint);
    // Used if the action has no `endings`.
    FIELD(ResultAction, endAction, ResultAction::Continue);
    FIELD(int, skipAction, -1);
    FIELD(Engine::Ref<Action>, skipActionActual);
    FIELD(Engine::Ref<Cutscene>, linkedCutscene);
    FIELD(Engine::Ref<ActionListAsset>, linkedAsset);

    bool isRunning = false;
    bool isAssetFile = false;      // it belongs to a list asset, so it has no scene
    int lastRunOutput = noOutput;  // the ending taken last in this run of the list

    // ---- What a class can override

    virtual ActionCategory Category() const { return category; }
    virtual std::string_view Title() const { return title; }
    virtual std::string_view Description() const { return description; }
    virtual int NumSockets() const { return 1; }  // how many endings authors can set
    /// Creates the endings of an action from older data. Called before every run.
    virtual void Upgrade();
    virtual float Run() { return 0; }
    virtual void Skip();
    /// True if the action has nothing left to do but wait. A game saved now can resume after it.
    virtual bool IsOnlyWaiting() const { return false; }
    /// Then the action itself begins again in such a game, because it would be missed otherwise.
    virtual bool BeginsAgain() const { return false; }
    /// Called in such a game, before its lists go on, if the action was noted by Resumption::NoteShown. Shows the
    /// same again.
    virtual void BringBack() {
        if (ChangesScene()) Skip();
    }
    /// True if it changes how the scene looks or sounds, and no save contains that. What was changed before a line is
    /// noted, so that a loaded game shows it while that line is said again.
    virtual bool ChangesScene() const { return false; }
    virtual Ongoing GoesOn() const { return {}; }
    virtual bool RunAllOutputs() const { return false; }  // follow all endings at once, not just one
    virtual int GetNextOutputIndex() { return endings.empty() ? -1 : 0; }
    /// For an action with several endings: whether choosing one changes nothing and asks nobody. Then whoever looks ahead can
    /// let it choose, too.
    virtual bool OnlyReads() const { return false; }
    virtual void AssignParentList(ActionList* list);
    virtual void AssignValues(ActionParameters* parameters);
    virtual void AssignValues() {}  // the same for values that don't depend on parameters
    virtual void Reset(ActionList* /*list*/) { isRunning = false; }
    /// The list is stopped early. Ends whatever only the rest of the list would have ended.
    virtual void CutOff() {}
    virtual void SetLastResult(int result) { lastRunOutput = result; }
    virtual void ResetAssetValues() {}  // for actions of list assets, when a game starts or is loaded

    // ---- Helpers for subclasses

    static constexpr float defaultPauseTime = -1;
    float Again(float wait = defaultPauseTime) {
        isRunning = true;
        return wait;
    }
    float Done() {
        isRunning = false;
        return 0;
    }
    /// The variables of the scene that the running list belongs to, otherwise of the current scene.
    LocalVariables* localVariables() const;
    /// Replaces the tokens, in the current language.
    std::string ConvertTokens(const std::string& text, ActionParameters* parameters = nullptr) const;
    /// For messages: "scenes/Street.json: Arrival, action 3, ActionPause". Counted from 0, like the targets of jumps.
    std::string Place() const;
    void Log(const std::string& message, Engine::Object* context = nullptr) const;
    void LogWarning(const std::string& message, Engine::Object* context = nullptr) const;
    void LogError(const std::string& message, Engine::Object* context = nullptr) const;

    // ---- Resolving values. Each takes the value of the parameter with this id. If there is none, or it has another
    // type, `field` is returned.

    static ActionParameter* GetParameterWithID(ActionParameters* parameters, int id);
    static int AssignInteger(ActionParameters* parameters, int parameterID, int field);
    static float AssignFloat(ActionParameters* parameters, int parameterID, float field);
    static std::string AssignString(ActionParameters* parameters, int parameterID, const std::string& field);
    /// The line that translates this text: `lineID`, or -1 if the parameter has supplied other words than that line's.
    static int AssignLine(ActionParameters* parameters, int parameterID, int lineID, const std::string& text);
    static BoolValue AssignBoolean(ActionParameters* parameters, int parameterID, BoolValue field);
    static Engine::Vector3 AssignVector3(ActionParameters* parameters, int parameterID, Engine::Vector3 field);
    static int AssignVariableID(ActionParameters* parameters, int parameterID, int field);
    static int AssignInvItemID(ActionParameters* parameters, int parameterID, int field);
    static int AssignDocumentID(ActionParameters* parameters, int parameterID, int field);
    static GVar* AssignVariable(ActionParameters* parameters, int parameterID, GVar* field);
    static Variables* AssignVariablesComponent(ActionParameters* parameters, int parameterID, Variables* field);
    /// The active player if the id is below 0 or the game has only one player. Null if they aren't in the scene.
    static Player* AssignPlayer(int playerID, ActionParameters* parameters, int playerParameterID);
    /// For an asset. Null, with a warning, if the parameter's asset is not a T.
    template <class T>
    static T* AssignObject(ActionParameters* parameters, int parameterID, T* field) {
        return Cast<T>(AssignObject(parameters, parameterID, field, Engine::classOf<T>()));
    }
    /// For a scene object or a component of one.
    template <class T>
    static T* AssignFile(ActionParameters* parameters, int parameterID, int constantID, T* field) {
        return Cast<T>(AssignFile(parameters, parameterID, constantID, field, Engine::classOf<T>()));
    }
    template <class T>
    static T* AssignFile(int constantID, T* field) {
        return AssignFile<T>(nullptr, -1, constantID, field);
    }
    RuntimeVariable AssignVariable(ActionParameters* parameters, int parameterID, VariableLocation location,
                                   int variableID, Variables* variables, int variablesConstantID) const;

    // ---- Endings

    int LastRunOutput() const { return lastRunOutput; }
    void ResetLastResult() { lastRunOutput = noOutput; }
    /// True if it has ended in this run of its list.
    bool HasEnded() const { return lastRunOutput != noOutput && !isRunning; }
    void SetOutputs(const std::vector<ActionEnd>& newEndings);
    void SetOutput(const ActionEnd& ending) { SetOutputs({ending}); }
    void PrintComment(ActionList* actionList, ActionListAsset* actionListAsset = nullptr);

    template <class T>
    static std::shared_ptr<T> CreateNew() {
        return std::make_shared<T>();
    }
    /// Null if no action has this name.
    static std::shared_ptr<Action> CreateNew(std::string_view className);
    /// Copies the actions; the copies' endings refer to the copies.
    static std::vector<std::shared_ptr<Action>> CopyAll(const std::vector<std::shared_ptr<Action>>& originals);

protected:
    static constexpr int noOutput = -10;
    static constexpr int upgraded = -99;  // in place of a legacy skipAction

    Engine::Ref<ActionList> parentList;

private:
    friend class ActionInputs;
    static Engine::Object* AssignObject(ActionParameters* parameters, int parameterID, Engine::Object* field,
                                        const Engine::Class& type);
    static Engine::Object* AssignFile(ActionParameters* parameters, int parameterID, int constantID,
                                      Engine::Object* field, const Engine::Class& type);
    template <class T>
    static T* Cast(Engine::Object* object) {
        return static_cast<T*>(Engine::classOf<T>().cast(object));
    }

    const ActionInputs* inputs = nullptr;
};

}

/// Goes first in every action class.
#define ACTION(Name, category_, title_, description_) \
    using Self = Name;                                \
    OBJECT_CLASS(Name)                                \
    ::Vek::ActionCategory Category() const override { \
        return ::Vek::ActionCategory::category_;      \
    }                                                 \
    std::string_view Title() const override {         \
        return title_;                                \
    }                                                 \
    std::string_view Description() const override {   \
        return description_;                          \
    }
