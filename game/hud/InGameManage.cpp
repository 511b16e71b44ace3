#include "game/hud/InGameManage.h"

#include <algorithm>

#include "engine/motion/Tweens.h"
#include "engine/scene/SceneReader.h"
#include "game/actions/FindActions.h"
#include "game/common/SceneObjectUtil.h"
#include "game/common/Show.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/data/Variables.h"
#include "game/hud/IntractIconManager.h"
#include "game/input/Focus.h"
#include "game/input/MenuState.h"
#include "game/input/VekInputBridge.h"
#include "game/player/LetPlayerAct.h"
#include "game/player/PlayerSense.h"
#include "game/quests/QuestSystem.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/text/LanguageChangers.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/InvItem.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/objectives/RuntimeObjectives.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;
using Vek::EventManager;
using Vek::GlobalVariables;
using Vek::KickStarter;

namespace {

constexpr const char* title = "InGame";
constexpr int phoneRings = 7, hasDocuments = 13, hasGlasses = 14, showsGlassesArrow = 18, showsDocumentsArrow = 20,
              todoTutorial = 36;  // variables
constexpr int everyQuest = 998;   // objective of what belongs to each of them

bool isSet(int variable) {
    return GlobalVariables::GetBooleanValue(variable, true);
}
void set(int variable, bool value) {
    GlobalVariables::SetBooleanValue(variable, value, true);
}

bool isShowing(const Ref<SceneObject>& arrow) {
    return arrow && arrow->isActiveSelf();
}

}

void InGameManage::GiveControlBack() {
    LetPlayerAct(true);
    if (IsMenuOn(title)) VekInputBridge::ChangeMap(title);
}

namespace {

/// Usually the menu sees to the keys as it comes back, but a short list doesn't make it go.
Routine giveKeysBackAfter(Ref<Vek::ActionList> list) {
    co_await until([&list] { return !list || !list->IsRunning(); });
    co_await nextFrame();
    if (IsMenuOn(title) && !VekInputBridge::IsEnabledMap("Default")) VekInputBridge::ChangeMap(title);
}

}

void InGameManage::Run(Vek::ActionList& list) {
    list.Interact();
    Tasks::start(giveKeysBackAfter(&list), this);
}

void InGameManage::onEnabled() {
    if (std::exchange(isInit, true)) return;
    for (auto [drawer, rect] : {std::pair(&phone, smartphoneCall.get()),
                                {&glasses, sense.get()},
                                {&documents, doc ? doc->get<RectTransform>() : nullptr}}) {
        drawer->rect = rect;
        if (rect) drawer->closed = rect->anchoredPosition();
    }
    EventManager::OnVariableChange.add(this, &InGameManage::OnVariableChange);
    EventManager::OnObjectiveUpdate.add(this, &InGameManage::OnObjectiveUpdate);
    EventManager::OnFinishLoading.add(this, &InGameManage::OnFinishLoading);
    EventManager::OnMenuTurnOn.add(this, &InGameManage::OnMenuTurnOn);
    EventManager::OnMenuTurnOff.add(this, &InGameManage::OnMenuTurnOff);
    EventManager::OnBeforeChangeScene.add(this, &InGameManage::OnBeforeChangeScene);
    EventManager::OnAfterChangeScene.add(this, &InGameManage::OnAfterChangeScene);
    EventManager::OnInventoryAdd.add(this, &InGameManage::OnInventoryAdd);
    EventManager::OnChangeLanguage.add(this, &InGameManage::OnChangeLanguage);
    ListenToButtons();
}

void InGameManage::OnMenuTurnOn(Vek::Menu* _menu, bool /*isInstant*/) {
    if (_menu->title != title) return;
    VekSoundSupporter::PlayCue("FusenAppear");
    if (isSet(Vek::QuestSystem::isObjectiveDone)) selectableInfos = 0;
    ShowGuide();
    ShowCounter();
    OnStart();
    OnInfo();
    ShowInfo();
}

void InGameManage::OnMenuTurnOff(Vek::Menu* _menu, bool /*isInstant*/) {
    if (_menu->title == title) HideInfo();
}

void InGameManage::ShowCounter() {
    const int objective = GlobalVariables::GetIntegerValue(Vek::QuestSystem::currentObjective, true);
    const Vek::RuntimeObjectives* objectives = KickStarter::runtimeObjectives();
    Show(counter, objectives && objectives->GetObjectiveState(objective));
}

// ---- What the story has given her

