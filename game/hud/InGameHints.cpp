#include "game/hud/InGameHints.h"

#include <algorithm>
#include <cmath>

#include "engine/motion/Tweens.h"
#include "engine/scene/SceneReader.h"
#include "game/common/Show.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/data/Variables.h"
#include "game/hud/InGameManage.h"
#include "game/input/Focus.h"
#include "game/input/InputSourceSeeker.h"
#include "game/input/MenuState.h"
#include "game/text/LanguageChangers.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/InvItem.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/options/Options.h"

using namespace Engine;

namespace {

/// The player's items that belong to hints of the current quest, or to all quests.
std::vector<Vek::InvItem*> heldSubItems() {
    constexpr int everyQuest = 998;
    std::vector<Vek::InvItem*> items = Vek::KickStarter::runtimeInventory().localItems();
    std::erase_if(items, [quest = CurrentQuest()](Vek::InvItem* item) {
        const int own = ItemValues::Number(*item, ItemProperty::ObjectiveID);
        return own != quest && own != everyQuest;
    });
    return items;
}

void remove(SceneObject& cell) {
    if (auto* info = cell.get<InGameInfoCell>()) {
        info->Remember();  // what solves the last one also ends its quest, which removes them all
        info->DestroyBefore();
    }
    destroy(&cell);
}

}

InfoInput* InGameHints::input() const {
    return hud.layout_Panel ? hud.layout_Panel->get<InfoInput>() : nullptr;
}

// ---- The panel

void InGameHints::Show() {
    areWanted = true;
    SlideTo(0, true);
}

void InGameHints::Hide() {
    areWanted = false;
    FoldAfter(1.5f);  // who goes on has read them
    SetFocus(nullptr);
    if (hud.layout_Panel) SlideTo(-hud.layout_Panel->sizeDelta().x, false);
}

void InGameHints::SlideTo(float x, bool isInView) {
    if (!hud.layout_Panel || (sliding.isAlive() && slidesTo == x)) return;
    sliding.kill();
    slidesTo = x;
    sliding = anchorTo<0>(*hud.layout_Panel, x, 0.2f).ease(Ease::OutExpo).onEnd([this, isInView] {
        areShown = isInView;
    });
}

void InGameHints::onFrame() {
    PlaceBeside();
    ShowBadge();
    ShowShade();
    FoldInTime();
}

void InGameHints::PlaceBeside() const {
    if (!hud.besideHints || !hud.layout_Panel) return;
    float end = 0;
    for (const InGameInfoCell* cell : cells()) {
        const auto& rect = rectOf(*cell);
        end = std::max(end, rect.localPosition().x + rect.size().x);
    }
    hud.besideHints->setAnchoredPosition({areWanted ? end : hud.layout_Panel->size().x, 0});
}

void InGameHints::ShowBadge() const {
    if (!hud.badge || !IsMenuOn("InGame")) return;  // it fades with the counter
    const bool isShown = !areWanted && std::ranges::any_of(cells(), &InGameInfoCell::IsSolvable);
    if (isShown == hud.badge->isActiveSelf()) return;
    hud.badge->setActive(isShown);
    if (!isShown) return;
    hud.badge->transform().setLocalScale(Vector3(0));
    scaleTo(hud.badge->transform(), 1, 0.25f).delay(0.1f).ease(Ease::OutBack);
}

void InGameHints::ShowShade() const {
    if (!hud.shade) return;
    const float aim = areWanted && AreThere() ? 1 : 0;
    hud.shade->alpha = lerp(hud.shade->alpha, aim, nearing(8, Time::delta()));
}

// ---- The hints on it

std::vector<InGameInfoCell*> InGameHints::cells() const {
    return hud.panel_info ? hud.panel_info->object().getAllBelow<InGameInfoCell>() : std::vector<InGameInfoCell*>();
}

bool InGameHints::AreOpen() const {
    return !AreThere() || (areWanted && std::ranges::none_of(cells(), &InGameInfoCell::IsFolded));
}

void InGameHints::Open() {
    seenFor = 0;
    for (InGameInfoCell* cell : cells()) cell->Fold(false);
}

void InGameHints::Open(InGameInfoCell& hint) {
    if (hint.IsFolded()) hint.object().setSiblingIndex(0);
    Open();
}

void InGameHints::FoldInTime() {
    if (!hud.IsInfoSeen()) return;
    if (!InputSourceSeeker::DuringPointerInput()) return Open();  // keys couldn't open them
    seenFor += Time::delta();
    FoldAfter(7);
}

