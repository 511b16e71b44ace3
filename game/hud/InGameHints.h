#pragma once
#include <string>
#include <vector>

#include "engine/frame/Routine.h"
#include "game/hud/InGameInfoGuide.h"

class InGameInfoCell;
class InGameManage;
namespace Engine {
class Template;
}
namespace Vek {
class InvItem;
}

/// Which hints the HUD has. "Info", "todo" and "fusen" all mean a hint, and so does the badge of AddBadge; the field "badge"
/// is a sign on the counter.
class InGameHints {
public:
    explicit InGameHints(InGameManage& hud) : hud(hud) {}
    FIELD(Engine::Ref<Engine::Template>, infoCell);
    FIELD(Engine::Ref<InGameInfoFlash>, flash);

    void Begin();
    void OnInfo();  // adds those that are missing, once in each room
    /// `subItems` are the items for hints that the player already has.
    InGameInfoCell* AddBadge(Vek::InvItem* invItem, const std::vector<Vek::InvItem*>& subItems);

    Engine::RoutineHandle solving;  // of the hint that is being solved
    bool isFusenProc() const { return solving.isRunning(); }

    /// True for rooms, where the player searches for something.
    static bool AppearIn(const std::string& scene);
    static constexpr int everyQuest = 998;  // the "ObjectiveID" of those that belong to all quests

private:
    void Fill();
    void FillAnew();
    void Clear() const;
    void Translate() const;

    InGameManage& hud;
    bool isFilled = false;  // in this room
};
