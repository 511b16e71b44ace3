#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Class.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Selectable.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/menu/MenuEnumerations.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/screen/TextStyle.h"

namespace Engine {
class AudioClip;
class Button;
class Font;
class RichText;
class Texture;
}

namespace Vek {

class Menu;
class Speech;

/// A part of a menu: a button, a label, a list. Its kinds derive from it and override what they need. One that
/// shows several things of the same sort has a slot for each, counted from 0.
class MenuElement : public Engine::Object {
public:
    OBJECT_CLASS(MenuElement)

    FIELD(int, ID);  // within its menu; saves go by it
    FIELD(std::string, title, "Element");
    FIELD(int, lineID, -1);  // of the translations of its text
    HIDDEN_FIELD(bool, isVisible, true);
    FIELD(bool, isClickable);
    FIELD(std::string, alternativeInputButton);  // clicks it too
    FIELD(Engine::Ref<Engine::AudioClip>, hoverSound);
    FIELD(Engine::Ref<Engine::AudioClip>, clickSound);
    FIELD(bool, changeCursor);
    FIELD(int, cursorID);

    // On a canvas
    FIELD(int, linkedUiID);  // the constant id of the object that it drives
    FIELD(UISelectableHideStyle, uiSelectableHideStyle, UISelectableHideStyle::DisableObject);

    // In a menu that draws itself. Sizes are in hundredths of the playable area unless the size type says pixels.
    FIELD(Engine::Vector2, slotSize, 0, 0);
    FIELD(Vek_SizeType, sizeType, Vek_SizeType::Automatic);
    FIELD(Vek_PositionType2, positionType, Vek_PositionType2::Aligned);
    FIELD(float, slotSpacing);
    FIELD(ElementOrientation, orientation, ElementOrientation::Vertical);
    FIELD(int, gridWidth, 3);
    FIELD(float, maxAutoWidthFactor, 0.5f);
    FIELD(Engine::Ref<Engine::Font>, font);
    FIELD(float, fontScaleFactor, 2);  // hundredths of the playable area's width
    FIELD(TextAnchor, anchor, TextAnchor::MiddleCentre);
    FIELD(TextEffects, textEffects, TextEffects::None);
    FIELD(float, outlineSize, 2);  // pixels
    FIELD(Engine::Colour, fontColor);
    FIELD(Engine::Colour, fontHighlightColor);
    FIELD(Engine::Ref<Engine::Texture>, backgroundTexture);
    FIELD(bool, singleSlotBackgrounds);
    FIELD(Engine::Ref<Engine::Texture>, highlightTexture);
    FIELD(Engine::Vector2, relativePosition, 0, 0);  // where it isn't aligned; by its position type

    Engine::Ref<Menu> parentMenu;
    int numSlots = 1;
    int offset = 0;  // the first slot that is shown, of a list that can be scrolled
    std::string cachedLabel;
    Engine::Vector2 dragOffset{0, 0};
    Engine::Rect relativeRect;  // inside its menu, in pixels from that one's upper left

    // ---- What a kind may have of its own

    /// Puts every authored field back to what it is in a new element.
    virtual void Declare();
    /// The same element for another menu.
    virtual std::shared_ptr<MenuElement> DuplicateSelf(bool fromEditor, bool ignoreCanvasUI) const;
    /// Takes the fields over that all elements have.
    virtual void Copy(const MenuElement& element);
    virtual void Initialise(Menu* menu);

    /// Finds its controls in the canvas and listens to them. Called again for each new canvas, and sometimes for
    /// the same one: ListensTo says whether a control is new.
    virtual void LoadCanvasUI(Menu* /*menu*/, Engine::Canvas* /*canvas*/, bool /*addEventListeners*/ = true) {}
    /// A click on its control.
    virtual void ProcessClickUI(Menu* menu, int slot, MouseState mouseState);
    /// Does what a click means, then calls this one, which is heard. False when the click wasn't taken.
    virtual bool ProcessClick(Menu* menu, int slot, MouseState mouseState);
    virtual bool ProcessContinuousClick(Menu* /*menu*/, MouseState /*mouseState*/) { return false; }

    // By default, that of linkedSlots.
    virtual Engine::SceneObject* GetObjectToSelect(int slotIndex = 0) const;
    virtual Engine::RectTransform* GetRectTransform(int slot) const;

    /// For elements that show a spoken line.
    virtual void SetSpeech(Speech* /*speech*/) {}
    virtual void ClearSpeech() {}

