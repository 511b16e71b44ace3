/*
 * Holds what players can do with an object and whether it can be found at the moment. Turning it
 * on or off, camera limits and loss of view all meet in Place, which writes the result into the
 * object's layer; CanBeFound and the player's detector read it from there. The Run methods check
 * what they are given and hand over to PlayerInteraction. For cycling, one index runs through the
 * use buttons and on through the inventory buttons that match, so the steps and lookups have to
 * count in the same way.
 */
#include "vekworks/interaction/Hotspot.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/picture/Sprite.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/shapes/TouchShape.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/interaction/DetectHotspots.h"
#include "vekworks/interaction/Highlight.h"
#include "vekworks/interaction/InteractiveBoundary.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/MatchingInvInteractionData.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/SettingsLayer.h"

namespace Vek {

namespace {

/// Warns about authored interactions that can never run.
void warnOfUnusedParts(const Hotspot& hotspot) {
    const auto warn = [&](const std::string& message) {
        Engine::Log::warnOnce(VekDebug::PlaceOf(&hotspot) + "/Hotspot: " + message);
    };
    // Each of these answers to its icon then, whether that is chosen before or in a menu.
    const SettingsManager& settings = KickStarter::settingsManager();
    // With a menu and a method that isn't context sensitive, use buttons count as provided even
    // without their flag.
    const bool areIconsChosen = settings.interactionMethod != Vek_InteractionMethod::ContextSensitive &&
                                settings.SelectInteractionMethod() == SelectInteractions::ClickingMenu;
    const struct {
        bool isWritten, isProvided;
        const char *what, *provides;
    } parts[] = {
        {!hotspot.useButtons.empty(), hotspot.provideUseInteraction || areIconsChosen, "useButtons",
         "provideUseInteraction"},
        {hotspot.lookButton.IsButtonModified(), hotspot.provideLookInteraction, "lookButton",
         "provideLookInteraction"},
        {!hotspot.invButtons.empty(), hotspot.provideInvInteraction, "invButtons", "provideInvInteraction"},
        {hotspot.unhandledUseButton.IsButtonModified(), hotspot.provideUnhandledUseInteraction,
         "unhandledUseButton", "provideUnhandledUseInteraction"},
        {hotspot.unhandledInvButton.IsButtonModified(), hotspot.provideUnhandledInvInteraction,
         "unhandledInvButton", "provideUnhandledInvInteraction"}};
    // A part is reported only if it has been filled in while its flag is off; empty parts stay
    // quiet.
    for (const auto& [isWritten, isProvided, what, provides] : parts)
        if (isWritten && !isProvided)
            warn(std::string("players can't use its ") + what + " without \"" + provides + "\": true");

    const auto walks = [](const Button& button) { return button.playerAction == PlayerAction::WalkToMarker; };
    if (!hotspot.walkToMarker && (std::ranges::any_of(hotspot.useButtons, walks) || walks(hotspot.lookButton) ||
                                  std::ranges::any_of(hotspot.invButtons, walks)))
        warn("\"WalkToMarker\" leads nowhere without a \"walkToMarker\"");
}

/// A box without a size gets that of the picture beside it.
void fitToPicture(const Hotspot& hotspot) {
    auto* box = hotspot.get<Engine::BoxShape>();
    const auto* picture = hotspot.get<Engine::SpriteRenderer>();
    // Only a size of exactly zero is replaced, so a box with a size of its own keeps it.
    if (!box || box->size != Engine::Vector2(0) || !picture || !picture->sprite) return;
    const Engine::Rect bounds = picture->sprite->bounds();
    box->size = {bounds.width, bounds.height};
    // The offset is the centre of the box, while bounds give a corner: x = -1 and a width of 4
    // lead to an offset of 1.
    box->offset = Engine::Vector2(bounds.x, bounds.y) + box->size / 2.0f;
    box->changed();
}

}

void Hotspot::onCreated() {
    warnOfUnusedParts(*this);
    fitToPicture(*this);
    if (displayLineID < 0) displayLineID = lineID;
    // Any other layer is kept, so a hotspot that begins on the deactivated layer stays off.
    if (object().layer() == 0) placeOnLayer(object(), &SettingsManager::hotspotLayer);  // none was chosen
    // A copy of one whose icon is in the scene has a copy of that, too.
    if (const Engine::SceneObject* icon = object().find(object().name() + " - icon"))
        iconRenderer = icon->get<Engine::SpriteRenderer>();
}

void Hotspot::onEnabled() {
    Registered::onEnabled();
    hear(EventManager::OnSwitchCamera, &Hotspot::OnSwitchCamera);
    // The event only tells of later switches, so the camera that is attached already has to be
    // applied here.
    if (_limitToCamera && KickStarter::mainCamera()) LimitToActiveCamera(KickStarter::mainCamera()->attachedCamera);
}

// ---- On and off

bool Hotspot::IsDeactivated() const {
    return isOnLayer(object(), &SettingsManager::deactivatedLayer);
}

/// Its layer tells everybody where it stands, and only this function changes it.
void Hotspot::Place(bool canBeFound) {
    const bool isOutOfView = foundInItsView.has_value();
    // While it is out of view, a request to turn it on or off is only remembered, and the layer
    // stays deactivated. SetOutOfView(false) applies it later.
    if (isOutOfView) foundInItsView = canBeFound;
    auto layer = &SettingsManager::hotspotLayer;
    // Being off or out of view outweighs being distant, and being distant outweighs the normal
    // layer.
    if (!canBeFound || isOutOfView)
        layer = &SettingsManager::deactivatedLayer;
    else if (tooFarAway || isUnhandled)
        layer = &SettingsManager::distantHotspotLayer;
    placeOnLayer(object(), layer);
}

namespace {

void takeFromReach(Hotspot& hotspot) {
    // The detector drops it at once this way, instead of at its next zone callback.
    if (const Player* player = KickStarter::player(); player && player->hotspotDetector)
        player->hotspotDetector->ForceRemoveHotspot(&hotspot);
}

}

void Hotspot::SetOutOfView(bool value) {
    if (!value && !foundInItsView.has_value()) return;
    // If it is already out of view, the remembered value is used. The layer would say
    // "deactivated" then, and a second call would forget that the hotspot was on.
    const bool canBeFound = foundInItsView.value_or(!IsDeactivated());
    // Place reads this field, so it has to be set first; emptied, it lets the real layer through
    // again.
    foundInItsView = value ? std::optional(canBeFound) : std::nullopt;
    Place(canBeFound);
    if (value) takeFromReach(*this);
}

void Hotspot::TurnOn(bool manualSet) {
    // Without manualSet only the layer changes. isOn keeps the last explicit wish, which is how a
    // camera limit can be lifted again later.
    Place(true);
    if (!manualSet) return;
    // The event is only sent if isOn really changes, so turning it on twice tells once.
    if (!std::exchange(isOn, true)) EventManager::Call_OnTurnHotspot(this, true);
    // If it is limited to a camera that isn't attached, it goes back to the deactivated layer
    // here, although isOn remains true.
    if (const MainCamera* camera = KickStarter::mainCamera()) LimitToActiveCamera(camera->attachedCamera);
}

void Hotspot::TurnOff(bool manualSet) {
    Place(false);
    if (!manualSet) return;
    if (std::exchange(isOn, false)) EventManager::Call_OnTurnHotspot(this, false);
    takeFromReach(*this);
}

bool Hotspot::IsOn() const {
    // A hotspot that is only hidden by its camera limit still counts as on.
    return isOn || !IsDeactivated();
}

void Hotspot::LimitToActiveCamera(_Camera* camera) {
    if (!_limitToCamera) return;
    // isOn is asked so that a switch of cameras doesn't revive what was turned off explicitly. The
    // calls pass false because TurnOn(true) would come back to this function.
    if (_limitToCamera == camera && isOn)
        TurnOn(false);
    else
        TurnOff(false);
}

void Hotspot::OnSwitchCamera(_Camera* /*fromCamera*/, _Camera* toCamera, float /*transitionTime*/) {
    LimitToActiveCamera(toCamera);
}

bool Hotspot::PlayerIsWithinBoundary() const {
    // Without a boundary or a player there is nothing to be outside of, which counts as within.
    return !interactiveBoundary || !KickStarter::player() || interactiveBoundary->PlayerIsPresent();
}

bool Hotspot::CanBeFound() const {
    // A hotspot on the distant layer passes this test; one that isUnhandled doesn't, whatever its
    // layer.
    return isActive() && !IsDeactivated() && !isUnhandled && PlayerIsWithinBoundary();
}

// ---- Interactions

void Hotspot::RunUseInteraction(int iconID) {
    PlayerInteraction* interaction = KickStarter::playerInteraction();
    // Without use buttons nothing happens, and anything below -1 is passed on as -1.
    if (!useButtons.empty() && interaction) interaction->UseHotspot(this, std::max(iconID, -1));
}

void Hotspot::RunUseInteraction(const std::string& iconID) {
    // Text that isn't a number becomes -1.
    RunUseInteraction(Engine::numberOfText<int>(iconID).value_or(-1));
}

void Hotspot::RunExamineInteraction() {
    if (PlayerInteraction* interaction = KickStarter::playerInteraction()) interaction->ExamineHotspot(this);
}

void Hotspot::RunInventoryInteraction(InvInstance* invInstance) {
    // Null stands for the selected item; if none is selected either, nothing is run.
    if (!invInstance) invInstance = KickStarter::runtimeInventory().SelectedInstance();
    if (PlayerInteraction* interaction = KickStarter::playerInteraction(); interaction && invInstance)
        interaction->UseInventoryOnHotspot(this, invInstance, false);
}

void Hotspot::RunInventoryInteraction(int itemID) {
    // The instance is made for this call, so the inventory isn't asked here whether the player
    // carries the item.
    const auto instance = std::make_shared<InvInstance>(itemID, 1);
    RunInventoryInteraction(instance.get());
}

void Hotspot::RunInteraction(Button* button) {
    PlayerInteraction* interaction = KickStarter::playerInteraction();
    // A button of another hotspot is refused, as is a disabled one.
    if (!interaction || !button || !IsOwn(button) || button->isDisabled) return;
    if (button == &lookButton)
        RunExamineInteraction();
    else
        interaction->RunButton(*this, *button);
}

void Hotspot::SetButtonState(Button* button, bool isEnabled) {
    // isDisabled and isEnabled are opposites, so if they differ the button is in the wanted state
    // already, and neither the icon nor listeners are bothered.
    if (!button || !IsOwn(button) || button->isDisabled != isEnabled) return;
    button->isDisabled = !isEnabled;
    ResetMainIcon();
    EventManager::Call_OnHotspotSetInteractionState(this, button, isEnabled);
}

namespace {

bool lies(const std::vector<Button>& buttons, const Button* button) {
    // Addresses are compared, not contents: a copy of a button isn't recognised, and a pointer
    // taken before the vector grew may no longer match.
    return std::ranges::any_of(buttons, [&](const Button& one) { return &one == button; });
}

}

bool Hotspot::IsOwn(const Button* button) const {
    return button == &useButton || button == &lookButton || button == &unhandledUseButton ||
           button == &unhandledInvButton || lies(useButtons, button) || lies(invButtons, button);
}

InteractionType Hotspot::GetButtonInteractionType(const Button* button) const {
    if (button == &lookButton) return InteractionType::Examine;
    // Whatever isn't found elsewhere is reported as Use, even null or a button of another hotspot,
    // so callers who aren't sure have to ask IsOwn first.
    return button == &unhandledInvButton || lies(invButtons, button) ? InteractionType::Inventory
                                                                     : InteractionType::Use;
}

Button* Hotspot::GetFirstUseButton() {
    return firstWith(useButtons, false, &Button::isDisabled);
}

bool Hotspot::IsSingleInteraction() const {
    // This depends on the hotspot's own oneClick, while HasContextUse also accepts a context
    // sensitive method in the settings.
    return oneClick && provideUseInteraction && GetFirstUseButton();
}

bool Hotspot::HasContextUse() const {
    const bool isContextual =
        oneClick || KickStarter::settingsManager().interactionMethod == Vek_InteractionMethod::ContextSensitive;
    return isContextual && provideUseInteraction && GetFirstUseButton();
}

bool Hotspot::HasContextLook() const {
    return provideLookInteraction && !lookButton.isDisabled;
}

bool Hotspot::HasInventoryInteraction(const InvInstance* invInstance) const {
    return InvInstance::IsValid(invInstance) && FindInvButton(*invInstance);
}

bool Hotspot::HasInventoryInteraction(const InvItem* invItem) const {
    // Given an item instead of an instance, only its ID is compared; the mode in which it is
    // selected plays no part, unlike in FindInvButton.
    return provideInvInteraction && invItem && std::ranges::any_of(invButtons, [&](const Button& button) {
               return button.invID == invItem->id && !button.isDisabled;
           });
}

const Button* Hotspot::FindInvButton(const InvInstance& invInstance, bool alsoDisabled) const {
    // If items can be given as well as used, one item may have a button for each mode, and the
    // mode of the instance decides between them. Otherwise the first button with its ID is taken.
    const bool isModeAsked = KickStarter::settingsManager().CanGiveItems();
    if (!provideInvInteraction) return nullptr;
    for (const Button& button : invButtons) {
        if (button.invID != invInstance.ItemID() || (button.isDisabled && !alsoDisabled)) continue;
        if (!isModeAsked || button.selectItemMode == invInstance.SelectItemMode()) return &button;
    }
    return nullptr;
}

// ---- Cycling through interactions

const MatchingInvInteractionData* Hotspot::GetMatchingInvInteractionData(bool rebuild) {
    // The matches are kept between calls. StepInteraction rebuilds them, and GetInteraction reads
    // the kept ones, so an index still means what it meant when it was chosen.
    if (rebuild || !matchingInvInteractionData)
        matchingInvInteractionData = std::make_shared<MatchingInvInteractionData>(*this);
    return matchingInvInteractionData.get();
}

/// The next available interaction in that direction, wrapping around.
int Hotspot::StepInteraction(int i, int by) {
    // Places below uses are use buttons, and the matching inventory buttons follow.
    const int uses = provideUseInteraction ? int(useButtons.size()) : 0;
    const int count = uses + GetMatchingInvInteractionData(true)->NumMatchingInteractions();
    // A negative start means that nothing is chosen yet: one step forwards then leads to 0, one
    // step back to the last place.
    if (i < 0) i = by > 0 ? -1 : count;
    for (int tried = 0; tried < count; ++tried) {
        // Adding count keeps the sum from going negative: with four places, a step back from 0 is
        // (0 - 1 + 4) % 4 = 3. Without any places the loop isn't entered, so there is no division
        // by zero.
        i = (i + by + count) % count;
        if (i >= uses || !useButtons[size_t(i)].isDisabled) return i;
    }
    // Each place has been tried once, and all were disabled use buttons, or there were none.
    return -1;
}

Button* Hotspot::GetInteraction(int i) {
    const int uses = provideUseInteraction ? int(useButtons.size()) : 0;
    if (i < uses) return i < 0 ? nullptr : &useButtons[size_t(i)];
    const MatchingInvInteractionData* matching = GetMatchingInvInteractionData(false);
    if (i - uses >= matching->NumMatchingInteractions()) return nullptr;
    const size_t index = size_t(matching->GetInvInteractionIndex(i - uses));
    // A negative index has become a huge number in the cast, so this one comparison rejects it,
    // too.
    return index < invButtons.size() ? &invButtons[index] : nullptr;
}

int Hotspot::GetActiveInvButtonID() {
    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    const Button* active = interaction ? GetInteraction(interaction->interactionIndex) : nullptr;
    // The answer is -1 unless the current interaction is an inventory button.
    return active && GetButtonInteractionType(active) == InteractionType::Inventory ? active->invID : -1;
}

void Hotspot::RestoreInteraction() {
    const SettingsManager& settings = KickStarter::settingsManager();
    PlayerInteraction* interaction = KickStarter::playerInteraction();
    if (!interaction) return;
    // An item in hand takes precedence, so the interaction index is left as it is.
    if (Present::inHand() && settings.CanSelectItems(false)) return;
    if (settings.SelectInteractionMethod() != SelectInteractions::CyclingCursorAndClickingHotspot) return;
    // StepInteraction would rebuild the matches itself, but lastInteractionIndex is used directly
    // and needs current ones.
    GetMatchingInvInteractionData(true);
    const bool isReset = settings.whenReselectHotspot == WhenReselectHotspot::ResetIcon;
    // A reset starts from -1, which finds the first interaction that isn't disabled.
    interaction->SetInteractionIndex(isReset ? StepInteraction(-1, 1) : lastInteractionIndex);
}

// ---- Selection

void Hotspot::Select() {
    // Listeners hear of the selection before the light and the icon change.
    EventManager::Call_OnChangeHotspot(this, true);
    if (highlight && highlight->highlightWhenSelected) highlight->HighlightOn();
    if (mainIcon) mainIcon->Reset();
}

void Hotspot::Deselect() {
    EventManager::Call_OnChangeHotspot(this, false);
    if (highlight && highlight->highlightWhenSelected) highlight->HighlightOff();
}

void Hotspot::DeselectInstant() {
    EventManager::Call_OnChangeHotspot(this, false);
    // The light goes out at once instead of fading, as it does in Deselect.
    if (highlight && highlight->highlightWhenSelected) highlight->HighlightOffInstant();
}

void Hotspot::Flash() {
    // highlightWhenSelected isn't asked here, but a highlight that is lit already ignores the
    // flash.
    if (highlight) highlight->Flash();
    if (mainIcon) mainIcon->Reset();
}

}
