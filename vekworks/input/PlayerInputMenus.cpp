// Control of conversations, arrow prompts and menus by keyboard and pad.
#include <algorithm>
#include <cmath>
#include <limits>

#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/ArrowPrompt.h"
#include "vekworks/managers/MenuManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/elements/MenuDialogList.h"
#include "vekworks/speech/Conversation.h"

namespace Vek {

using Engine::Vector2;

// ---- Conversations

void PlayerInput::EndConversation() {
    if (activeConversation) activeConversation->TurnOff();
}

namespace {

/// Runs the first requested option of nine, counted from the first visible one.
template <class IsAsked>
void runOption(const Engine::Ref<Conversation>& conversation, const IsAsked& isAsked) {
    if (!conversation || !KickStarter::settingsManager().runConversationsWithKeys) return;
    // Options are counted from the list's scroll position. With an offset of 3, the first key runs
    // option 3 and the second runs option 4, which are the two topmost visible ones. Without a
    // linked list, counting starts at 0.
    const MenuDialogList* list = conversation->LinkedDialogList();
    // The return ends the loop, so if several keys go down in the same frame, only the lowest
    // number runs.
    for (int number = 0; number < 9; ++number)
        if (isAsked(number)) return conversation->RunOption((list ? list->offset : 0) + number, false);
}

}

void PlayerInput::DetectConversationInputs() {
    static constexpr std::string_view options[] = {"DialogueOption1", "DialogueOption2", "DialogueOption3",
                                                   "DialogueOption4", "DialogueOption5", "DialogueOption6",
                                                   "DialogueOption7", "DialogueOption8", "DialogueOption9"};
    runOption(activeConversation, [&](int number) { return InputGetButtonDown(options[number]); });
}

void PlayerInput::DetectConversationNumerics() {
    runOption(activeConversation, [](int number) {
        // Indices start at 0 but keys at 1, so option 0 answers to "1" and option 8 to "9", on the
        // keypad or the main row.
        const std::string digit = std::to_string(number + 1);
        return Engine::Input::isKeyPressed("keypad " + digit) || Engine::Input::isKeyPressed(digit);
    });
}

// ---- Arrow prompts

void PlayerInput::RemoveActiveArrows() {
    if (activeArrows) activeArrows->TurnOff();
}

ArrowPrompt* PlayerInput::ShownArrows() const {
    // A prompt can be set and yet be turned off, so both are tested. The plain pointer is only
    // borrowed from activeArrows and shouldn't be kept.
    return activeArrows && activeArrows->isActive() ? activeArrows.get() : nullptr;
}

bool PlayerInput::ActiveArrowsDisablingHotspots() const {
    const ArrowPrompt* arrows = ShownArrows();
    return arrows && arrows->disableHotspots;
}

void PlayerInput::PressArrows(const SettingsManager& settings) {
    // An own reference, because activeArrows may change while Push runs. The comparison before
    // Click then keeps one input from also clicking a prompt that is no longer the current one.
    const Engine::Ref<ArrowPrompt> arrows = activeArrows;
    const ArrowPromptType type = arrows->arrowPromptType;
    if (type != ArrowPromptType::ClickOnly) {
        // Vertical is negated because the way is measured down the screen, so up is negative.
        Vector2 way{InputGetAxis("Horizontal"), -InputGetAxis("Vertical")};
        if (settings.inputMethod == InputMethod::TouchScreen && drag.State() == DragState::ScreenArrows) {
            const float whole = settings.dragRunThreshold * settings.dragWalkThreshold;  // on purpose their product
            // Scales the drag to the range of a stick. With thresholds of 4 and 5 the whole is 20,
            // so a drag of 19 gives 0.95. If the whole is 0, the raw way is used, which avoids a
            // division by zero.
            way = whole > 0 ? drag.Way() / whole : drag.Way();
        }
        const float threshold = settings.inputMethod == InputMethod::MouseAndKeyboard ? 0.05f : 0.95f;
        arrows->Push(way, threshold);  // a stick has to be pushed almost fully
    }
    if (type != ArrowPromptType::KeyOnly && activeArrows == arrows && clicks.state == MouseState::SingleClick)
        arrows->Click(GetInvertedMouse());
}

// ---- Menus

void PlayerInput::setCanKeyboardControlMenusDuringGameplay(bool value) {
    PlayerMenus& menus = KickStarter::playerMenus();
    // Only a change from true to false deselects, and the loop ends at the first menu for which
    // that succeeds. The field is set after the loop, so the menus are asked while control is
    // still on.
    if (canKeyboardControlMenusDuringGameplay && !value)
        for (Menu* menu : PlayerMenus::GetMenus())
            if (menu->CanCurrentlyKeyboardControl(GameState::Normal) && menus.DeselectEventSystemMenu(menu)) break;
    canKeyboardControlMenusDuringGameplay = value;
}

namespace {

/// Selects the slot to which the way costs least, if it isn't infinite.
template <class Cost>
void selectCheapest(Menu& menu, const Cost& costOf) {
    const auto centreOf = [](const MenuElement& element, int slot) {
        return element.GetSlotRectRelative(slot).centre();
    };
    // Needs a selected element. keepSelection returns early without one, and InputControlMenu
    // tests for it before it moves the selection.
    const Vector2 start = centreOf(*menu.selected_element, menu.selected_slot);
    MenuElement* next = nullptr;
    int nextSlot = 0;
    float least = std::numeric_limits<float>::infinity();
    for (MenuElement* element : menu.visibleElements) {
        if (!element || !element->isClickable || !element->IsVisible()) continue;
        for (int slot = 0; slot < element->GetNumSlots(); ++slot) {
            const float cost = costOf(centreOf(*element, slot) - start);
            // On equal costs the slot found first stays, so the order of visibleElements breaks
            // ties. As least starts at infinity, a slot of infinite cost can't be chosen, and if
            // no slot qualifies the selection remains.
            if (cost >= least) continue;
            least = cost;
            next = element;
            nextSlot = slot;
        }
    }
    if (next) menu.Select(next, nextSlot);
}

/// To the nearest slot in that direction.
void moveSelection(Menu& menu, Vector2 way) {
    selectCheapest(menu, [way](Vector2 step) {
        // The way is a unit vector along one axis, so this is the distance in that direction.
        // Moving right, a slot at (30, 0) costs 30, while one at (20, 10) costs 20 + 2 * 10 = 40
        // although it is nearer. The selected slot itself has 0 ahead and is left out.
        const float ahead = glm::dot(step, way);
        return ahead > 0.5f ? ahead + 2 * glm::length(step - way * ahead)  // prefers slots straight ahead
                            : std::numeric_limits<float>::infinity();
    });
}

/// If the selected slot has gone, the last one of its list takes its place, or else the nearest one.
void keepSelection(Menu& menu) {
    const MenuElement* present = menu.selected_element;
    if (!present) return menu.AutoSelect();
    // If a list shrinks from 6 slots to 4, a selected slot 5 becomes 3. A hidden element counts as
    // having no slots, so the search for the nearest one begins from where it was.
    if (const int slots = present->IsVisible() ? present->GetNumSlots() : 0)
        menu.selected_slot = std::min(menu.selected_slot, slots - 1);
    else
        selectCheapest(menu, [](Vector2 step) { return glm::length(step); });
}

}

/// Canvas menus are controlled by the event system instead. Each push moves the selection by one slot.
void PlayerInput::InputControlMenu(Menu* menu) {
    const StateHandler& states = KickStarter::stateHandler();
    const MenuManager& manager = KickStarter::menuManager();
    if (!menu || KickStarter::settingsManager().inputMethod == InputMethod::TouchScreen || menu->IsCanvasUI())
        return;
    const GameState state = states.gameState();
    if (!menu->IsOn() || !menu->CanCurrentlyKeyboardControl(state)) return;
    // Runs before the test for steering, so the selection stays valid even while the keys don't
    // control this menu.
    keepSelection(*menu);
    // Gameplay needs the extra permission of canKeyboardControlMenusDuringGameplay, because the
    // same axes also move the player there.
    const bool isSteered = state == GameState::DialogOptions || state == GameState::Paused ||
                           (state == GameState::Cutscene && menu->CanBeUsedInCutscene()) ||
                           (states.IsInGameplay() && canKeyboardControlMenusDuringGameplay);
    if (!isSteered || KickStarter::playerMenus().IsCyclingInteractionMenu()) return;
    const Vector2 push{InputGetAxisRaw(manager.horizontalInputAxis), InputGetAxisRaw(manager.verticalInputAxis)};
    const bool isPushed = std::abs(push.x) > directMenuThreshold || std::abs(push.y) > directMenuThreshold;
    // The flag stays set until both axes fall back to the threshold, so holding a key doesn't run
    // through the slots. It is shared by all menus handled here, so one push moves the selection
    // in at most one of them.
    if (isPushed && !isSelectionPushed && menu->selected_element) {
        // The stronger axis decides, and equal ones count as vertical. A push of (0.9, 0.4)
        // becomes (1, 0), and (0.2, 0.8) becomes (0, -1), as slot positions count down the screen.
        const bool isSideways = std::abs(push.x) > std::abs(push.y);
        moveSelection(*menu,
                      isSideways ? Vector2(std::copysign(1, push.x), 0) : Vector2(0, -std::copysign(1, push.y)));
    }
    isSelectionPushed = isPushed;
}

}
