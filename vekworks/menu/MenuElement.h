#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Class.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Selectable.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/menu/DrawnElement.h"
#include "vekworks/save/Serializer.h"

namespace Engine {
class AudioClip;
class Button;
class RichText;
}

namespace Vek {

class Menu;
class Speech;

/// Base class for the parts of a menu, such as buttons, labels and lists. Lists have several slots, counted from 0. On a
/// canvas it controls an object; otherwise it is drawn as its base class says.
class MenuElement : public Engine::Object, public DrawnElement {
public:
    OBJECT_CLASS(MenuElement)

    FIELD(int, ID);  // unique within its menu; used in saves
    FIELD(std::string, title, "Element");
    FIELD(int, lineID, -1);  // for translating its text
    HIDDEN_FIELD(bool, isVisible, true);
    FIELD(bool, isClickable);
    FIELD(std::string, alternativeInputButton);  // an input button that also clicks it
    FIELD(Engine::Ref<Engine::AudioClip>, hoverSound);
    FIELD(Engine::Ref<Engine::AudioClip>, clickSound);
    FIELD(bool, changeCursor);
    FIELD(int, cursorID);

    // For menus on a canvas
    FIELD(int, linkedUiID);  // constant ID of the object that it controls
    FIELD(UISelectableHideStyle, uiSelectableHideStyle, UISelectableHideStyle::DisableObject);

    Engine::Ref<Menu> parentMenu;
    int numSlots = 1;
    int offset = 0;  // index of the first visible slot, in a list that scrolls
    std::string cachedLabel;

    // ---- For subclasses

    /// Resets all authored fields to their defaults.
    virtual void Declare();
    /// Creates a copy of the element for another menu. With `ignoreCanvasUI`, it isn't linked to a control.
    virtual std::shared_ptr<MenuElement> DuplicateSelf(bool fromEditor, bool ignoreCanvasUI) const;
    /// Copies the fields that all elements have in common.
    virtual void Copy(const MenuElement& element);
    virtual void Initialise(Menu* menu);

    /// Finds its controls on the canvas and starts listening to them. Also called for a new canvas, and sometimes
    /// again for the same one; use ListensTo to avoid listening twice.
    virtual void LoadCanvasUI(Menu* /*menu*/, Engine::Canvas* /*canvas*/, bool /*addEventListeners*/ = true) {}
    /// Called when its control is clicked.
    virtual void ProcessClickUI(Menu* menu, int slot, MouseState mouseState);
    /// Override it to handle clicks, then call the base function, which raises the click event. False if the click
    /// wasn't accepted.
    virtual bool ProcessClick(Menu* menu, int slot, MouseState mouseState);
    /// Withdraws what the element asks before it acts; false if it asks nothing.
    virtual bool Cancel() { return false; }
    virtual bool ProcessContinuousClick(Menu* /*menu*/, MouseState /*mouseState*/) { return false; }

    // By default these use linkedSlots.
    virtual Engine::SceneObject* GetObjectToSelect(int slotIndex = 0) const;
    virtual Engine::RectTransform* GetRectTransform(int slot) const;

    /// For elements that show speech.
    virtual void SetSpeech(Speech* /*speech*/) {}
    virtual void ClearSpeech() {}

    virtual std::string GetLabelToTranslate() const { return ""; }
    virtual std::string GetLabel(int /*slot*/, int /*languageNumber*/) { return ""; }
    virtual bool IsSelectedByEventSystem(int slotIndex) const;
    virtual bool IsVisible() const { return isVisible_; }
    virtual void setIsVisible(bool value);
    virtual bool ReferencesObjectOrID(const Engine::SceneObject* object, int id) const;
    virtual int GetSlotIndex(const Engine::SceneObject* object) const;  // -1 if there is none
    virtual void HideAllUISlots();
    /// Replaces the hotspot label while the pointer is over the element; "" keeps it.
    virtual std::string GetHotspotLabelOverride(int /*slot*/, int /*language*/) const { return ""; }

