#pragma once
#include "engine/scene/Component.h"

namespace Engine {
class Texture;
}

namespace Vek {

class CursorIcon;
class CursorIconBase;
class CursorManager;
class Hotspot;
class InvInstance;
class Menu;
class SettingsManager;

/// Shows the cursor, which tells what a click will do. Depending on the cursor manager, it is drawn by the
/// framework, by the system, or as a picture on a canvas.
class PlayerCursor : public Engine::Component {
public:
    COMPONENT(PlayerCursor)

    Engine::Ref<Menu> limitCursorToMenu;  // the pointer stays inside it; null for no limit
    bool forceOffCursor = false;
    int manualCursorID = -1;  // icon to show when the game's code handles clicks itself

    void UpdateCursor();  // once a frame
    /// Chooses the cursor and shows it. If the framework draws it itself, call this while the screen is drawn;
    /// otherwise UpdateCursor does.
    void DrawCursor();
    void SetCursorVisibility(bool state) { forceOffCursor = !state; }
    Engine::Texture* GetCurrentCursorTexture() const { return currentCursorTexture; }

    // ---- The selected cursor: an index into the cursor manager's icons, or one of these

    static constexpr int none = -1;  // or walking
    static constexpr int item = -2;  // the selected inventory item
    int GetSelectedCursor() const { return selectedCursor; }
    /// The icon's id, or -1.
    int GetSelectedCursorID() const;
    void setSelectedCursor(int value);
    void ResetSelectedCursor() { setSelectedCursor(none); }
    void SetCursor(const CursorIcon* icon);
    void SetCursorFromID(int id);
    void SetSelectedCursorID(int id) { SetCursorFromID(id); }  // the same
    void CycleCursors() { Cycle(1); }
    void CycleCursorsBack() { Cycle(-1); }
    virtual bool IsInWalkMode() const;
    /// If right clicks switch between using and examining: whether examining is active.
    bool ContextCycleExamine() const { return contextCycleExamine; }
    void setContextCycleExamine(bool value) { contextCycleExamine = value; }

    void onStart() override;

private:
    static int IndexOf(int iconID);  // in the cursor manager
    void UpdateSystemCursor(const CursorManager& cursors, const SettingsManager& settings);
    bool IsToBeShown(const CursorManager& cursors, const SettingsManager& settings) const;
    void UpdateCycles(const CursorManager& cursors, const SettingsManager& settings);
    bool CanCurrentlyCycleCursor(const CursorManager& cursors, const SettingsManager& settings) const;
    void Cycle(int step);

    // ---- Drawing (PlayerCursorDrawing.cpp)

    void HideCursor(const CursorManager& cursors);
    void DrawSelected(CursorManager& cursors, const SettingsManager& settings);
    bool ChooseByPlace(CursorManager& cursors, const SettingsManager& settings);
    bool KeepChosenIcon(CursorManager& cursors, const SettingsManager& settings);
    bool ChooseByHotspot(CursorManager& cursors, bool isContext);
    void DrawByMethod(CursorManager& cursors, const SettingsManager& settings);
    void DrawChosenIcon(CursorManager& cursors, const SettingsManager& settings);
    void DrawBeforeChoice(CursorManager& cursors, const SettingsManager& settings);
    bool DrawByState(CursorManager& cursors);
    void DrawSelectedItem(CursorManager& cursors, const SettingsManager& settings, InvInstance& selected);
    void DrawWithoutItem(CursorManager& cursors, const SettingsManager& settings);
    void DrawForHotspot(CursorManager& cursors, Hotspot& hotspot);
    void DrawMainCursor(CursorManager& cursors);
    // These return false if there is nothing to show.
    bool ShowContextIcons(CursorManager& cursors, Hotspot& hotspot);
    bool ShowContextIcons(CursorManager& cursors, InvInstance& hovered);
    bool ShowContextIcons(CursorManager& cursors, bool canUse, int useIconID, bool canLook);
    void ShowCycleCursor(CursorManager& cursors, int useCursorID);
    void DrawInventoryCursor(const CursorManager& cursors, InvInstance& selected);
    void DrawActiveInventoryCursor(const CursorManager& cursors, const SettingsManager& settings,
                                   InvInstance& selected);
    /// False if the icon has no texture.
    bool DrawIcon(CursorIconBase* icon, bool isLook = false, bool canAnimate = true, float offset = 0);
    void DrawTexture(const CursorManager& cursors, Engine::Texture* texture, float alpha = 1);
    void ShowPicture(Engine::Texture* texture, Engine::Vector2 clickOffset);

    int selectedCursor = none;
    bool showCursor = false;
    bool isDrawingHiddenCursor = false;
    bool isDrawn = false;                // something was drawn in this frame
    bool canShowHardwareCursor = false;  // the framework draws nothing in its place
    bool contextCycleExamine = false;
    const CursorIconBase *activeIcon = nullptr, *activeLookIcon = nullptr;  // only for comparison
    Engine::Ref<Engine::Texture> currentCursorTexture;
    float pulse = 0;
    int pulseDirection = 0;
};

}
