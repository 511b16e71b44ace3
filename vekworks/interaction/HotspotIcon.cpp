// A hotspot's position on the screen, and its icon.
#include <algorithm>
#include <utility>

#include "engine/bodies/Bodies.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/shapes/TouchShape.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/DetectHotspots.h"
#include "vekworks/interaction/Highlight.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/screen/VekScreen.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

// ---- Position

Vector3 Hotspot::Centre() const {
    // The 3D collider comes first, then the touch shape. The bounds of that shape are flat, so the
    // depth has to come from the object's own z. With neither, the object's position is used.
    if (const auto* collider = get<Engine::Collider3D>()) return collider->bounds().centre();
    const auto* shape = get<Engine::TouchShape>();
    if (!shape) return transform().position();
    return {shape->bounds().centre(), transform().position().z};
}

Vector3 Hotspot::GetIconPosition(bool inLocalSpace) const {
    // `centrePoint` replaces the centre of the collider unless it is meant for facing only. Local
    // space merely subtracts the object's position: a point at (5, 2, 0) on an object at (4, 0, 0)
    // becomes (1, 2, 0), however the object is turned.
    const bool isOwn = centrePoint && centrePointOverrides != CentrePointOverrides::FacingPositionOnly;
    return (isOwn ? centrePoint->position() : Centre()) - (inLocalSpace ? transform().position() : Vector3(0));
}

Vector3 Hotspot::GetFacingPosition(bool inLocalSpace) const {
    // Mirrors GetIconPosition; here IconPositionOnly is the case that falls back to Centre.
    const bool isOwn = centrePoint && centrePointOverrides != CentrePointOverrides::IconPositionOnly;
    return (isOwn ? centrePoint->position() : Centre()) - (inLocalSpace ? transform().position() : Vector3(0));
}

Vector2 Hotspot::GetIconScreenPosition() const {
    // Without a main camera this is (0, 0), which is also a real pixel, so the result alone
    // doesn't tell that the camera is missing.
    const Engine::Camera* camera = KickStarter::CameraMain();
    return camera ? Vector2(camera->worldToScreen(GetIconPosition())) : Vector2(0);
}

// ---- Layers

bool Hotspot::UpdateUnhandledVisibility() {
    // A deactivated hotspot keeps its old `isUnhandled`, so true doesn't prove that an interaction
    // was found.
    if (IsDeactivated()) return true;
    const InvInstance* selected = Present::inHand();
    const int cursor = KickStarter::playerCursor() ? KickStarter::playerCursor()->GetSelectedCursorID() : -1;
    const auto answers = [&](const Button& button) { return button.iconID == cursor && !button.isDisabled; };
    // With an item in hand, only inventory interactions count. Otherwise an enabled use button
    // must have the selected icon. With cursor 2 and buttons for icons 0 and 2, the latter
    // disabled, the hotspot is unhandled, and IconAlphaNow gives 0 for it.
    isUnhandled = !(selected ? HasInventoryInteraction(selected)
                             : provideUseInteraction && std::ranges::any_of(useButtons, answers));
    Place(true);
    return !isUnhandled;
}

/// For who has no detector, nothing is too far away.
void Hotspot::UpdateProximity(DetectHotspots* detectHotspots) {
    // Without a detector there is only work to do if `tooFarAway` is still set: it is cleared
    // once, and later calls stop here.
    if (IsDeactivated() || (!detectHotspots && !tooFarAway)) return;
    tooFarAway = detectHotspots && !detectHotspots->IsHotspotInTrigger(this);
    Place(true);
}

void Hotspot::SetProximity(bool isGameplay) {
    if (!highlight) return;
    const PlayerInput* input = KickStarter::playerInput();
    float nearness = 0;
    // If one of these fails, 0 is still passed on below, so that the brightness of an earlier
    // frame doesn't remain.
    if (input && isGameplay && !IsDeactivated() && IsOn()) {
        const Vector2 way = input->mousePosition - GetIconScreenPosition();
        const Engine::Rect area = VekScreen::safeArea();
        // Squares need no roots and make the falloff quadratic. In a safe area of 800 by 600 this
        // is 1,000,000; a pointer 500 pixels away gives 1 - 0.25 = 0.75 with a factor of 1, and 0
        // with a factor of 4.
        const float squaredDiagonal = area.width * area.width + area.height * area.height;
        if (squaredDiagonal > 0)
            nearness =
                1 - glm::dot(way, way) / squaredDiagonal * KickStarter::settingsManager().highlightProximityFactor;
    }
    highlight->SetMinHighlight(std::max(nearness, 0.0f));
}

// ---- Icon

void Hotspot::SetIconVisibility(bool makeVisible, float speed) {
    // Shows at the next UpdateIcon, and only if the display setting is ViaScriptOnly.
    manuallyShowIcon = makeVisible;
    manualShowIconSpeed = speed;
}

void Hotspot::UpdateIcon() {
    // IconAlphaNow starts its fades from the old `iconAlpha`, so the member has to keep it until
    // the new value is there. DrawHotspotIcon reads the result, so update before drawing.
    iconAlpha = std::clamp(IconAlphaNow(), 0.0f, 1.0f);
}

/// True if another hotspot is in front of it.
bool Hotspot::IsHidden(Vector3 eye) const {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (SceneSettings::CameraPerspective() != CameraPerspective::ThreeD) return false;
    const Vector3 way = GetIconPosition() - eye;
    // The ray ends at the icon, because what lies behind it can't hide it, or earlier at the
    // length limit: with an icon 8 units away and a limit of 5, a hotspot at 6 doesn't count.
    const Engine::Bodies::Hit hit =
        Engine::Bodies::ray(eye, way, std::min(glm::length(way), settings.hotspotRaycastLength),
                            Engine::Layers::mask({settings.hotspotLayer}));
    // Objects are compared, not shapes, so the hotspot's own collider doesn't hide it.
    return hit && &hit.shape->object() != &object();
}

