#include "vekworks/menu/MenuElement.h"

#include <algorithm>

#include "engine/core/FieldCopier.h"
#include "engine/core/Numbers.h"
#include "engine/text/RichText.h"
#include "engine/ui/Button.h"
#include "engine/ui/EventTrigger.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/canvas/UISlotClick.h"
#include "vekworks/options/Options.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/speech/RuntimeLanguages.h"

namespace Vek {

using Engine::Object;
using Engine::SceneObject;

// ---- Copying

namespace {

void copyFields(MenuElement& to, const MenuElement& from, const Engine::Class& type) {
    Engine::FieldCopier().copy(type.cast(&to), type.cast(const_cast<MenuElement*>(&from)), type.fields());
}

}

void MenuElement::Declare() {
    const std::unique_ptr<Object> fresh = type().make();
    copyFields(*this, static_cast<MenuElement&>(*fresh), type());
}

std::shared_ptr<MenuElement> MenuElement::DuplicateSelf(bool /*fromEditor*/, bool ignoreCanvasUI) const {
    std::shared_ptr<MenuElement> made(static_cast<MenuElement*>(type().make().release()));
    copyFields(*made, *this, type());
    if (ignoreCanvasUI) made->linkedUiID = 0;
    return made;
}

void MenuElement::Copy(const MenuElement& element) {
    copyFields(*this, element, Engine::classOf<MenuElement>());
}

void MenuElement::Initialise(Menu* menu) {
    parentMenu = menu;
}

void MenuElement::OnMenuTurnOn(Menu* menu) {
    parentMenu = menu;
}

// ---- Clicks

void MenuElement::ProcessClickUI(Menu* menu, int slot, MouseState mouseState) {
    if (PlayerInput* input = KickStarter::playerInput()) input->ResetClick();
    ProcessClick(menu, slot, mouseState);
}

bool MenuElement::ProcessClick(Menu* menu, int slot, MouseState mouseState) {
    SceneSettings* scene = KickStarter::sceneSettings();
    if (clickSound && scene) scene->PlayDefaultSound(clickSound, false);
    EventManager::Call_OnMenuElementClick(menu, this, slot, int(mouseState));
    return true;
}

bool MenuElement::ListensTo(const Object* control) {
    std::erase_if(heardControls, [](const auto& heard) { return !heard; });
    if (!control || std::ranges::find(heardControls, control, [](const auto& heard) { return heard.get(); }) !=
                        heardControls.end())
        return false;
    heardControls.emplace_back(const_cast<Object*>(control));
    return true;
}

void MenuElement::CreateUIEvent(Engine::Button* button, Menu* menu, UIPointerState uiPointerState, int slotIndex,
                                bool liveState) {
    if (!ListensTo(button)) return;
    const auto click = [this, menu = Engine::Ref<Menu>(menu), slotIndex, liveState] {
        if (liveState)
            ProcessLiveClick(menu, slotIndex);
        else if (isClickable)
            ProcessClickUI(menu, slotIndex, MouseState::SingleClick);
    };
    if (uiPointerState == UIPointerState::PointerClick) {
        button->onClick.add(this, click);
        return;
    }
    auto& trigger = Engine::EventTrigger::of(button->object());
    (uiPointerState == UIPointerState::PointerDown ? trigger.onDown : trigger.onEnter)
        .add(this, [click, button](Engine::PointerEvent&) {
            if (button->isInteractable()) click();
        });
}

void MenuElement::ProcessLiveClick(Menu* menu, int slot) {
    if (!isClickable) return;
    const PlayerInput* input = KickStarter::playerInput();
    ProcessClickUI(menu, slot, input ? input->GetMouseState(false) : MouseState::SingleClick);
}

void MenuElement::CreateHoverSoundHandler(Engine::Selectable* selectable, Menu* menu, int slotIndex) {
    if (!selectable)
        VekDebug::LogWarning("No linked Selectable found for element " + title + " inside menu " +
                             (menu ? menu->title : ""));
    else if (!selectable->get<UISlotClick>())
        selectable->object().add<UISlotClick>().Setup(menu, this, slotIndex);
}

void MenuElement::CreateRightClickHandler(Engine::Selectable* selectable, Menu* menu, int slotIndex) {
    if (!selectable) return;
    auto* relay = selectable->get<UISlotClickRight>();
    if (!relay) {
        Engine::destroyNow(selectable->get<UISlotClick>());
        relay = &selectable->object().add<UISlotClickRight>();
    }
    relay->Setup(menu, this, slotIndex);
}

// ---- Controls

void MenuElement::WarnOfMissingUI() const {
    VekDebug::LogWarning("Cannot find linked UI Element for " + title);
}

void MenuElement::LinkSlot(const Engine::Component* control) {
    linkedSlots = {control ? control->get<Engine::RectTransform>() : nullptr};
}

Engine::RectTransform* MenuElement::GetRectTransform(int slot) const {
    return slot >= 0 && slot < int(linkedSlots.size()) ? linkedSlots[slot].get() : nullptr;
}

SceneObject* MenuElement::GetObjectToSelect(int slotIndex) const {
    const Engine::RectTransform* rect = GetRectTransform(slotIndex);
    return rect && rect->get<Engine::Selectable>() ? &rect->object() : nullptr;
}

bool MenuElement::IsSelectedByEventSystem(int slotIndex) const {
    const SceneObject* object = GetObjectToSelect(slotIndex);
    return object && KickStarter::playerMenus().IsEventSystemSelectingObject(object);
}

int MenuElement::GetSlotIndex(const SceneObject* object) const {
    for (size_t slot = 0; object && slot < linkedSlots.size(); ++slot)
        if (linkedSlots[slot] && &linkedSlots[slot]->object() == object) return int(slot);
    return -1;
}

bool MenuElement::ReferencesObjectOrID(const SceneObject* object, int id) const {
    return GetSlotIndex(object) >= 0 || (id && id == linkedUiID);
}

void MenuElement::ShowText(Engine::RichText& on, const std::string& text) {
    if (text.find('[') != text.npos)
        on.text = AdvGame::ConvertTokens(text);
    else if (on.text != text)
        on.text = text;
}

void MenuElement::UpdateUISelectable(Engine::Selectable* selectable, UISelectableHideStyle hideStyle) const {
    if (!selectable) return;
    if (hideStyle == UISelectableHideStyle::DisableObject)
        selectable->object().setActive(IsVisible());
    else
        selectable->interactable = IsVisible() && uiIsInteractable;
}

void MenuElement::HideAllUISlots() {
    for (const auto& slot : linkedSlots) {
        if (!slot) continue;
        if (auto* selectable = slot->get<Engine::Selectable>())
            UpdateUISelectable(selectable, uiSelectableHideStyle);
        else
            slot->object().setActive(false);
    }
}

void MenuElement::SetUIInteractableState(bool state) {
    uiIsInteractable = state;
    for (const auto& slot : linkedSlots)
        if (auto* selectable = slot ? slot->get<Engine::Selectable>() : nullptr) selectable->interactable = state;
}

// ---- Visibility and labels

void MenuElement::setIsVisible(bool value) {
    if (isVisible_ == value) return;
    isVisible_ = value;
    EventManager::Call_OnMenuElementChangeVisibility(this);
}

std::string MenuElement::GetVisibilitySaveData() const {
    return Engine::textOfNumber(ID) + (IsVisible() ? "=True+" : "=False+");
}

const std::string& MenuElement::TranslateLabel(int languageNumber) {
    if (languageNumber == Options::GetLanguage()) {
        if (cachedLabel.empty() && GetLabelToTranslate() != untranslated) UpdateLabel(languageNumber);
        return cachedLabel;
    }
    return otherLabel = RuntimeLanguages::Translated(GetLabelToTranslate(), lineID, languageNumber,
                                                     Vek_TextType::MenuElement);
}

void MenuElement::UpdateLabel(int languageNumber) {
    const std::string label = GetLabelToTranslate();
    if (label.empty()) return;
    // Without a line ID, the label was set at run time and is already in the player's language.
    cachedLabel =
        lineID < 0 ? label : RuntimeLanguages::Translated(label, lineID, languageNumber, Vek_TextType::MenuElement);
    if (cachedLabel.empty()) untranslated = label;
}

void MenuElement::Shift(Vek_ShiftInventory /*shiftType*/, int /*amount*/) {
    VekDebug::LogWarning("The MenuElement " + title + " cannot be 'Shifted'");
}

}
