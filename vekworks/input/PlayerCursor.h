#pragma once
#include <string>

#include "engine/scene/Component.h"
#include "vekworks/interaction/CursorIcon.h"

namespace Vek {

class CursorManager;
class InvInstance;
class Menu;
class SettingsManager;

/// Shows the cursor, and with it what a click will do.
class PlayerCursor : public Engine::Component {
public:
    COMPONENT(PlayerCursor)

    Engine::Ref<Menu> limitCursorToMenu;
    bool forceOffCursor = false;
    int manualCursorID = -1;  // shown where the game's own code decides what a click does

    void SetCursorVisibility(bool state);

    // ---- What is selected: the place of an icon among the cursor manager's

    static constexpr int none = -1;  // or walking
    static constexpr int selectedItem = -2;
    int GetSelectedCursor() const { return selectedCursor; }
    /// The icon's own number, -1 for no icon.
    int GetSelectedCursorID() const;
    void setSelectedCursor(int value);
    void ResetSelectedCursor() { setSelectedCursor(none); }
    void SetCursor(const CursorIcon* icon);
    void SetCursorFromID(int id);
    void SetSelectedCursorID(int id) { SetCursorFromID(id); }
    void CycleCursors();
    void CycleCursorsBack();
    virtual bool IsInWalkMode() const;
    /// Where right clicks change between using and looking, it is looking's turn.
    bool ContextCycleExamine() const { return contextCycleExamine; }
    void setContextCycleExamine(bool value) { contextCycleExamine = value; }

    void UpdateCursor();
    void DrawCursor();
    Engine::Texture* GetCurrentCursorTexture() const { return currentCursorTexture; }

    void onEnabled() override;
    void onStart() override;
    void onDisabled() override;

private:
    int selectedCursor = none;
    bool showCursor = false;
    bool canShowHardwareCursor = false;
    bool contextCycleExamine = false;
    Engine::Ref<Engine::Texture> currentCursorTexture;
};

}
