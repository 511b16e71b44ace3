#include "vekworks/menu/elements/AskingSlots.h"

#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Label.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

using Engine::SceneObject;

namespace {

Engine::Button* buttonIn(const SceneObject& asked, const char* name) {
    const SceneObject* found = asked.find(name);
    return found ? found->get<Engine::Button>() : nullptr;
}

void focus(const SceneObject* slot) {
    if (auto* own = slot ? slot->get<Engine::Selectable>() : nullptr) own->select();
}

/// A tap beside the slot that asks, or keys that have left it.
bool isRefused(const SceneObject& slot) {
    const Engine::EventSystem* events = Engine::EventSystem::current();
    if (!events) return false;
    const auto isBeside = [&slot](const SceneObject* object) { return !object || !object->isPartOf(slot); };
    if (!Engine::Input::isMouseReleased(0)) return events->selected() && isBeside(events->selected());
    const auto hits = events->hits(Engine::Input::mousePosition());
    return hits.empty() || isBeside(hits.front().object);
}

}

void AskingSlots::OnMenuTurnOn(Menu* menu) {
    MenuSlots::OnMenuTurnOn(menu);
    Withdraw();
}

void AskingSlots::Ask(int ID, Stage question) {
    askedID = ID;
    stage = question;
    Engine::EventSystem::giveTimeToRead();
    needsFocus = !Engine::Input::isMouseReleased(0);
}

bool AskingSlots::AsksFirst(int ID) {
    const bool isAnswer = IsAsking() && ID == askedID;
    if (!isAnswer && !overwriteText.empty() && WouldReplace(ID)) {
        Ask(ID, Stage::AsksToReplace);
        return true;
    }
    const bool needsYes = stage == Stage::AsksToDelete || (stage == Stage::AsksToReplace && HasYes());
    Withdraw();
    return isAnswer && needsYes;
}

bool AskingSlots::HasYes() const {
    const SceneObject* slot = SlotObject(AskingSlot());
    const SceneObject* asked = slot ? slot->find("Asked") : nullptr;
    return asked && buttonIn(*asked, "Yes");
}

// ---- Display

std::string AskingSlots::Question(int languageNumber) {
    return stage == Stage::AsksToDelete ? toDelete.Get(deleteText, deleteTextLineID, languageNumber)
                                        : overwrite.Get(overwriteText, overwriteTextLineID, languageNumber);
}

bool AskingSlots::ShowQuestion(const SceneObject& slotObject, int slot, int languageNumber) {
    SceneObject* asked = slotObject.find("Asked");
    if (asked) asked->setActive(IsAsking(slot));
    auto* question = asked && IsAsking(slot) ? asked->getBelow<Engine::Label>(true) : nullptr;
    if (!question) return false;
    question->text = Question(languageNumber);
    ShowButtons(*asked, languageNumber);
    return true;
}

void AskingSlots::ShowButtons(const SceneObject& asked, int languageNumber) {
    const bool isDeleting = stage == Stage::AsksToDelete;
    Engine::Button *yes = buttonIn(asked, "Yes"), *no = buttonIn(asked, "No"), *bin = buttonIn(asked, "Delete");
    if (yes)
        ShowLabel(yes->object(), isDeleting
                                     ? confirmDelete.Get(confirmDeleteText, confirmDeleteTextLineID, languageNumber)
                                     : confirm.Get(confirmText, confirmTextLineID, languageNumber));
    if (bin) bin->object().setActive(!isDeleting && CanDelete(askedID));
    const auto listen = [this](Engine::Button* button, auto answer) {
        if (ListensTo(button)) button->onClick.add(this, answer);
    };
    listen(yes, [this] { Confirm(); });
    listen(no, [this] { Cancel(); });
    listen(bin, [this] {
        Ask(askedID, Stage::AsksToDelete);
        focus(SlotObject(AskingSlot()));
    });
    if (std::exchange(needsFocus, false) && no) no->select();
}

// ---- Answers

int AskingSlots::AskingSlot() const {
    for (int slot = 0; IsAsking() && slot < numSlots; ++slot)
        if (IsAsking(slot)) return slot;
    return -1;
}

bool AskingSlots::Cancel() {
    const SceneObject* slot = SlotObject(AskingSlot());
    if (!slot) return false;
    focus(slot);
    Withdraw();
    return true;
}

/// The slots close ranks, so something else may lie under the finger now.
void AskingSlots::Withdraw() {
    askedID = -1;
    Engine::EventSystem::giveTimeToRead();
}

void AskingSlots::WithdrawIfRefused() {
    if (!IsAsking() || Engine::EventSystem::isTimeToRead()) return;
    const SceneObject* slot = SlotObject(AskingSlot());
    if (slot && !isRefused(*slot)) return;
    if (slot && Engine::Input::isMouseReleased(0))
        Withdraw();
    else
        askedID = -1;  // it has been scrolled away, or keys have moved on and can choose at once
}

void AskingSlots::Confirm() {
    const int slot = AskingSlot();
    if (slot < 0) return;
    focus(SlotObject(slot));
    if (stage == Stage::AsksToDelete) {
        Delete(askedID);
    } else {
        stage = Stage::Confirmed;
        PlayerMenus::CheckClick(parentMenu, this, slot, MouseState::SingleClick);
    }
    Withdraw();
}

}
