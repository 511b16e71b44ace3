#pragma once
#include "engine/ui/Layout.h"
#include "game/common/Singleton.h"
#include "game/screen/CustomFiller.h"

namespace Vek {
class Menu;
enum class LoadingGame : int;
}

namespace Qarn::SafeAreas {

/// Keeps the game inside its playable area, clear of notches and rounded corners. It manages the border and makes
/// every menu show its full design.
class SafeAreaManager : public PersistentSingleton<SafeAreaManager> {
public:
    COMPONENT(SafeAreaManager)
    static constexpr const char* chapterSelect = "1_ChapterSelect";

    FIELD(bool, _aspectRatioFitterInsertEnabled);   // for the chapter select
    FIELD(bool, _aspectRatioFitterReplaceEnabled);  // replaces ordinary fitters with ones that use the safe area
    FIELD(bool, _expandMenuEvelyFrameEnabled, true);
    FIELD(bool, _expandByMenuTurnOnEnabled, true);
    FIELD(float, _aspectRatio, 1.7777778f);

    /// Creates the only instance.
    static void OnAfterSceneLoadRuntimeMethod();

    void ExpandMenusIfNeeded();
    static void ExpandMenuIfNeeded(const Vek::Menu& menu);
    void ReplaceAspectRatioFitterDeep();
    void InsertSafeAreaAspectRatioFitter(Engine::SceneObject& parent) const;

    void onCreated() override;
    void onEnabled() override;
    void onStart() override { ReplaceAspectRatioFitterDeep(); }
    void onAfterFrame() override;

private:
    void OnAfterChangeScene(Vek::LoadingGame loadingGame);
    void OnMenuTurnOn(Vek::Menu* menu, bool isInstant);
    void ReplaceAspectRatioFitter() const;
    static void ReplaceAspectRatioFitterIfNeeded(Engine::AspectFitter& fitter);
    static bool IsReplaceTarget(const Engine::AspectFitter& fitter);
};

}
