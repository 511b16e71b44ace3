#include "vekworks/menu/elements/AskingSlots.h"

#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/text/Label.h"
#include "engine/ui/Button.h"
#include "engine/ui/EventSystem.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

using Engine::SceneObject;

namespace {

constexpr double timeToRead = 0.4;  // before the question can be answered

Engine::Button* buttonIn(const SceneObject& asked, const char* name) {
    const SceneObject* found = asked.find(name);
    return found ? found->get<Engine::Button>() : nullptr;
}

/// A tap beside the slot that asks, or on its child "No", or keys that have left the slot.
bool isRefused(const SceneObject& slot) {
    const Engine::EventSystem* events = Engine::EventSystem::current();
    if (!events) return false;
    const SceneObject* focused = events->selected();
    while (focused && focused != &slot) focused = focused->parent();
    if (!Engine::Input::isMouseReleased(0)) return events->selected() && !focused;
    const auto hits = events->hits(Engine::Input::mousePosition());
    const SceneObject* touched = hits.empty() ? nullptr : hits.front().object.get();
    while (touched && touched != &slot && touched->name() != "No") touched = touched->parent();
    return touched != &slot;
}

}

bool AskingSlots::AsksFirst(int slot) {
    const double now = Engine::Time::real();
    if (!overwriteText.empty() && WouldReplace(slot) && !IsAsking(slot)) {
        askedSlot = slot + offset;
        isDeleting = false;
        isAskedByKey = !Engine::Input::isMouseReleased(0);
        tapTime = now;
        return true;
    }
    if (now - tapTime < timeToRead) return true;
    const bool isBesideYes = IsAsking(slot) && !isConfirmed && (isDeleting || HasYes(slot));
    Withdraw();
    if (!isBesideYes) tapTime = now;
    return isBesideYes;
}

bool AskingSlots::HasYes(int slot) const {
    const SceneObject* object = SlotObject(slot);
    const SceneObject* asked = object ? object->find("Asked") : nullptr;
    return asked && buttonIn(*asked, "Yes");
}

// ---- Display

std::string AskingSlots::Question(int languageNumber) {
    return isDeleting ? toDelete.Get(deleteText, deleteTextLineID, languageNumber)
                      : overwrite.Get(overwriteText, overwriteTextLineID, languageNumber);
}

bool AskingSlots::ShowQuestion(const SceneObject& slotObject, int slot, int languageNumber) {
    if (IsAsking(slot) && isRefused(slotObject)) Withdraw();
    SceneObject* asked = slotObject.find("Asked");
    if (asked) asked->setActive(IsAsking(slot));
    auto* question = asked && IsAsking(slot) ? asked->getBelow<Engine::Label>(true) : nullptr;
    if (!question) return false;
    question->text = Question(languageNumber);
    ShowButtons(slotObject, *asked, languageNumber);
    return true;
}

void AskingSlots::ShowButtons(const SceneObject& slotObject, const SceneObject& asked, int languageNumber) {
    Engine::Button *yes = buttonIn(asked, "Yes"), *no = buttonIn(asked, "No"), *bin = buttonIn(asked, "Delete");
    if (yes) {
        ShowLabel(yes->object(), isDeleting
                                     ? confirmDelete.Get(confirmDeleteText, confirmDeleteTextLineID, languageNumber)
                                     : confirm.Get(confirmText, confirmTextLineID, languageNumber));
        if (ListensTo(yes)) yes->onClick.add(this, [this, &slotObject] { Answer(slotObject, true); });
    }
    if (no && ListensTo(no)) no->onClick.add(this, [this, &slotObject] { Answer(slotObject, false); });
    if (bin) {
        bin->object().setActive(!isDeleting && CanDelete(GetSlotIndex(&slotObject)));
        if (ListensTo(bin)) bin->onClick.add(this, [this, &slotObject] { AskToDelete(slotObject); });
    }
    if (std::exchange(isAskedByKey, false) && no) no->select();
}

// ---- Answers

void AskingSlots::AskToDelete(const SceneObject& slotObject) {
    isDeleting = true;
    tapTime = Engine::Time::real();
    isAskedByKey = !Engine::Input::isMouseReleased(0);
    if (auto* own = slotObject.get<Engine::Selectable>()) own->select();
}

bool AskingSlots::Cancel() {
    const SceneObject* slotObject = IsAsking() ? SlotObject(askedSlot - offset) : nullptr;
    if (slotObject) Answer(*slotObject, false);
    return slotObject;
}

void AskingSlots::Answer(const SceneObject& slotObject, bool yes) {
    const int slot = GetSlotIndex(&slotObject);
    if (auto* own = slotObject.get<Engine::Selectable>()) own->select();
    if (yes && IsAsking(slot) && isDeleting) {
        if (Engine::Time::real() - tapTime >= timeToRead) Delete(slot);
    } else if (yes && IsAsking(slot)) {
        isConfirmed = true;
        PlayerMenus::CheckClick(parentMenu, this, slot, MouseState::SingleClick);
        isConfirmed = false;
    }
    Withdraw();
}

}
