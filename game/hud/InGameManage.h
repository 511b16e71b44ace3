#pragma once
#include "engine/frame/Stream.h"
#include "engine/motion/Animator.h"
#include "engine/motion/TimelinePlayer.h"
#include "game/hud/InGameHints.h"
#include "game/hud/InGameInfoCell.h"
#include "game/hud/InGameInfoGuide.h"
#include "game/hud/InfoInput.h"

namespace Vek {
class ActionListAsset;
class GVar;
class Menu;
class Objective;
class ObjectiveState;
}

/// The HUD during exploration, the menu "InGame": buttons for Mara's documents, the glasses and her phone, the
/// number of finds left in a room, and the hints, which appear while she stands still. "Info", "badge", "todo" and
/// "fusen" all mean a hint.
class InGameManage : public Engine::Component {
public:
    COMPONENT(InGameManage)
    FIELD(Engine::Ref<Engine::CanvasGroup>, all);  // everything it shows
    // Each button is in a rectangle that slides in once the story has unlocked it.
    FIELD(Engine::Ref<Engine::RectTransform>, smartphoneCall);
    FIELD(Engine::Ref<Engine::Button>, btnSmartphone);
    FIELD(Engine::Ref<Engine::RectTransform>, sense);
    FIELD(Engine::Ref<Engine::Button>, btnSense);
    FIELD(Engine::Ref<Engine::Animator>, animSense);  // gets the triggers "On", "Off", "InstantOn" and "InstantOff"
    FIELD(Engine::Ref<Engine::CanvasGroup>, doc);
    FIELD(Engine::Ref<Engine::Button>, btnDoc);
    FIELD(Engine::Ref<Engine::Button>, btnOption);
    FIELD(Engine::Ref<Engine::SceneObject>, senseArrow);
    FIELD(Engine::Ref<Engine::SceneObject>, docArrow);
    FIELD(Engine::Ref<Engine::SceneObject>, todoControlArrow);
    FIELD(Engine::Ref<Engine::SceneObject>, counter);  // finds made and in total, shown during an investigation
    FIELD(Engine::Ref<Vek::ActionListAsset>, aboutCounter);  // runs if a tap on it has nothing to open
    /// Lies on the counter while hints that can be solved are out of view.
    FIELD(Engine::Ref<Engine::SceneObject>, badge);
    /// What begins beside the counter, or in its place while there is none.
    FIELD(Engine::Ref<Engine::RectTransform>, besideCounter);
    FIELD(Engine::Ref<Engine::RectTransform>, layout_Panel);  // contains the hints and their InfoInput
    FIELD(Engine::Ref<Engine::RectTransform>, panel_info);    // the direct parent of the hints
    FIELD(Engine::Ref<Engine::CanvasGroup>, shade);           // dims the room behind them
    /// Is kept where the longest one ends, or their panel as it leaves.
    FIELD(Engine::Ref<Engine::RectTransform>, besideHints);
    FIELD(Engine::Ref<Engine::Template>, infoCell);
    FIELD(Engine::Ref<InGameInfoFlash>, flash);
    FIELD(Engine::Ref<InGameInfoGuide>, infoGuide);

    bool isFusenProc = false;                           // a hint is being solved
    Engine::Value<int> selectableInfos{0};              // how many of them can be solved
    Engine::Ref<Engine::TimelinePlayer> ar_on, ar_off;  // change the scene when the glasses are put on or taken off

    void OnStart();  // shows the buttons that the story has unlocked
    void OnInfo();   // fills the panel of hints, unless that has been done
    // Slide that panel in and out
    void ShowInfo() { hints.Show(); }
    void HideInfo() { hints.Hide(); }
    void OpenHints();                     // lets Mara stop to read them
    void UnfoldHints() { hints.Open(); }  // those that have been folded to their icons
    void OpenHint(InGameInfoCell& hint) { hints.Open(hint); }
    bool IsInfoShown() const { return hints.AreWanted(); }
    bool IsInfoSeen() const;  // and the HUD isn't hidden
    InGameInfoCell* AddBadge(Vek::InvItem* invItem, const std::vector<Vek::InvItem*>& subItems) {
        return invItem ? hints.Add(*invItem, subItems) : nullptr;
    }
    void CheckSceneSense();                         // finds `ar_on` and `ar_off`
    void ChangeSenseIcon(bool isOn, bool instant);  // only the look of the button
    void CloseTodoArrow() { hints.CloseArrow(); }
    /// Keeps it hidden until the game goes on.
    void StayAway();
    /// Gives the reward for having solved everybody in the scene.
    void CheckMemoFlagGet();

    void onEnabled() override;
    void onFrame() override;

private:
    /// A part that slides in and out.
    struct Drawer {
        Engine::Ref<Engine::RectTransform> rect;
        Engine::Vector2 closed{0};
        bool isOpen = false;

        void Close();
        void Place(Engine::Vector2 position);
        enum Way { Right, Up };
        void Open(Way way);  // slides it by its own size
        void OpenInstantly();
    };

    void OnMenuTurnOn(Vek::Menu* _menu, bool isInstant);
    void OnMenuTurnOff(Vek::Menu* _menu, bool isInstant);
    void OnVariableChange(Vek::GVar* variable);
    void OnObjectiveUpdate(Vek::Objective* objective, Vek::ObjectiveState* state);
    void OnInventoryAdd(Vek::InvItem* invItem, int amount);
    void OnBeforeChangeScene(const std::string& nextSceneName);
    void OnAfterChangeScene(Vek::LoadingGame /*loadingGame*/) { CheckSceneSense(); }
    void OnFinishLoading();
    void OnChangeLanguage(int /*language*/) { hints.Translate(); }

    void HideMeanwhile();
    void ShowCounter();
    void ListenToButtons();
    void OnCall();
    void ShowDocuments(bool isUnlocked, bool isInstant);
    Engine::Routine ShowGlasses(bool isUnlocked, bool isInstant);
    Engine::Routine SwitchSense();
    Engine::Routine ClearPeople();

    Drawer phone, documents, glasses;
    bool wasFree = true;  // nothing held the player's input
    bool isAway = false;
    bool isInit = false, isOnInfo = false;
    float placeBesideCounter = 0;
    InGameHints hints{*this};
    Engine::RoutineHandle senseSwitch;
};
