#include "game/documents/DocResearchInput_Old.h"

#include <algorithm>

#include "game/documents/research/ResearchNotes.h"
#include "game/input/ButtonUtil.h"
#include "game/input/Focus.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/menu/Menu.h"

using namespace Engine;
using Vek::EventManager;

namespace {

int lastNote() {
    return int(ResearchNotes::Held().size()) - 1;
}

}

void DocResearchInput_Old::onEnabled() {
    hear(EventManager::OnInventoryAdd, &DocResearchInput_Old::OnInventoryAdd);
    hear(EventManager::OnMenuTurnOff, &DocResearchInput_Old::OnMenuTurnOff);
}

void DocResearchInput_Old::Move(int step) {
    const int next = _selectMemo + step;
    if (next < 0 || next > lastNote()) return;
    _selectMemo = next;
    if (_docResearchScroller) _docResearchScroller->JumpToDataIndex(next, {});
}

void DocResearchInput_Old::Submit() {
    const SceneObject* selected = FocusedObject();
    const Ref<Button> button = selected ? selected->get<Button>() : nullptr;
    if (!button) return;
    if (!ButtonUtil::IsVisible(_closePicButton)) _returnButton = button;
    button->click();
    ButtonUtil::Focus(ButtonUtil::IsVisible(_closePicButton) ? _closePicButton : _returnButton);
}

void DocResearchInput_Old::InitializeInput() {
    _selectMemo = lastNote();
    const auto first = std::ranges::find_if(_currentSelectables, ButtonUtil::IsVisible);
    if (first != _currentSelectables.end()) ButtonUtil::Focus(*first);
}

void DocResearchInput_Old::OnInventoryAdd(Vek::InvItem* /*item*/, int /*amount*/) {
    Tasks::start(ShowAdded(), this);
}

Routine DocResearchInput_Old::ShowAdded() {
    co_await seconds(0.5f);
    _selectMemo = lastNote();
    if (_docResearchScroller) _docResearchScroller->JumpToDataIndex(_selectMemo, {});
}

void DocResearchInput_Old::OnMenuTurnOff(Vek::Menu* menu, bool /*isInstant*/) {
    if (menu->title == "SubtitlesBG") InitializeInput();
}
