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
    FIELD(Engine::Ref<Engine::Template>, uiCursor);  // for UIImage; has a CanvasCursor
    FIELD(CursorDisplay, cursorDisplay, CursorDisplay::Always);
    FIELD(bool, allowMainCursor);  // shows pointerIcon when no other icon applies
    FIELD(bool, lockSystemCursor, true);
    FIELD(bool, keepCursorWithinScreen, true);
    FIELD(bool, hideCursorWhenDraggingMoveables, true);

    FIELD(CursorIconBase, pointerIcon);
    FIELD(CursorIconBase, waitIcon);
    FIELD(CursorIconBase, walkIcon);
    FIELD(CursorIconBase, mouseOverIcon);  // over a hotspot that doesn't show the icon of its interaction
    FIELD(CursorIconBase, cameraDragIcon);

    FIELD(bool, allowWalkCursor);
    FIELD(bool, onlyWalkWhenOverNavMesh);
    FIELD(bool, syncWalkCursorWithInteraction);  // one of cursorIcons also stands for walking:
    FIELD(int, walkCursor_ID);                   // this one
    FIELD(bool, addWalkPrefix);
    FIELD(HotspotPrefix, walkPrefix, .label = "Walk to");

    FIELD(std::vector<CursorIcon>, cursorIcons);
    FIELD(std::vector<Engine::Ref<ActionListAsset>>, unhandledCursorInteractions);  // one per icon
    FIELD(bool, passUnhandledHotspotAsParameter);
    FIELD(int, lookCursor_ID);  // of the icon for examining
    FIELD(LookUseCursorAction, lookUseCursorAction, LookUseCursorAction::DisplayBothSideBySide);
    FIELD(bool, leftClickExamine);
    FIELD(bool, allowInteractionCursor);  // hotspots show the icon of their interaction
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
    // For labels such as "Use key on door" and "Give key to girl".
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
