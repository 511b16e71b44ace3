#pragma once

namespace Vek {

class MainData;

/// The menus in a saved game, and in its picture.
class MenuSaves {
public:
    static MainData& SaveMainData(MainData& mainData);
    static void LoadMainData(const MainData& mainData);
    /// To the pages that they were written with. A save leaves those that had none.
    static void ResetJournals();
    static void PreScreenshotBackup();
    static void PostScreenshotBackup();
};

}
