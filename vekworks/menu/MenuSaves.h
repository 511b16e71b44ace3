#pragma once

namespace Vek {

class MainData;

/// Saves and restores the state of the menus, and hides some while a save's screenshot is taken.
class MenuSaves {
public:
    static MainData& SaveMainData(MainData& mainData);
    static void LoadMainData(const MainData& mainData);
    /// Resets journals to their authored pages. Needed because saves don't include empty journals.
    static void ResetJournals();
    static void PreScreenshotBackup();
    static void PostScreenshotBackup();
};

}