    /// Called every frame before the slots are shown, so that a list can notice that it needs more or fewer.
    virtual void UpdateSlots() {}
    /// Called every frame for each slot of a visible element, to update its controls. `isActive` is true while the
    /// pointer or the selection is on the slot. It must be cheap if nothing has changed.
    virtual void PreDisplay(int /*slot*/, int /*languageNumber*/, bool /*isActive*/) {}
    /// For immediate-mode menus: draws the background and the slot's label.
    virtual void Display(const TextStyle& style, int slot, float zoom, bool isActive);
    virtual void DrawOutline(bool isSelected, const Menu& menu);

    virtual int MaxSlotsForOffset() const { return numSlots; }
    virtual void Shift(Vek_ShiftInventory shiftType, int amount);
    virtual bool CanBeShifted(Vek_ShiftInventory /*shiftType*/) const { return true; }
    /// Updates the number of slots. For immediate-mode menus, the base function then calculates their positions.
    virtual void RecalculateSize(MenuSource source);
    virtual void AutoSize();
    virtual void SetUIInteractableState(bool state);
    virtual Engine::AudioClip* GetHoverSound(int /*slot*/) const { return hoverSound; }
    virtual void OnMenuTurnOn(Menu* menu);

    // For draggable elements
    /// False if the drag should end.
    virtual bool DoDrag(Engine::Vector2 /*dragVector*/) { return false; }
    /// True if the element should stay where it is when the pointer is released there.
    virtual bool CheckStop(Engine::Vector2 /*invertedMouse*/) { return true; }

    // ---- Shared by all elements

    int GetNumSlots() const { return numSlots; }
    /// The translated text. Valid until the next call.
    const std::string& TranslateLabel(int languageNumber);
    void UpdateLabel(int languageNumber);
    std::string GetVisibilitySaveData() const;
    /// For immediate-mode menus, in pixels from the upper left of the screen.
    Engine::Rect GetSlotRectRelative(int slot) const;

protected:
    /// The component T of the object with this constant ID on the canvas. Null, with a warning, if there is none.
    template <class T>
    T* LinkUIElement(Engine::Canvas* canvas) const {
        return LinkUIElement<T>(canvas, linkedUiID);
    }
    template <class T>
    T* LinkUIElement(Engine::Canvas* canvas, int id) const {
        if (!canvas) return nullptr;
        T* found = Serializer::GetSceneObjectComponent<T>(id, &canvas->object());
        if (!found) WarnOfMissingUI();
        return found;
    }
    /// True only the first time it is called for a control, which should then be listened to.
    bool ListensTo(const Engine::Object* control);

    /// Forwards clicks on the button to ProcessClickUI. If `liveState` is set, with the pointer's actual state,
    /// otherwise as a single click.
    void CreateUIEvent(Engine::Button* button, Menu* menu,
                       UIPointerState uiPointerState = UIPointerState::PointerClick, int slotIndex = 0,
                       bool liveState = false);
    /// The same for controls that report changes.
    template <class Control>
    void CreateChangeEvent(Control* control) {
        if (ListensTo(control))
            control->onChanged.add(this, [this](const auto&) { ProcessLiveClick(parentMenu, 0); });
    }
    /// Plays the hover sound when the control is selected by keyboard or pad.
    void CreateHoverSoundHandler(Engine::Selectable* selectable, Menu* menu, int slotIndex = 0);
    /// The same for one of several slots, which also accepts right clicks.
    void CreateRightClickHandler(Engine::Selectable* selectable, Menu* menu, int slotIndex);
    /// Replaces tokens and sets the text. Cheap if the text hasn't changed.
    static void ShowText(Engine::RichText& on, const std::string& text);
    /// Shows or hides the control according to the element's visibility.
    void UpdateUISelectable(Engine::Selectable* selectable, UISelectableHideStyle hideStyle) const;

    /// For elements with a single control.
    void LinkSlot(const Engine::Component* control);
    /// The object for each slot. Subclasses fill this when they find their controls.
    std::vector<Engine::Ref<Engine::RectTransform>> linkedSlots;
    bool uiIsInteractable = true;

private:
    void ProcessLiveClick(Menu* menu, int slot);
    void WarnOfMissingUI() const;
    std::vector<Engine::Ref<Engine::Object>> heardControls;
    std::string otherLabel;    // in a language other than the current one
    std::string untranslated;  // a label without a translation, so that it isn't looked up every frame
};

}
