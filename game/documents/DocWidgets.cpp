/*
 * Small visual parts of the notebook: tab buttons, selection cursors, pulsing arrows and focus
 * marks, and the badge. Most hold a tween that is created once or replaced when the state changes.
 * Two helpers are shared among them, one that says whether an object should look selected and one
 * that builds the endless pulse.
 */
#include "game/documents/DocWidgets.h"

#include "engine/motion/Tweens.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/input/Focus.h"
#include "game/input/InputSourceSeeker.h"
#include "game/text/LabelOfLanguage.h"
#include "game/text/ZevCommonFunc.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"

using namespace Engine;
using Vek::EventManager;
using Vek::KickStarter;

// Focus alone isn't enough: while the player uses a pointer, a focused object stays unmarked.
bool IsMarked(const SceneObject& object) {
    return FocusedObject() == &object && !InputSourceSeeker::DuringPointerInput();
}

Tween Pulse(Transform& transform, float scale, float seconds) {
    // Yoyo plays every second loop backwards, so the scale returns smoothly instead of jumping
    // back.
    return scaleTo(transform, scale, seconds).loops(Tween::endless, Tween::Loop::Yoyo);
}

// ---- Tabs

void DocTabButton::onEnabled() {
    // The label is chosen anew each time the button is enabled, and its colour is set directly,
    // since the new label may not have had the colour of the current state.
    buttonTextGroup = LabelOfLanguage(buttonText, buttonTextAR);
    if (buttonTextGroup) buttonTextGroup->colour = isOn ? textColor_on : textColor_off;
}

void DocTabButton::ChangeViewState(bool isOpen, bool instant) {
    // Repeating the present state does nothing, so a button that is already off isn't animated
    // when its tab is hidden again.
    if (std::exchange(isOn, isOpen) == isOpen) return;
    const Colour colour = isOn ? textColor_on : textColor_off;
    const float seconds = instant ? 0 : 0.2f;
    // Finishes the previous change first. Otherwise an interrupted icon could be left at a scale
    // between 1 and 1.2.
    change.kill(true);
    const Sequence sequence;
    if (pressedImage) sequence.join(fadeTo(*pressedImage, isOn ? 1 : 0, seconds));
    if (buttonTextGroup) sequence.join(colourTo(*buttonTextGroup, colour, seconds));
    // Only an animated opening makes the icon bounce: 0.2 seconds up to 1.2, then 0.2 seconds back
    // to 1.
    if (isOn && !instant && iconImage)
        sequence.join(scaleTo(iconImage->transform(), 1.2f, seconds))
            .append(scaleTo(iconImage->transform(), 1, seconds));
    change = sequence.unscaled();
    // Applies the final look within this call instead of on a later frame.
    if (instant) change.complete();
}

// ---- Selection marks

void DocCursor::ShowCursor() {
    StopTweenIfPlaying();
    if (!cursorImage) return;
    cursorImage->colour = {1, 1, 1, 1};
    Transform& place = cursorImage->transform();
    // Both moves are relative and cancel out: from x = 100 the cursor goes to 60 and back to 100.
    // Changing one distance without the other would shift it at every showing.
    showCursorSequence = Sequence()
                             .append(moveLocalTo<0>(place, -40, 0.2f).relative())
                             .append(moveLocalTo<0>(place, 40, 0.2f).relative())
                             .unscaled();
}

void DocCursor::HideCursor() {
    StopTweenIfPlaying();
    // Only the alpha changes, so the object stays active and ShowCursor can bring it back by
    // setting the colour.
    if (cursorImage) cursorImage->colour = {1, 1, 1, 0};
}

void PulsingArrows::onCreated() {
    if (_upTransform) up = Pulse(*_upTransform).boundTo(this);
    if (_downTransform) down = Pulse(*_downTransform).boundTo(this);
    // The pulses are built once and paused at once. Show resumes them.
    onDisabled();
}

void PulsingArrows::onDisabled() {
    up.pause();
    down.pause();
}

void PulsingArrows::Show(bool isShown) {
    for (Transform* arrow : {_upTransform.get(), _downTransform.get()})
        if (arrow) arrow->object().setActive(isShown);
    // Hidden arrows pause their pulses instead of ending them, so the next showing continues the
    // same tweens.
    if (!isShown) return onDisabled();
    up.resume();
    down.resume();
}

void DocFocusTransition::onFrame() {
    // Checked every frame because the mark depends on both the focus and the input source, and
    // either can change without the other.
    if (_focusRectTransform) _focusRectTransform->setActive(IsMarked(object()));
}

void DocFocusAnimation::onCreated() {
    if (_transform) pulse = Pulse(*_transform).boundTo(this);
}

void DocDiagramButtonAnimation::onCreated() {
    if (_transform) pulse = Pulse(*_transform, 1.2f, 1).boundTo(this);
}

// ---- The badge

void DocBadgeUI::onEnabled() {
    hear(EventManager::OnInventoryAdd, &DocBadgeUI::OnInventoryAdd);
    SetBadgeUI();
}

void DocBadgeUI::SetBadgeUI() {
    if (auto* group = get<CanvasGroup>()) group->alpha = 0;
}

int DocBadgeUI::GetBadgeCount(TabType tabType) const {
    switch (tabType) {
        case TabType::ResearchMemo:
            return ZevCommonFunc::GetResearchBadgeCount();
        case TabType::PeopleChart:
            return ZevCommonFunc::GetPeopleBadgeCount();
        // Tabs without a count of their own report 0.
        default:
            return 0;
    }
}

void DocUIDebug::onCreated() {
    Vek::RuntimeInventory& inventory = KickStarter::runtimeInventory();
    for (Vek::InvItem& item : KickStarter::inventoryManager().items) {
        const int kind = ItemValues::Number(item, ItemProperty::Kind);
        if (kind != DocumentKind::Person && (kind < DocumentKind::OpenTask || kind > DocumentKind::Picture))
            continue;
        const auto stack = std::make_shared<Vek::InvInstance>(&item, 1);
        inventory.PlayerInvCollection()->Add(stack.get());
    }
}