void InGameManage::Drawer::close() {
    isOpen = false;
    place(closed);
}
void InGameManage::Drawer::place(Vector2 position) {
    if (!rect) return;
    Tweens::kill(rect);
    rect->setAnchoredPosition(position);
}
void InGameManage::Drawer::open(int axis) {
    isOpen = true;
    if (!rect) return;
    Vector2 to = closed;
    to[axis] += rect->size()[axis];
    anchorTo(*rect, to, 0.5f).ease(Ease::OutBounce);
}

void InGameManage::OnStart() {
    if (Scenes::active().name().find("Thinking") == std::string::npos) {
        if (!phone.isOpen && isSet(phoneRings)) phone.open(1);
        if (!documents.isOpen) {
            const bool isUnlocked = isSet(hasDocuments);
            if (doc) doc->alpha = isUnlocked ? 1 : 0;
            if (isUnlocked) {
                documents.isOpen = true;
                documents.place({0, 0});
                if (isSet(showsDocumentsArrow)) Show(docArrow, true);
            }
        }
        if (!glasses.isOpen) {
            const bool isUnlocked = isSet(hasGlasses);
            if (sense) sense->object().setActive(isUnlocked);
            if (isUnlocked) {
                glasses.isOpen = true;
                glasses.place({0, 0});
                if (isSet(showsGlassesArrow)) Show(senseArrow, true);
            }
        }
    }
    CheckSceneSense();
    ChangeSenseIcon(IntractIconManager::Instance().IsSenseVirtualOn, true);
}

void InGameManage::OnVariableChange(Vek::GVar* variable) {
    if (!variable || !variable->IsGlobalVariable()) return;
    const bool value = variable->BooleanValue();
    if (variable->id == phoneRings && value && !phone.isOpen) phone.open(1);
    if (variable->id == hasDocuments) ShowDocuments(value);
    if (variable->id == Vek::QuestSystem::currentObjective) ShowCounter();
    if (variable->id == Vek::QuestSystem::counterText && isShowing(counter)) {  // it counts when it comes
        Show(counter, false);
        ShowCounter();
    }
    if (variable->id == hasGlasses) Tasks::start(ShowGlasses(value), this);
}

void InGameManage::ShowDocuments(bool isUnlocked) {
    if (!doc) return;
    doc->alpha = isUnlocked ? 1 : 0;
    doc->object().setActive(isUnlocked);
    if (!isUnlocked || documents.isOpen) return;
    documents.open(0);
    Show(docArrow, true);
}

Routine InGameManage::ShowGlasses(bool isUnlocked) {
    if (!sense) co_return;
    sense->object().setActive(isUnlocked);
    if (!isUnlocked || glasses.isOpen) co_return;
    glasses.open(1);
    co_await realSeconds(1);
    if (isSet(showsGlassesArrow)) Show(senseArrow, true);
}

void InGameManage::ListenToButtons() {
    if (btnDoc)
        Stream(btnDoc->onClick).filter([] { return IsMenuOn(title); }).listen(this, [this] {
            if (!isShowing(docArrow)) return;
            Show(docArrow, false);
            set(showsDocumentsArrow, false);
        });
    if (btnSmartphone)
        Stream(btnSmartphone->onClick)
            .throttleFrames(10)
            .filter([this] { return phone.isOpen; })
            .listen(this, [this] { OnCall(); });
    if (btnSense)
        Stream(btnSense->onClick)
            .filter([] { return IsMenuOn(title); })
            .filter([] { return KickStarter::stateHandler() && KickStarter::stateHandler()->IsInGameplay(); })
            .throttle(1, &Time::real)
            .filter([this] { return btnSense->interactable; })
            .listen(this, [this] { senseSwitch = Tasks::start(SwitchSense(), this); });
}

void InGameManage::OnCall() {
    if (auto* answer = SceneObjectUtil::FindIfThere<Vek::Cutscene>("SmartphoneCutscene")) answer->Interact();
    set(phoneRings, false);
    phone.isOpen = false;
    if (phone.rect) phone.place({phone.rect->anchoredPosition().x, -phone.rect->size().y});
}

// ---- The glasses

void InGameManage::CheckSceneSense() {
    const SceneObject* volume = SceneObjectUtil::FindIfThere<SceneObject>("NormalVolume");
    if (!volume) return;
    for (auto [name, player] : {std::pair("ar_on", &ar_on), {"ar_off", &ar_off}})
        if (const SceneObject* found = SceneObjectUtil::FindChildRe(name, volume->transform(), false))
            *player = found->get<TimelinePlayer>();
}

