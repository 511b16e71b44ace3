#pragma once
#include "engine/ui/Layout.h"
#include "game/common/Singleton.h"
#include "game/screen/CustomFiller.h"

namespace Vek {
class Menu;
enum class LoadingGame : int;
}

namespace Qarn::SafeAreas {

/// Keeps the game in its playable area: carries the border, and lets every menu show all of its design.
class SafeAreaManager : public PersistentSingleton<SafeAreaManager> {
public:
    COMPONENT(SafeAreaManager)
    static constexpr const char* chapterSelect = "1_ChapterSelect";

    FIELD(bool, _aspectRatioFitterInsertEnabled);   // of chapter select
    FIELD(bool, _aspectRatioFitterReplaceEnabled);  // fitters give way to those that know the usable area
    FIELD(bool, _expandMenuEvelyFrameEnabled, true);
    FIELD(bool, _expandByMenuTurnOnEnabled, true);
    FIELD(float, _aspectRatio, 1.7777778f);

    /// Makes the one that there is.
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