float Hotspot::IconAlphaNow() {
    const SettingsManager& settings = KickStarter::settingsManager();
    const Engine::Camera* camera = KickStarter::CameraMain();
    if (!camera || IsDeactivated() || isUnhandled) return 0;
    // Negative means that the icon is behind the camera, where a projected position would be
    // meaningless.
    if (glm::dot(camera->transform().forward(), GetIconPosition() - camera->transform().position()) < 0) return 0;
    if (settings.occludeIcons && IsHidden(camera->transform().position())) return 0;
    // Unlike the cases above, which hide the icon at once, this one fades it out.
    if (!KickStarter::stateHandler().IsInGameplay() ||
        (settings.hideIconUnderInteractionMenu && KickStarter::playerMenus().IsInteractionMenuOn()))
        return iconAlphaLerp.Update(iconAlpha, 0, 5);
    switch (settings.hotspotIconDisplay) {
        case HotspotIconDisplay::Never:
            return 0;
        case HotspotIconDisplay::Always:
            return 1;
        case HotspotIconDisplay::ViaScriptOnly:
            return manualShowIconSpeed <= 0
                       ? float(manuallyShowIcon)
                       : iconAlphaLerp.Update(iconAlpha, float(manuallyShowIcon), manualShowIconSpeed);
        case HotspotIconDisplay::OnlyWhenHighlighting:
        case HotspotIconDisplay::OnlyWhenFlashing:
            break;
    }
    if (!highlight) {
        // `exchange` returns the old flag while setting it, so each hotspot warns once and not in
        // every frame.
        if (!std::exchange(isHighlightMissed, true))
            VekDebug::LogWarning("Cannot display correct Hotspot Icon alpha on " + object().name() +
                                     " because it has no associated Highlight object.",
                                 this);
        return 0;
    }
    return settings.hotspotIconDisplay == HotspotIconDisplay::OnlyWhenFlashing ? highlight->GetFlashAlpha(iconAlpha)
                                                                               : highlight->GetHighlightAlpha();
}

/// Each hotspot has its own copy, because the icons are animated independently.
CursorIconBase* Hotspot::GetMainIcon() {
    // Kept until ResetMainIcon, so a change of the settings or of the first use button doesn't
    // show before that.
    if (mainIcon) return mainIcon.get();
    const SettingsManager& settings = KickStarter::settingsManager();
    auto icon = std::make_shared<CursorIconBase>();
    if (settings.hotspotIcon == HotspotIcon::UseIcon) {
        const Button* use = provideUseInteraction ? GetFirstUseButton() : nullptr;
        if (const CursorIcon* useIcon =
                use ? KickStarter::cursorManager().GetCursorIconFromID(use->iconID) : nullptr)
            icon->Copy(*useIcon);
    } else {
        icon->texture = settings.hotspotIconTexture;
    }
    // Set last, so that the size from the settings replaces whatever Copy has brought along.
    icon->size = settings.hotspotIconSize;
    mainIcon = std::move(icon);
    return mainIcon.get();
}

void Hotspot::ResetMainIcon() {
    mainIcon = nullptr;
}

void Hotspot::DrawHotspotIcon(bool inWorldSpace) {
    const MainCamera* mainCamera = KickStarter::mainCamera();
    const bool isSeen = iconAlpha > 0 && mainCamera && mainCamera->IsPointInCamera(GetIconScreenPosition());
    CursorIconBase* icon = isSeen ? GetMainIcon() : nullptr;
    if (!icon || !icon->texture) {
        // Only switched off, so that DrawIconInWorld can use it again.
        if (iconRenderer) iconRenderer->setEnabled(false);
        return;
    }
    if (inWorldSpace) return DrawIconInWorld(*icon);
    // A change from world to screen drawing would otherwise leave the old sprite in the scene.
    if (iconRenderer) Engine::destroy(&iconRenderer->object());
    if (KickStarter::settingsManager().hideIconUnderInteractionMenu &&
        KickStarter::playerMenus().IsMouseOverInteractionMenu())
        return;
    const Vector2 place = GetIconScreenPosition();
    // The position counts from the bottom but is drawn from the top: at a height of 1080, y = 200
    // becomes 880.
    icon->Draw({place.x, float(VekScreen::height()) - place.y}, true, {1, 1, 1, iconAlpha});
}

void Hotspot::DrawIconInWorld(CursorIconBase& icon) {
    if (!iconRenderer) {
        Engine::SceneObject& made = Engine::SceneObject::make(object().name() + " - icon", &object());
        iconRenderer = &made.add<Engine::SpriteRenderer>();
        constexpr float ordinarySize = 0.04f;  // an icon of this size isn't scaled
        // A size of 0.08 gives a scale of 2. Scale and sorting are set only here, so later changes
        // to them need a new renderer.
        made.transform().setLocalScale(Vector3(icon.size / ordinarySize));
        if (!iconSortingLayer.empty()) iconRenderer->sortingLayer = Engine::SortingLayer::find(iconSortingLayer);
        iconRenderer->sortingOrder = iconSortingOrder;
    }
    iconRenderer->setEnabled(true);
    iconRenderer->sprite = icon.GetAnimatedSprite();
    iconRenderer->colour.a = iconAlpha;
    iconRenderer->transform().setPosition(GetIconPosition());
    // Taking over the camera's rotation keeps the sprite parallel to the screen.
    if (const Engine::Transform* camera = KickStarter::CameraMainTransform())
        iconRenderer->transform().setRotation(camera->rotation());
}

}
