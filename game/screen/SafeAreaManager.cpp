/*
 * Adapts menus and aspect fitters to the playable area, and sets up the CustomFiller. A scene
 * change leads to a search for fitters everywhere, while onAfterFrame goes through just the menus,
 * so that those created in between are handled, too. Menus lose the framework's own correction,
 * and outermost fitters are exchanged for a SafeAreaAspectRatioFitter. The steps can be repeated,
 * because what has been converted is recognised or set to the same values again.
 */
#include "game/screen/SafeAreaManager.h"

#include "engine/ui/CanvasScaler.h"
#include "game/glasses/IntractIconManager.h"
#include "game/screen/SafeAreaAspectRatioFitter.h"
#include "game/title/ChapterSelectManager.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/canvas/AutoCorrectUIDimensions.h"

using namespace Engine;
using Vek::EventManager;
using Vek::KickStarter;

namespace Qarn::SafeAreas {

void SafeAreaManager::OnAfterSceneLoadRuntimeMethod() {
    SceneObject::make("SafeAreaManager").add<SafeAreaManager>();
}

void SafeAreaManager::onCreated() {
    PersistentSingleton::onCreated();
    // An instance that isn't the singleton must not add a second filler.
    if (s_Instance() != this) return;
    auto& filler = object().add<CustomFiller>();
    if (KickStarter::settingsManager().aspectRatioEnforcement != Vek::AspectRatioEnforcement::Range) return;
    // The framework lets the picture be wider than the design, so the border only appears when it is needed.
    filler.flexibleBorder.enabled = filler.flexibleBorder.staysAwayInRooms = true;
    filler.flexibleBorder.borderInAnimationDuration = 0.25f;
    filler.flexibleBorder.borderOutAnimationDuration = 0.4f;
    filler.boundaryType = PointClickHorizontal2D::BoundaryType::Flexible;
}

void SafeAreaManager::onEnabled() {
    hear(EventManager::OnAfterChangeScene, &SafeAreaManager::OnAfterChangeScene);
    hear(EventManager::OnMenuTurnOn, &SafeAreaManager::OnMenuTurnOn);
}
void SafeAreaManager::OnAfterChangeScene(Vek::LoadingGame /*loadingGame*/) {
    // Inserted before the replacement below, which then finds this fitter above those of the
    // screen and leaves them alone.
    if (_aspectRatioFitterInsertEnabled && Scenes::active().name() == chapterSelect)
        if (auto* screen = Scenes::findFirst<ChapterSelectManager>())
            InsertSafeAreaAspectRatioFitter(screen->object());
    ExpandMenusIfNeeded();
    ReplaceAspectRatioFitterDeep();
}

void SafeAreaManager::onAfterFrame() {
    ExpandMenusIfNeeded();
    ReplaceAspectRatioFitter();
}

// ---- Menus

namespace {

/// All menus, and the open portrait window, which isn't among them.
template <class Visit>
void eachMenu(const Visit& visit) {
    // The visitor may meet the same menu in each frame, so it has to tolerate repeated calls.
    KickStarter::playerMenus().EachMenu(visit);
    if (const Vek::Menu* window = IntractIconManager::SpeechWindow()) visit(*window);
}

}

void SafeAreaManager::OnMenuTurnOn(Vek::Menu* menu, bool /*isInstant*/) {
    if (menu && _expandByMenuTurnOnEnabled) ExpandMenuIfNeeded(*menu);
}

void SafeAreaManager::ExpandMenusIfNeeded() {
    if (_expandMenuEvelyFrameEnabled) eachMenu(ExpandMenuIfNeeded);
}

/// The canvas is already drawn into the playable area, so this undoes the framework's own correction.
void SafeAreaManager::ExpandMenuIfNeeded(const Vek::Menu& menu) {
    auto* scaler = menu.runtimeCanvas ? menu.runtimeCanvas->get<CanvasScaler>() : nullptr;
    if (!scaler) return;
    auto* correction = scaler->get<Vek::AutoCorrectUIDimensions>();
    // True just until the correction has been switched off here, so the resolution is restored
    // once and later changes to it are kept.
    if (correction && correction->isEnabled()) {
        correction->updatePosition = correction->updateScale = false;
        correction->setEnabled(false);
        // Zero means that no original resolution was recorded; the scaler then keeps its present
        // one.
        if (correction->originalReferenceResolution != Vector2(0))
            scaler->referenceResolution = correction->originalReferenceResolution;
    }
    scaler->fit = CanvasScaler::Fit::Expand;
}

// ---- Fitters

void SafeAreaManager::ReplaceAspectRatioFitter() const {
    if (!_aspectRatioFitterReplaceEnabled) return;
    eachMenu([](const Vek::Menu& menu) {
        if (menu.runtimeCanvas)
            for (AspectFitter* fitter : menu.runtimeCanvas->object().getAllBelow<AspectFitter>(true))
                ReplaceAspectRatioFitterIfNeeded(*fitter);
    });
}

void SafeAreaManager::ReplaceAspectRatioFitterDeep() {
    if (!_aspectRatioFitterReplaceEnabled) return;
    // The order of the fitters found doesn't matter: IsReplaceTarget looks for both the old and
    // the new kind above each one, so an inner fitter is refused whether or not the outer one has
    // been replaced.
    for (AspectFitter* fitter : Scenes::findAll<AspectFitter>(true)) ReplaceAspectRatioFitterIfNeeded(*fitter);
}

void SafeAreaManager::ReplaceAspectRatioFitterIfNeeded(AspectFitter& fitter) {
    if (!IsReplaceTarget(fitter)) return;
    // Switched off first, so that two fitters don't set the same rectangle.
    fitter.setEnabled(false);
    auto& own = fitter.object().add<SafeAreaAspectRatioFitter>();
    own.setAspectMode(fitter.mode);
    own.setAspectRatio(fitter.aspectRatio);
    destroy(&fitter);
}

/// Replaces only the outermost fitters, and none that the scene's own camera sees.
bool SafeAreaManager::IsReplaceTarget(const AspectFitter& fitter) {
    // Relies on the order of the modes: those before FitInParent are left to the standard fitter.
    if (fitter.get<SafeAreaAspectRatioFitter>() || fitter.mode < AspectFitter::Mode::FitInParent) return false;
    if (fitter.aspectRatio == 0) return false;  // that of its picture, which only this one knows
    const Vek::MainCamera* main = KickStarter::mainCamera();
    // Below another fitter the parent is already fitted, and a second correction for the safe area
    // would shrink the content twice.
    for (const SceneObject* above = fitter.object().parent(); above; above = above->parent()) {
        if (above->get<AspectFitter>() || above->get<SafeAreaAspectRatioFitter>()) return false;
        const auto* canvas = above->get<Canvas>();
        // An overlay canvas is drawn without a camera, so a camera entered there doesn't count.
        if (main && canvas && canvas->mode != Canvas::Mode::Overlay && canvas->camera == main->Camera())
            return false;
    }
    return true;
}

void SafeAreaManager::InsertSafeAreaAspectRatioFitter(SceneObject& parent) const {
    // Taken before the new object is created, so that it isn't in the list and doesn't become its
    // own child.
    const std::vector<SceneObject*> children = parent.children();
    SceneObject& between = SceneObject::make("SafeAreaAspectRatioFitter", &parent);
    auto& fitter = between.add<SafeAreaAspectRatioFitter>();
    for (SceneObject* child : children) child->setParent(&between, false);
    // Nothing moves yet, as the mode is still None. Setting the mode afterwards fits the object
    // once, with the right ratio.
    fitter.setAspectRatio(_aspectRatio);
    fitter.setAspectMode(AspectFitter::Mode::FitInParent);
}

}
