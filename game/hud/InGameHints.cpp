// The hints of InGameManage, which are shown while the player stands still.
#include <algorithm>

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
#include "game/quests/QuestCutScene.h"
#include "game/text/LanguageChangers.h"
#include "vekworks/character/Player.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/InvItem.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/RuntimeLanguages.h"

using namespace Engine;
using Vek::GlobalVariables;
using Vek::KickStarter;

void InGameManage::onFrame() {
    if (const bool isFree = !Vek::Hold::isAny(); isFree != std::exchange(wasFree, isFree))
        for (Button* button : object().getAllBelow<Button>(true))
            if (!button->object().getAbove<InGameInfoCell>()) button->setEnabled(isFree);
    HideBeforeEnd();
    const Vek::Player* player = KickStarter::player();
    if (!player) return;
    const bool isStanding = player->MoveSpeed() <= 0;
    const Vek::PlayerInteraction* interaction = KickStarter::playerInteraction();
    const bool isComing = interaction && interaction->GetHotspotMovingTo();  // hides them at once
    if (isStanding && !isComing && !showInfo) ShowInfo();
    if (!isStanding && showInfo) HideInfo();
}

/// After the last item of a scene is found, input is blocked until the ending starts.
void InGameManage::HideBeforeEnd() {
    const bool isEnding =
        Vek::Hold::isAny() && std::ranges::any_of(Scenes::findAll<QuestCutScene>(), &QuestCutScene::IsClosing);
    const bool hides = isEnding || (isAway && !KickStarter::stateHandler().IsInGameplay());
    if (!all || hides == std::exchange(isAway, hides)) return;
    Tweens::kill(all);
    const Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName("InGame");
    if (hides && menu && !menu->IsOn() && !menu->IsFadingOut())
        all->alpha = 0;  // it may have just started to appear
    else
        fadeTo(*all, hides ? 0 : 1, 0.2f);
}

void InGameManage::StayAway() {
    isAway = true;
    if (!all) return;
    Tweens::kill(all);
    all->alpha = 0;
}

void InGameManage::ShowInfo() {
    _showSubject.raise(0);
    if (!layout_Panel || (sliding.isAlive() && slidesTo == 0)) return;
    sliding.kill();
    slidesTo = 0;
    sliding = anchorTo<0>(*layout_Panel, slidesTo, 0.2f).ease(Ease::OutExpo).onEnd([this] { showInfo = true; });
}

void InGameManage::HideInfo() {
    _hideSubject.raise(0);
    SetFocus(nullptr);
    if (!layout_Panel) return;
    const float away = 35 - layout_Panel->sizeDelta().x;  // leaves the icons visible
    if (sliding.isAlive() && slidesTo == away) return;
    sliding.kill();
    slidesTo = away;
    sliding = anchorTo<0>(*layout_Panel, slidesTo, 0.2f).ease(Ease::OutExpo).onEnd([this] { showInfo = false; });
}

void InGameManage::ShowGuide() {
    Show(infoGuide, selectableInfos > 0);
}

void InGameManage::Remove(SceneObject& cell) {
    if (auto* info = cell.get<InGameInfoCell>()) info->DestroyBefore();
    destroy(&cell);
}

void InGameManage::RemoveCells() {
    if (!panel_info) return;
    const std::vector<SceneObject*> cells = panel_info->object().children();
    for (SceneObject* cell : cells) Remove(*cell);
    selectableInfos = 0;
    ShowGuide();
}

std::vector<Vek::InvItem*> InGameManage::SubItems(int objective) {
    constexpr int everyQuest = 998;  // the objective of items that belong to all quests
    std::vector<Vek::InvItem*> items = KickStarter::runtimeInventory().localItems();
    std::erase_if(items, [&](Vek::InvItem* item) {
        const int own = ItemValues::Number(*item, ItemProperty::ObjectiveID);
        return own != objective && own != everyQuest;
    });
    return items;
}

