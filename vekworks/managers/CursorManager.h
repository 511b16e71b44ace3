#pragma once
#include <string>
#include <vector>

#include "engine/files/Assets.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/interaction/CursorIcon.h"
#include "vekworks/interaction/HotspotPrefix.h"
#include "vekworks/screen/TextStyle.h"

namespace Engine {
class Template;
}

namespace Vek {

class ActionListAsset;

ENUMERATION(CursorRendering, Software, Hardware, UIImage)
ENUMERATION(CursorDisplay, Always, OnlyWhenPaused, Never)
ENUMERATION(LookUseCursorAction, DisplayBothSideBySide, DisplayUseIcon, RightClickCyclesModes)
ENUMERATION(InventoryHandling, ChangeCursor, ChangeHotspotLabel, ChangeCursorAndHotspotLabel, DoNothing)

/// The cursors, and the icons and labels of interactions.
class CursorManager : public Engine::Asset {
public:
    OBJECT_CLASS(CursorManager)

    FIELD(CursorRendering, cursorRendering, CursorRendering::Software);
    FIELD(Engine::Ref<Engine::Template>, uiCursor);
    FIELD(CursorDisplay, cursorDisplay, CursorDisplay::Always);
    FIELD(bool, allowMainCursor);
    FIELD(bool, lockSystemCursor, true);
    FIELD(bool, keepCursorWithinScreen, true);
    FIELD(bool, hideCursorWhenDraggingMoveables, true);

    FIELD(CursorIconBase, pointerIcon);
    FIELD(CursorIconBase, waitIcon);
    FIELD(CursorIconBase, walkIcon);
    FIELD(CursorIconBase, mouseOverIcon);
    FIELD(CursorIconBase, cameraDragIcon);

    FIELD(bool, allowWalkCursor);
    FIELD(bool, onlyWalkWhenOverNavMesh);
    FIELD(bool, syncWalkCursorWithInteraction);
    FIELD(int, walkCursor_ID);
    FIELD(bool, addWalkPrefix);
    FIELD(HotspotPrefix, walkPrefix, .label = "Walk to");

    FIELD(std::vector<CursorIcon>, cursorIcons);
    FIELD(std::vector<Engine::Ref<ActionListAsset>>, unhandledCursorInteractions);  // one per icon
    FIELD(bool, passUnhandledHotspotAsParameter);
    FIELD(int, lookCursor_ID);
    FIELD(LookUseCursorAction, lookUseCursorAction, LookUseCursorAction::DisplayBothSideBySide);
    FIELD(bool, leftClickExamine);
    FIELD(bool, allowInteractionCursor);
    FIELD(bool, allowInteractionCursorForInventory);
    FIELD(bool, cycleCursors);
    FIELD(bool, allowCursorCyclingWhenPaused);
    FIELD(bool, allowIconInput, true);
    FIELD(bool, addHotspotPrefix);
    FIELD(bool, onlyShowCursorLabelOverHotspots);
    FIELD(bool, onlyAnimateOverHotspots);

    FIELD(InventoryHandling, inventoryHandling, InventoryHandling::ChangeCursor);
    FIELD(float, inventoryCursorSize, 0.06f);  // fraction of the screen's width
    FIELD(bool, onlyShowInventoryLabelOverHotspots);
    FIELD(HotspotPrefix, hotspotPrefix1, .label = "Use");
    FIELD(HotspotPrefix, hotspotPrefix2, .label = "on");
    FIELD(HotspotPrefix, hotspotPrefix3, .label = "Give");
    FIELD(HotspotPrefix, hotspotPrefix4, .label = "to");
    FIELD(TextEffects, displayCountTextEffects, TextEffects::None);

    CursorIcon* GetCursorIconFromID(int iconID);
    std::string GetLabelFromID(int iconID, int languageNumber);
    bool AllowUnhandledIcons() const;
    ActionListAsset* GetUnhandledInteraction(int iconID) const;
    /// For the item count next to the cursor, at the current screen size.
    TextStyle GetDisplayCountStyle() const;
};

}
