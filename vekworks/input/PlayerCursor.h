#pragma once
#include "engine/scene/Component.h"

namespace Engine {
class Texture;
}

namespace Vek {

class CursorIcon;
class CursorIconBase;
class CursorManager;
class Menu;
class SettingsManager;
struct CursorPicture;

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
    static int IndexOf(int iconID);  // none if the cursor manager has no such icon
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
    void UpdateSystemCursor(const CursorManager& cursors, const SettingsManager& settings);
    bool IsToBeShown(const CursorManager& cursors, const SettingsManager& settings) const;
    void UpdateCycles(const CursorManager& cursors, const SettingsManager& settings);
    bool CanCurrentlyCycleCursor(const CursorManager& cursors, const SettingsManager& settings) const;
    void Cycle(int step);

    // ---- Showing (PlayerCursorDrawing.cpp)

    void PutAwayCycledItem();
    void Show(const CursorPicture& picture);
    void Draw(const CursorPicture& picture);
    void Tell(Engine::Texture* texture, Engine::Vector2 clickOffset);

    int selectedCursor = none;
    bool showCursor = false;
    bool canShowHardwareCursor = false;  // the framework draws nothing in its place
    bool contextCycleExamine = false;
    const CursorIconBase *activeIcon = nullptr, *activeLookIcon = nullptr;  // only for comparison
    Engine::Ref<Engine::Texture> currentCursorTexture;
    float pulse = 0;  // of an item that can be used: up to 1 it appears, up to 2 it vanishes
};

}