void InGameManage::OnInfo() {
    if (std::exchange(isOnInfo, true)) return;
    RemoveCells();
    const int objective = GlobalVariables::GetIntegerValue(Variable::QuestID, true);
    const std::vector<Vek::InvItem*> subItems = SubItems(objective);
    std::vector<Vek::InvItem*> badges = subItems;
    std::erase_if(badges, [&](Vek::InvItem* item) {
        return ItemValues::Number(*item, ItemProperty::ObjectiveID) != objective ||
               !ItemValues::Number(*item, ItemProperty::ViewBadge);
    });
    if (badges.empty()) return;
    for (Vek::InvItem* item : badges) {
        InGameInfoCell* cell = IsHeld(item->id) ? AddBadge(item, subItems) : nullptr;
        if (cell && cell->IsSolved()) Remove(cell->object());  // its exit animation has finished
    }
    if (!std::exchange(isCounting, true))
        Stream<int>(selectableInfos).listen(this, [this](int count) { OnSelectableInfos(count); });
}

void InGameManage::OnSelectableInfos(int count) {
    ShowGuide();
    if (count <= 0 || !IsSet("TutorialTodoView", true)) return;
    if (!InputSourceSeeker::DuringPointerInput())
        Tasks::start(ShowTodoArrow(), this);
    else if (auto* input = layout_Panel ? layout_Panel->get<InfoInput>() : nullptr)
        input->ShowArrow();
}

Routine InGameManage::ShowTodoArrow() {
    if (!todoControlArrow) co_return;
    todoControlArrow->setActive(true);
    co_await nextFrame();
    if (!todoControlArrow) co_return;
    waving.kill();
    if (auto* place = todoControlArrow->get<LocalizeRectTrChanger>())
        place->ChangeRectTr(Vek::Options::GetLanguage());
    waving = moveLocalTo<0>(todoControlArrow->transform(), -30, 0.3f)
                 .relative()
                 .snapped()
                 .ease(Ease::InOutSine)
                 .loops(Tween::endless, Tween::Loop::Yoyo);
}

void InGameManage::CloseTodoArrow() {
    SetFlag(Variable::TodoTutorial, false);
    Show(todoControlArrow, false);
    if (auto* input = layout_Panel ? layout_Panel->get<InfoInput>() : nullptr) input->HideArrow();
}

std::string InGameManage::HintOf(Vek::InvItem& item) {
    const Vek::InvVar* hint = item.GetProperty(ItemProperty::Hint);
    return hint ? Vek::RuntimeLanguages::Translated(hint->textVal, hint->textValLineID, Vek::Options::GetLanguage(),
                                                    Vek::Vek_TextType::InventoryItemProperty)
                : "";
}

InGameInfoCell* InGameManage::AddBadge(Vek::InvItem* invItem, const std::vector<Vek::InvItem*>& subItems) {
    if (!invItem || !infoCell || !panel_info) return nullptr;
    SceneObject& made = infoCell->make(&panel_info->object());
    made.setSiblingIndex(0);
    made.setName(invItem->label);
    auto* cell = made.get<InGameInfoCell>();
    if (!cell) return nullptr;
    cell->inGameManage = this;
    cell->View(HintOf(*invItem), invItem, subItems);
    using Number = Stream<unsigned>;
    Number(_showSubject).throttle(0.1).listen(cell, [cell](unsigned) { cell->ShowInfo(); });
    Number(_hideSubject).throttle(0.1).listen(cell, [cell](unsigned) { cell->HideInfo(); });
    cell->ExSublect().first().listen(cell, [this](unsigned) {
        if (flash) flash->InfoFlash();
        selectableInfos = selectableInfos + 1;
        ShowGuide();
    });
    cell->ClickSublect().first().listen(cell, [this](unsigned) {
        if (auto* input = layout_Panel ? layout_Panel->get<InfoInput>() : nullptr) input->BackPanelDeactive();
        selectableInfos = selectableInfos - 1;
        ShowGuide();
    });
    if (showInfo) cell->ShowInfo();
    return cell;
}

void InGameManage::OnInventoryAdd(Vek::InvItem* invItem, int /*amount*/) {
    const std::string& scene = Scenes::active().name();
    if (!scene.ends_with("_Search") && !scene.ends_with("_Search_2")) return;
    if (!invItem || !ItemValues::Number(*invItem, ItemProperty::ViewBadge)) return;
    AddBadge(invItem, SubItems(GlobalVariables::GetIntegerValue(Variable::QuestID, true)));
}

void InGameManage::OnChangeLanguage(int /*language*/) {
    if (!panel_info) return;
    for (const SceneObject* object : panel_info->object().children())
        if (auto* cell = object->get<InGameInfoCell>(); cell && cell->Item()) cell->SetText(HintOf(*cell->Item()));
}