void InGameHints::FoldAfter(float seconds) {
    if (seenFor < seconds) return;
    seenFor = 0;
    for (InGameInfoCell* cell : cells()) cell->Fold(true);
}

void InGameHints::Clear() {
    if (!hud.panel_info) return;
    const std::vector<SceneObject*> cells = hud.panel_info->object().children();
    for (SceneObject* cell : cells) remove(*cell);
    hud.selectableInfos = 0;
    ::Show(hud.infoGuide, false);
}

void InGameHints::Fill() {
    Clear();
    const std::vector<Vek::InvItem*> subItems = heldSubItems();
    std::vector<Vek::InvItem*> hints = subItems;
    std::erase_if(hints, [quest = CurrentQuest()](Vek::InvItem* item) {
        return ItemValues::Number(*item, ItemProperty::ObjectiveID) != quest ||
               !ItemValues::Number(*item, ItemProperty::ViewBadge);
    });
    if (hints.empty()) return;
    for (Vek::InvItem* hint : hints) {
        const InGameInfoCell* cell = IsHeld(hint->id) ? Add(*hint, subItems) : nullptr;
        if (cell && cell->IsSolved()) remove(cell->object());  // it was solved earlier
    }
    if (!std::exchange(isCounting, true))
        Stream<int>(hud.selectableInfos).listen(&hud, [this](int count) { PointAt(count); });
}

void InGameHints::Add(Vek::InvItem& item) {
    Add(item, heldSubItems());
}

InGameInfoCell* InGameHints::Add(Vek::InvItem& item, const std::vector<Vek::InvItem*>& subItems) {
    if (!hud.infoCell || !hud.panel_info) return nullptr;
    SceneObject& made = hud.infoCell->make(&hud.panel_info->object());
    made.setSiblingIndex(0);
    made.setName(item.label);
    auto* cell = made.get<InGameInfoCell>();
    if (!cell) return nullptr;
    cell->inGameManage = &hud;
    seenFor = 0;
    cell->View(ItemValues::Text(item, ItemProperty::Hint), &item, subItems);
    cell->ExSublect().first().listen(cell, [this, cell](unsigned) {
        if (hud.flash) hud.flash->InfoFlash(rectOf(*cell));
        hud.selectableInfos = hud.selectableInfos + 1;
        ShowGuide();
    });
    cell->ClickSublect().first().listen(cell, [this](unsigned) {
        if (InfoInput* keys = input()) keys->BackPanelDeactive();
        hud.selectableInfos = hud.selectableInfos - 1;
        ShowGuide();
    });
    areWanted.stream().listen(cell, [cell](bool areWanted) { areWanted ? cell->ShowInfo() : cell->HideInfo(); });
    return cell;
}

void InGameHints::Translate() const {
    if (!hud.panel_info) return;
    for (const SceneObject* object : hud.panel_info->object().children())
        if (auto* cell = object->get<InGameInfoCell>(); cell && cell->Item())
            cell->SetText(ItemValues::Text(*cell->Item(), ItemProperty::Hint));
}

// ---- The way to them

/// One that was left unsolved no longer counts, but can still be chosen.
void InGameHints::ShowGuide() const {
    ::Show(hud.infoGuide, hud.selectableInfos > 0 || std::ranges::any_of(cells(), &InGameInfoCell::IsSolvable));
}

/// In the tutorial, an arrow points at the first hint that can be solved.
void InGameHints::PointAt(int solvable) {
    ShowGuide();
    if (solvable <= 0 || !IsSet("TutorialTodoView", true)) return;
    if (!InputSourceSeeker::DuringPointerInput())
        Tasks::start(WaveArrow(), &hud);
    else if (InfoInput* keys = input())
        keys->ShowArrow();
}

Routine InGameHints::WaveArrow() {
    const Ref<SceneObject>& arrow = hud.todoControlArrow;
    if (!arrow) co_return;
    arrow->setActive(true);
    co_await nextFrame();
    if (!arrow) co_return;
    waving.kill();
    if (auto* place = arrow->get<LocalizeRectTrChanger>()) place->ChangeRectTr(Vek::Options::GetLanguage());
    waving = moveLocalTo<0>(arrow->transform(), -30, 0.3f)
                 .relative()
                 .snapped()
                 .ease(Ease::InOutSine)
                 .loops(Tween::endless, Tween::Loop::Yoyo);
}

void InGameHints::CloseArrow() const {
    SetFlag(Variable::TutorialTodoView, false);
    ::Show(hud.todoControlArrow, false);
    if (InfoInput* keys = input()) keys->HideArrow();
}
