#pragma once
#include "game/hud/HintPanel.h"
#include "game/hud/InGameInfoGuide.h"

class InfoInput;
namespace Engine {
class Template;
}
namespace Vek {
class InvItem;
}

/// Which hints the HUD has, and the way to them. "Info", "todo" and "fusen" all mean a hint, and so does the badge of
/// AddBadge; the field "badge" is a sign on the counter. Authors set its fields on InGameManage.
class InGameHints : public HintPanel {
public:
    FIELD(Engine::Ref<Engine::Template>, infoCell);
    FIELD(Engine::Ref<InGameInfoFlash>, flash);
    FIELD(Engine::Ref<InGameInfoGuide>, infoGuide);  // shown while one of them can be solved
    FIELD(Engine::Ref<Engine::SceneObject>, todoControlArrow);

    void OnInfo();  // adds the hints that are missing, once in each room
    /// `subItems` are the items for hints that the player already has.
    InGameInfoCell* AddBadge(Vek::InvItem* invItem, const std::vector<Vek::InvItem*>& subItems);
    void CloseTodoArrow() const;
    /// True for rooms, where the player searches for something.
    static bool AppearIn(const std::string& scene);
    static constexpr int everyQuest = 998;  // the "ObjectiveID" of those that belong to all quests

    void onCreated() override;
    void onFrame() override;

private:
    void Fill();
    void FillAnew();
    void OnInventoryAdd(Vek::InvItem* invItem, int amount);
    Engine::Routine Withdraw(int item);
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