void InGameManage::ChangeSenseIcon(bool isOn, bool instant) {
    if (!animSense || !animSense->isActive()) return;
    const std::string told = std::string(instant ? "Instant" : "") + (isOn ? "On" : "Off");
    for (const char* trigger : {"On", "Off", "InstantOn", "InstantOff"})
        animSense->setTrigger(trigger, trigger == told);
}

namespace {

/// She puts the glasses on or takes them off. Whatever happens to that, in the end she can do everything again.
class Switching {
public:
    Switching(Button* glasses, Button* options) : buttons{glasses, options} {
        IntractIconManager::Instance().isNowProc = true;
        enable(false);
    }
    Switching(const Switching&) = delete;
    ~Switching() {
        giveBack();
        enable(true);
    }
    void giveBack() {
        if (std::exchange(isBack, true)) return;
        if (IntractIconManager* icons = IntractIconManager::s_Instance()) icons->isNowProc = false;
        if (Vek::StateHandler* states = KickStarter::stateHandler()) states->SetInputSystem(true);
        LetPlayerAct(true);
    }

private:
    void enable(bool isOn) {
        for (Button* button : buttons)
            if (button) button->interactable = isOn;
    }
    Ref<Button> buttons[2];
    bool isBack = false;
};

/// A part of the tutorial; missing ones count as seen.
Vek::ActionList* begin(const char* path) {
    auto* cutscene = SceneObjectUtil::FindIfThere<Vek::Cutscene>(path);
    if (cutscene) cutscene->Interact();
    return cutscene;
}

}

Routine InGameManage::SwitchSense() {
    constexpr int isTutorialSeen = 22, isFirstPartOver = 23;  // variables
    Switching switching(btnSense, btnOption);
    Vek::StateHandler& states = *KickStarter::stateHandler();
    states.SetMovementSystem(false);
    if (Vek::PlayerInteraction* interaction = KickStarter::playerInteraction()) interaction->StopMovingToHotspot();
    if (Vek::Player* player = KickStarter::player()) player->EndPath();
    co_await seconds(0.1f);
    if (isShowing(senseArrow)) {
        Show(senseArrow, false);
        set(showsGlassesArrow, false);
    }
    if (!isSet(isTutorialSeen)) {
        const Ref<Vek::ActionList> part = begin("_Cutscenes/30_SenseOpen1");
        co_await until([&part] { return !part || !part->IsRunning() || isSet(isFirstPartOver); });
    }

    IntractIconManager& icons = IntractIconManager::Instance();
    const bool was = icons.IsSenseVirtualOn;
    states.SetInputSystem(false);
    co_await nextFrame();
    const Vek::Player* player = KickStarter::player();
    if (auto* wearer = player ? player->get<PlayerSense>() : nullptr) wearer->Sense(was);
    if (TimelinePlayer* effect = was ? ar_off : ar_on) effect->play();
    ChangeSenseIcon(!was, false);
    co_await seconds(0.5f);
    icons.ShowSide(!was);
    co_await nextFrame();
    states.SetInputSystem(true);
    icons.IsSenseVirtualOn = !was;
    if (!isSet(isTutorialSeen)) begin("_Cutscenes/40_SenseOpen2");
    co_await nextFrame();
    switching.giveBack();
    co_await seconds(0.3f);
}

/// She leaves without them.
void InGameManage::OnBeforeChangeScene(const std::string& /*nextSceneName*/) {
    senseSwitch.stop();
    ChangeSenseIcon(false, false);
    IntractIconManager::Instance().IsSenseVirtualOn = false;
    const Vek::Player* player = KickStarter::player();
    if (auto* wearer = player ? player->get<PlayerSense>() : nullptr; wearer && wearer->nowSense)
        wearer->Sense(true);

    const int current = GlobalVariables::GetIntegerValue(Vek::QuestSystem::currentObjective, true);
    const Vek::RuntimeObjectives* objectives = KickStarter::runtimeObjectives();
    const Vek::ObjectiveState* state = objectives ? objectives->GetObjectiveState(current) : nullptr;
    const bool goesOn = current > 0 && !isSet(Vek::QuestSystem::isObjectiveDone) && state &&
                        state->stateType != Vek::ObjectiveStateType::Complete;
    if (!goesOn) RemoveCells();
}

// ---- The hints

