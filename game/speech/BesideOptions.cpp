/*
 * Moves the portraits and the window's parts between their authored heights and the screen's edge
 * while options are shown. Remember() has to run first, while everything still stands as authored,
 * because the later moves and the canvas order are restored from what it stores. Begin() clears
 * the way, GoBehind() puts the window under the options, and End() reverses both.
 */
#include "game/speech/BesideOptions.h"

#include <utility>

#include "engine/motion/Tweens.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/speech/SubtitlesBG.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/speech/Conversation.h"

using namespace Engine;

namespace {

/// An answer begins when the options have faded, but what follows a talk that was left begins at once.
float timeUntilOptionsFaded() {
    const Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName("Conversation");
    const Vek::PlayerInput* input = Vek::KickStarter::playerInput();
    const Vek::Conversation* talk = input ? input->activeConversation.get() : nullptr;
    return menu && menu->IsEnabled() && !(talk && talk->IsAnswering()) ? menu->fadeSpeed : 0;
}

}

void BesideOptions::Remember() {
    std::vector<const Component*> parts{window.sp_char_left, window.sp_char_left_swap};
    parts.insert(parts.end(), besideWheel.begin(), besideWheel.end());
    // Without anybody in besideWheel the list stays empty, and StandOnEdge() then moves nothing.
    for (const Component* part : parts)
        if (part && !besideWheel.empty()) heights.emplace_back(&rectOf(*part), rectOf(*part).anchoredPosition().y);
    if (const auto* canvas = window.get<Canvas>()) order = canvas->sortingOrder;
}

void BesideOptions::Begin() {
    using Menu = ConversationManager_Modify;
    const bool isWheel = Menu::WantedMode() == Menu::ShowingMode::Normal;
    if (isWheel) window.LightRight();
    isOn = true;
    auto* group = window.get<CanvasGroup>();
    if (!group) return;
    for (CanvasGroup* person : besideWheel)
        if (person) person->fadesAlone = isWheel;
    StandOnEdge(isWheel);
    // Nobody sees an invisible window move, so the parts jump to their places at once.
    if (group->alpha == 0) standing.complete();  // it opens with the wheel
    group->blocksPointer = false;                // the options have their own buttons
    window.Fade(0, 0.1f);
}

void BesideOptions::End() {
    // Without a Begin() before it, this changes nothing.
    if (!std::exchange(isOn, false)) return;
    if (auto* canvas = window.get<Canvas>()) canvas->sortingOrder = order;
    const float wait = timeUntilOptionsFaded();
    StandOnEdge(false, wait);
    // With slideTime 0.5 and no wait, the window is opaque after 0.5 s and people arrive after 0.6
    // s, so they rejoin its fading only when that is over.
    standing.onEnd([this] {
        for (CanvasGroup* person : besideWheel)
            if (person) person->fadesAlone = false;
    });
    if (auto* group = window.get<CanvasGroup>()) group->blocksPointer = true;
    window.Fade(1, slideTime).delay(wait);
}

void BesideOptions::GoBehind(const Canvas& options) const {
    if (auto* canvas = window.get<Canvas>()) canvas->sortingOrder = options.sortingOrder - 1;
}

void BesideOptions::FadeWith(const Sequence& closing) const {
    for (CanvasGroup* person : besideWheel)
        if (person && person->fadesAlone) closing.insert(0, fadeTo(*person, 0, slideTime));
}

void BesideOptions::StandOnEdge(bool isOnEdge, float after) {
    // An earlier move would otherwise go on pulling the same parts elsewhere.
    standing.kill();
    const Sequence move;
    for (const auto& [part, height] : heights) {
        if (!part) continue;
        RectTransform& rect = *part;
        // The authored height tells them apart: a person at 120 goes down to -8, while a part at 0
        // that is 200 high goes to -200, just out of view.
        const bool isPerson = height > 0;
        const float edge = isPerson ? -8 : -rect.size().y;  // a portrait may have an outline at its end
        const bool waits = isPerson && !isOnEdge;           // for the window to cover them
        const Ease ease = waits ? Ease::InOutSine : isPerson == isOnEdge ? Ease::OutSine : Ease::InSine;
        // People rise a fifth of slideTime after the window's parts, which by then have begun to
        // cover their lower end.
        move.insert(after + (waits ? slideTime / 5 : 0),
                    anchorTo<1>(rect, isOnEdge ? edge : height, slideTime).ease(ease));
    }
    standing = move.boundTo(&window);
}