    virtual std::string GetLabelToTranslate() const { return ""; }
    virtual std::string GetLabel(int /*slot*/, int /*languageNumber*/) { return ""; }
    virtual bool IsSelectedByEventSystem(int slotIndex) const;
    virtual bool IsVisible() const { return isVisible_; }
    virtual void setIsVisible(bool value);
    virtual bool ReferencesObjectOrID(const Engine::SceneObject* object, int id) const;
    virtual int GetSlotIndex(const Engine::SceneObject* object) const;  // -1 for none
    virtual void HideAllUISlots();
    /// Shown in place of what the pointer is over; "" for that itself.
    virtual std::string GetHotspotLabelOverride(int /*slot*/, int /*language*/) const { return ""; }

    /// Each frame, for each slot of a visible element: brings its controls up to date. `isActive` while the pointer
    /// or the selection is on the slot. It has to cost nothing while nothing changes.
    virtual void PreDisplay(int /*slot*/, int /*languageNumber*/, bool /*isActive*/) {}
    /// In a menu that draws itself: its pictures, and the label of the slot.
    virtual void Display(const TextStyle& style, int slot, float zoom, bool isActive);
    virtual void DrawOutline(bool isSelected, const Menu& menu);

    virtual int MaxSlotsForOffset() const { return numSlots; }
    virtual void Shift(Vek_ShiftInventory shiftType, int amount);
    virtual bool CanBeShifted(Vek_ShiftInventory /*shiftType*/) const { return true; }
    /// Counts its slots anew; the base then finds their places in a menu that draws itself.
    virtual void RecalculateSize(MenuSource source);
    virtual void AutoSize();
    virtual void SetUIInteractableState(bool state);
    virtual Engine::AudioClip* GetHoverSound(int /*slot*/) const { return hoverSound; }
    virtual void OnMenuTurnOn(Menu* menu);

    // For those that the pointer drags.
    /// False when it is not to be dragged any more.
    virtual bool DoDrag(Engine::Vector2 /*dragVector*/) { return false; }
    /// Whether it stays where it is, the pointer being let go there.
    virtual bool CheckStop(Engine::Vector2 /*invertedMouse*/) { return true; }

    // ---- What all kinds use

    int GetNumSlots() const { return numSlots; }
    void SetSize(Engine::Vector2 size) { slotSize = size; }
    /// Its text in that language. Good until the next call.
    const std::string& TranslateLabel(int languageNumber);
    void UpdateLabel(int languageNumber);
    std::string GetVisibilitySaveData() const;
    /// In a menu that draws itself, in pixels from the upper left of the screen.
    Engine::Rect GetSlotRectRelative(int slot) const;
    float FontSize() const;

protected:
    /// The T on the object with that constant id, in the canvas. None, with a warning, if there is none.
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
    /// True the first time it is asked about a control, which is then listened to.
    bool ListensTo(const Engine::Object* control);

    /// A click on the button reaches ProcessClickUI. A live one says what state the pointer is in, any other is a
    /// single click.
    void CreateUIEvent(Engine::Button* button, Menu* menu,
                       UIPointerState uiPointerState = UIPointerState::PointerClick, int slotIndex = 0,
                       bool liveState = false);
    /// The same for a control that tells of its changes.
    template <class Control>
    void CreateChangeEvent(Control* control) {
        if (ListensTo(control))
            control->onChanged.add(this, [this](const auto&) { ProcessLiveClick(parentMenu, 0); });
    }
    /// Its selection by keys or pad is heard like the pointer over it.
    void CreateHoverSoundHandler(Engine::Selectable* selectable, Menu* menu, int slotIndex = 0);
    /// The same for one of several slots, where a right click counts as well.
    void CreateRightClickHandler(Engine::Selectable* selectable, Menu* menu, int slotIndex);
    /// With its tokens replaced. Costs nothing for the text that it has.
    static void ShowText(Engine::RichText& on, const std::string& text);
    /// Shows on the control whether the element is to be seen.
    void UpdateUISelectable(Engine::Selectable* selectable, UISelectableHideStyle hideStyle) const;

    /// For an element with one control.
    void LinkSlot(const Engine::Component* control);
    /// The object that stands for each slot, for a kind to fill when it links its controls.
    std::vector<Engine::Ref<Engine::RectTransform>> linkedSlots;
    bool uiIsInteractable = true;

private:
    void ProcessLiveClick(Menu* menu, int slot);
    void WarnOfMissingUI() const;
    std::vector<Engine::Ref<Engine::Object>> heardControls;
    Engine::Vector2 slotPixels{0, 0};
    int slotColumns = 1;
    std::string otherLabel;    // in a language that is not the present one
    std::string untranslated;  // known to have no text, so it isn't asked for each frame
};

}