void InGameManage::onFrame() {
    const Vek::Player* player = KickStarter::player();
    if (!player) return;
    const bool isStanding = player->MoveSpeed() <= 0;
    if (isStanding && !showInfo) ShowInfo();
    if (!isStanding && showInfo) HideInfo();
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
    constexpr float away = -520;
    if (!layout_Panel || (sliding.isAlive() && slidesTo == away)) return;
    sliding.kill();
    slidesTo = away;
    sliding = anchorTo<0>(*layout_Panel, slidesTo, 0.2f).ease(Ease::OutExpo).onEnd([this] { showInfo = false; });
}

void InGameManage::ShowGuide() {
    if (infoGuide) infoGuide->object().setActive(selectableInfos > 0);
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
    std::vector<Vek::InvItem*> items = KickStarter::runtimeInventory()->localItems();
    std::erase_if(items, [&](Vek::InvItem* item) {
        const int own = item ? ItemValues::Number(*item, ItemProperty::ObjectiveID) : -1;
        return !item || (own != objective && own != everyQuest);
    });
    return items;
}

void InGameManage::OnInfo() {
    if (std::exchange(isOnInfo, true)) return;
    RemoveCells();
    const Vek::RuntimeInventory& inventory = *KickStarter::runtimeInventory();
    const int objective = GlobalVariables::GetIntegerValue(Vek::QuestSystem::currentObjective, true);
    std::vector<Vek::InvItem*> badges = inventory.localItems();
    std::erase_if(badges, [&](Vek::InvItem* item) {
        return !item || ItemValues::Number(*item, ItemProperty::ObjectiveID) != objective ||
               !ItemValues::Number(*item, ItemProperty::ViewBadge);
    });
    if (badges.empty()) return;
    const std::vector<Vek::InvItem*> subItems = SubItems(objective);
    for (Vek::InvItem* item : badges) {
        InGameInfoCell* cell = IsHeld(item->id) ? AddBadge(item, subItems) : nullptr;
        if (cell && cell->IsSolved()) Remove(cell->object());  // it has been seen to leave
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
    set(todoTutorial, false);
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
    AddBadge(invItem, SubItems(GlobalVariables::GetIntegerValue(Vek::QuestSystem::currentObjective, true)));
}

void InGameManage::OnObjectiveUpdate(Vek::Objective* objective, Vek::ObjectiveState* state) {
    using Vek::QuestSystem;
    if (!objective || !state) return;
    if (state->stateType == Vek::ObjectiveStateType::Complete) {
        if (!isSet(QuestSystem::isObjectiveDone) &&
            GlobalVariables::GetIntegerValue(QuestSystem::currentObjective, true) == objective->ID)
            set(QuestSystem::isObjectiveDone, true);
        RemoveCells();
    } else if (state->stateType == Vek::ObjectiveStateType::Active) {
        set(QuestSystem::isObjectiveDone, false);
    }
}

void InGameManage::CheckMemoFlagGet() {
    const DocResearchItems* people = DocResearchItems::Find(DocResearchItems::People);
    if (!people || people->memoFlags.empty() || IsHeld(people->memoClearID)) return;
    const auto isFound = [](const DocResearchItemMemoFlag& flag) { return IsHeld(flag.getID); };
    if (std::ranges::all_of(people->memoFlags, isFound)) Tasks::start(ClearPeople(), this);
}

Routine InGameManage::ClearPeople() {
    co_await seconds(3);
    const DocResearchItems* people = DocResearchItems::Find(DocResearchItems::People);
    if (!people) co_return;
    auto* list = people->get<Vek::ActionList>();
    if (!list) list = &people->object().add<Vek::Cutscene>();
    list->actions.clear();
    if (people->memoClearID != -1)
        list->actions.push_back(Vek::ActionInventoryCheckAdd::CreateNew_Add(people->memoClearID, 1, -1));
    list->Interact();
}

/// Everything is as that game has it.
void InGameManage::OnFinishLoading() {
    senseSwitch.stop();
    const Vek::Player* player = KickStarter::player();
    if (auto* wearer = player ? player->get<PlayerSense>() : nullptr) wearer->nowSense = false;
    for (Drawer* drawer : {&phone, &documents, &glasses}) drawer->close();
    for (const Ref<SceneObject>& arrow : {senseArrow, docArrow, todoControlArrow}) Show(arrow, false);
    if (doc) doc->object().setActive(true);
    isFusenProc = false;
    isOnInfo = false;
    OnStart();
    OnInfo();
}

void InGameManage::OnChangeLanguage(int /*language*/) {
    if (!panel_info) return;
    for (const SceneObject* object : panel_info->object().children())
        if (auto* cell = object->get<InGameInfoCell>(); cell && cell->Item()) cell->SetText(HintOf(*cell->Item()));
}
