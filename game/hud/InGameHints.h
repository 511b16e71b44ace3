#pragma once
#include "engine/frame/Stream.h"
#include "engine/motion/Tween.h"

class InGameInfoCell;
class InGameManage;
class InfoInput;

namespace Vek {
class InvItem;
}

/// The hints of the HUD, on a panel that is in view while Mara stands still. Authors set the parts it uses on the HUD.
class InGameHints {
public:
    explicit InGameHints(InGameManage& hud) : hud(hud) {}

    bool AreShown() const { return areShown; }
    /// Unlike AreShown(), also while they slide into view, and no more while they slide out.
    bool AreWanted() const { return areWanted; }
    bool AreThere() const { return !cells().empty(); }
    bool AreOpen() const;  // nothing is left to open
    void Show();
    void Hide();
    void Open();  // unfolds them all, until they have been read again
    /// The same, but this one opens where it is, above the others.
    void Open(InGameInfoCell& hint);
    void onFrame();  // call it in each frame

    /// Replaces them by those that the player holds for the current quest.
    void Fill();
    void Clear();
    /// Adds one that was just found.
    void Add(Vek::InvItem& item);
    /// `subItems` are the items for hints that the player already has.
    InGameInfoCell* Add(Vek::InvItem& item, const std::vector<Vek::InvItem*>& subItems);
    void Translate() const;

    /// Shows which key leads to them, if any can be solved.
    void ShowGuide() const;
    void CloseArrow() const;

private:
    void PlaceBeside() const;
    void ShowBadge() const;
    void ShowShade() const;
    void FoldInTime();
    void FoldAfter(float seconds);  // if they have been seen for so long
    void SlideTo(float x, bool isInView);
    void PointAt(int solvable);
    Engine::Routine WaveArrow();
    InfoInput* input() const;
    std::vector<InGameInfoCell*> cells() const;

    InGameManage& hud;
    bool areShown = false;
    bool isCounting = false;  // PointAt hears how many can be solved
    Engine::Tween sliding, waving;
    float slidesTo = 0;
    float seenFor = 0;              // since one was opened or added
    Engine::Value<bool> areWanted;  // the hints hear of each change
};
