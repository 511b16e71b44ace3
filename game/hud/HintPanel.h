#pragma once
#include "engine/frame/Stream.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"

class InGameInfoCell;
class InGameManage;
namespace Vek {
class ActionListAsset;
}

/// The panel with the HUD's hints. It is in view while Mara stands still, and what belongs to it follows. Hints that have
/// been read fold.
class HintPanel {
public:
    explicit HintPanel(const InGameManage& hud) : hud(hud) {}
    FIELD(Engine::Ref<Engine::RectTransform>, layout_Panel);  // contains the hints and their InfoInput
    FIELD(Engine::Ref<Engine::RectTransform>, panel_info);    // the direct parent of the hints
    FIELD(Engine::Ref<Engine::CanvasGroup>, shade);           // dims the room behind them
    /// Is kept where the longest one ends, or their panel as it leaves.
    FIELD(Engine::Ref<Engine::RectTransform>, besideHints);
    /// Lies on the counter while hints that can be solved are out of view.
    FIELD(Engine::Ref<Engine::SceneObject>, badge);
    FIELD(Engine::Ref<Vek::ActionListAsset>, aboutCounter);  // runs if a tap on it has nothing to open
    /// Shown while there are only hints that can't be solved.
    FIELD(Engine::Ref<Engine::SceneObject>, touchGuide);

    using Hints = std::vector<InGameInfoCell*>;
    Hints All(bool alsoOff = false) const;
    Engine::Value<int> selectableInfos{0};  // how many of them can be solved

    void Reset();   // they come from behind the counter
    void Update();  // in each frame
    // Bring the panel nearer to its place in view, or behind the counter.
    void ShowInfo();
    void HideInfo();
    bool IsInView() const { return isInView; }  // or on its way there
    bool IsInfoSeen() const;                    // it has slid in, and the HUD isn't hidden

    void OpenHints();  // unfolds them all, and lets Mara stop to read them
    /// Unfolds them all. One that was folded moves to the front, or the others could push it into another row.
    void OpenHint(InGameInfoCell& hint);
    void Unfold();                    // until they have been read again
    void ReadAnew() { seenFor = 0; }  // there is a new one

private:
    static bool IsTimeToRead();
    void Slide(float to) const;
    void PlaceBeside(const Hints& hints) const;
    void ShowBadge() const;
    void ShowShade(const Hints& hints) const;
    void FoldInTime();
    void FoldAfter(float seconds);  // if they have been seen for so long

    const InGameManage& hud;
    bool isInView = false;
    float seenFor = 0;  // since a hint was opened or added
};
