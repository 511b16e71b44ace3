#pragma once
#include "engine/frame/Stream.h"
#include "engine/motion/Tween.h"
#include "game/hud/InGameInfoGuide.h"

class InGameInfoCell;
class InfoInput;
namespace Engine {
class Template;
}
namespace Vek {
class ActionListAsset;
class InvItem;
}

/// The hints of the HUD, on a panel that is in view while Mara stands still. "Info", "todo" and "fusen" all mean a hint,
/// and so does the badge of AddBadge; the field "badge" is a sign on the counter. Authors set its fields on InGameManage.
class InGameHints : public Engine::Component {
public:
    FIELD(Engine::Ref<Engine::CanvasGroup>, all);             // everything that the HUD shows
    FIELD(Engine::Ref<Engine::RectTransform>, layout_Panel);  // contains the hints and their InfoInput
    FIELD(Engine::Ref<Engine::RectTransform>, panel_info);    // the direct parent of the hints
    FIELD(Engine::Ref<Engine::CanvasGroup>, shade);           // dims the room behind them
    /// Is kept where the longest one ends, or their panel as it leaves.
    FIELD(Engine::Ref<Engine::RectTransform>, besideHints);
    /// Lies on the counter while hints that can be solved are out of view.
    FIELD(Engine::Ref<Engine::SceneObject>, badge);
    FIELD(Engine::Ref<Vek::ActionListAsset>, aboutCounter);  // runs if a tap on it has nothing to open
    FIELD(Engine::Ref<Engine::Template>, infoCell);
    FIELD(Engine::Ref<InGameInfoFlash>, flash);
    FIELD(Engine::Ref<InGameInfoGuide>, infoGuide);
    // In the guide's place while there are only hints that can't be solved
    FIELD(Engine::Ref<Engine::SceneObject>, touchGuide);
    FIELD(Engine::Ref<Engine::SceneObject>, todoControlArrow);

    Engine::RoutineHandle solving;          // of the hint that is being solved
    Engine::Value<int> selectableInfos{0};  // how many of them can be solved

    bool isFusenProc() const { return solving.isRunning(); }
    void OnInfo();  // adds the hints that are missing, once in each room
    /// `subItems` are the items for hints that the player already has.
    InGameInfoCell* AddBadge(Vek::InvItem* invItem, const std::vector<Vek::InvItem*>& subItems);
    // Bring the panel nearer to its place in view, or behind the counter. Called in each frame.
    void ShowInfo();
    void HideInfo();
    bool IsTimeToRead() const;  // Mara stands, and the HUD is on: the panel is in view, or on its way there
    bool IsInfoSeen() const;    // it has slid in, and the HUD isn't hidden
    void OpenHints();           // unfolds them all, and lets Mara stop to read them
    /// Unfolds them all. One that was folded moves to the front, or the others could push it into another row.
    void OpenHint(InGameInfoCell& hint);
    void StayAway() { SetAway(true); }  // keeps the HUD hidden until the game goes on
    void CloseTodoArrow() const;
    /// True for rooms, where the player searches for something.
    static bool AppearIn(const std::string& scene);
    static constexpr int everyQuest = 998;  // the "ObjectiveID" of those that belong to all quests

    void onCreated() override;
    void onEnabled() override;
    void onFrame() override;

protected:
    static constexpr const char* title = "InGame";  // of the HUD's menu
    static bool IsEndDue();                         // the last find of the scene has been made

private:
    // ---- What is in view
    using Cells = std::vector<InGameInfoCell*>;
    bool IsInTheWay() const;
    void SetAway(bool isNow);
    void Slide(float to) const;
    void PlaceBeside(const Cells& hints) const;
    void ShowBadge() const;
    void ShowShade(const Cells& hints) const;
    void Unfold();  // until they have been read again
    void FoldInTime();
    void FoldAfter(float seconds);  // if they have been seen for so long
    bool isAway = false;            // the HUD is hidden
    float seenFor = 0;              // since a hint was opened or added

    // ---- Which hints there are
    Cells cells() const;
    void Fill();
    void FillAnew();
    void OnInventoryAdd(Vek::InvItem* invItem, int amount);
    void ClearAfterQuest();
    void Clear() const;
    void Translate() const;
    bool isFilled = false;  // in this room
    int pastQuest = -1;     // was over at the last door, where its hints went

    // ---- The way to them
    InfoInput* input() const;
    void PointAt(int solvable);
    void HideArrows() const;
    Engine::Routine WaveArrow();
    Engine::Tween waving;
};
