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

/// Shows the cursor, and with it what a click will do. The framework draws it, or the system does, or a picture on
/// a canvas follows the pointer, as the cursor manager says.
class PlayerCursor : public Engine::Component {
public:
    COMPONENT(PlayerCursor)

    Engine::Ref<Menu> limitCursorToMenu;
    bool forceOffCursor = false;
    int manualCursorID = -1;  // the icon to show where the game's own code decides what a click does

    void UpdateCursor();
    /// Inside the drawing of the screen, if it is the framework that draws it.
    void DrawCursor();
    void SetCursorVisibility(bool state) { forceOffCursor = !state; }
    Engine::Texture* GetCurrentCursorTexture() const { return currentCursorTexture; }

    // ---- What is selected: an icon, by its place among the cursor manager's, or one of these

    static constexpr int none = -1;  // or walking
    static constexpr int item = -2;  // that of the inventory which is selected
    int GetSelectedCursor() const { return selectedCursor; }
    /// The icon's own number; -1 for no icon.
    int GetSelectedCursorID() const;
    void setSelectedCursor(int value);
    void ResetSelectedCursor() { setSelectedCursor(none); }
    void SetCursor(const CursorIcon* icon);
    void SetCursorFromID(int id);
    void SetSelectedCursorID(int id) { SetCursorFromID(id); }
    void CycleCursors() { Cycle(1); }
    void CycleCursorsBack() { Cycle(-1); }
    virtual bool IsInWalkMode() const;
    /// Where right clicks change between using and looking, it is looking's turn.
    bool ContextCycleExamine() const { return contextCycleExamine; }
    void setContextCycleExamine(bool value) { contextCycleExamine = value; }

    void onEnabled() override;
    void onStart() override;

private:
    static int IndexOf(int iconID);  // among the cursor manager's
    void OnChangeLanguage(int language);
    void UpdateSystemCursor(const CursorManager& cursors, const SettingsManager& settings);
    bool IsToBeShown(const CursorManager& cursors, const SettingsManager& settings) const;
    void UpdateCycles(const CursorManager& cursors, const SettingsManager& settings);
    bool CanCurrentlyCycleCursor(const CursorManager& cursors, const SettingsManager& settings) const;
    void Cycle(int step);

    // ---- Drawing (PlayerCursorDrawing.cpp)

    void HideCursor(const CursorManager& cursors);
    void DrawSelected(CursorManager& cursors, const SettingsManager& settings);
    bool ChooseByPlace(CursorManager& cursors, const SettingsManager& settings);
    void DrawByMethod(CursorManager& cursors, const SettingsManager& settings);
    bool DrawByState(CursorManager& cursors);
    void DrawSelectedItem(CursorManager& cursors, const SettingsManager& settings, InvInstance& selected);
    void DrawForHotspot(CursorManager& cursors, Hotspot& hotspot);
    void DrawMainCursor(CursorManager& cursors);
    // False without anything to show.
    bool ShowContextIcons(CursorManager& cursors, Hotspot& hotspot);
    bool ShowContextIcons(CursorManager& cursors, InvInstance& hovered);
    bool ShowContextIcons(CursorManager& cursors, bool canUse, int useIconID, bool canLook);
    void ShowCycleCursor(CursorManager& cursors, int useCursorID);
    void DrawInventoryCursor(const CursorManager& cursors, InvInstance& selected);
    void DrawActiveInventoryCursor(const CursorManager& cursors, const SettingsManager& settings,
                                   InvInstance& selected);
    /// False for an icon without a picture.
    bool DrawIcon(CursorIconBase* icon, bool isLook = false, bool canAnimate = true, float offset = 0);
    void DrawTexture(const CursorManager& cursors, Engine::Texture* texture, float alpha = 1);
    void ShowPicture(Engine::Texture* texture, Engine::Vector2 clickOffset);

    int selectedCursor = none;
    bool showCursor = false;
    bool isDrawingHiddenCursor = false;
    bool isDrawn = false;                // something is, in this frame
    bool canShowHardwareCursor = false;  // nothing that the framework draws stands for it
    bool contextCycleExamine = false;
    const CursorIconBase *activeIcon = nullptr, *activeLookIcon = nullptr;  // only compared
    Engine::Ref<Engine::Texture> currentCursorTexture;
    float pulse = 0;
    int pulseDirection = 0;
};

}
