#include "game/title/ChapterSelectManager.h"

#include "engine/motion/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "game/common/Show.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/data/Variables.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/title/ChapterList.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;
using Vek::GlobalVariables;
using Mode = ChapterSelectMode;

namespace {

constexpr int firstToldApart = 90;            // objectives from here on identify somebody or something
constexpr float below = -1500, above = 1500;  // positions of a page that isn't shown

/// Two simultaneous animations with different durations.
struct Slide {
    float to, time, alpha, fadeTime, fadeDelay;
};
std::pair<Tween, Tween> slide(const Component& page, const Slide& how) {
    Tween move, fade;
    if (auto* rect = dynamic_cast<RectTransform*>(&page.transform()))
        move = anchorTo<1>(*rect, how.to, how.time).ease(Ease::InOutQuad);
    if (auto* group = page.get<CanvasGroup>())
        fade = fadeTo(*group, how.alpha, how.fadeTime).delay(how.fadeDelay).ease(Ease::InOutExpo);
    return {move, fade};
}

}

// ---- Items for a chapter

std::map<int, std::vector<std::string>> ChapterSelectManager::ItemsByObjectiveId() {
    std::map<int, std::vector<std::string>> items;
    if (const CatchUpData* data = CatchUpData::Load())
        for (const CatchUpData::Finds& finds : data->itemsByObjective) items.emplace(finds.objective, finds.labels);
    return items;
}

void ChapterSelectManager::GetITems(int questID) {
    if (questID < firstToldApart) CatchUp::GetITems(questID);
}

bool ChapterSelectManager::IsGrantedByLabel(Vek::InvItem& item) const {
    const int kind = ItemValues::Number(item, ItemProperty::Kind);
    return kind != DocumentKind::Rumour && kind != DocumentKind::DatabaseEntry;
}

// ---- The screen

void ChapterSelectManager::onStart() {
    CatchUp::onStart();
    const auto isFree = [this] { return !_chapterSelectProc; };
    if (_closeButton)
        Stream(_closeButton->onClick).filter(isFree).throttle(0.3).listen(this, [this] { PushClose(); });
    if (!_bodyEpisode || !_bodyChapter) return;
    _bodyEpisode->EpObservable().filter(isFree).listen(
        this, [this](int index) { Tasks::start(TransitionChapter(index), this); });
    _bodyChapter->CpObservable().filter(isFree).listen(this, [this](int itemId) { LoadChapterScene(itemId); });
    _bodyChapter->BackObservable().filter(isFree).listen(this, [this] { ReturnEpisode(); });
    for (CardPage* page : {static_cast<CardPage*>(_bodyEpisode), static_cast<CardPage*>(_bodyChapter)})
        page->OnInput().filter(isFree).listen(this, [this](bool isOn) { _onInput = isOn; });
}

void ChapterSelectManager::onFrame() {
    if (hasBegun || Vek::KickStarter::stateHandler().IsInCutscene()) return;
    hasBegun = _onInput = true;
}

void ChapterSelectManager::ShowPages(bool isEpisode, bool isChapter) {
    _bodyEpisode->object().setActive(isEpisode);
    _bodyChapter->object().setActive(isChapter);
}

void ChapterSelectManager::ShowCaption(bool isEpisode) {
    Show(_episodeTitle, isEpisode);
    Show(_chapterTitle, !isEpisode);
}

// ---- Changing pages

Routine ChapterSelectManager::TransitionChapter(int index) {
    if (_chapterSelectMode != Mode::Episode) co_return;
    _onInput = false;
    _chapterSelectMode = Mode::None;
    _episodeIndex = index;
    _bodyChapter->CreateChapter(index);
    if (_chapterTitle) _chapterTitle->UpdateTitle(index);
    _bodyChapter->object().setActive(true);
    _bodyChapter->DisableButton();
    co_await until(
        [this] { return !_bodyChapter->ChapterPanel() || _bodyChapter->ChapterPanel()->IsInitialized(); });
    co_await seconds(0.3f);
    _bodyChapter->ShowStart();

    const auto [up, appear] =
        slide(*_bodyChapter, {.to = 0, .time = 0.3f, .alpha = 1, .fadeTime = 0.4f, .fadeDelay = 0.25f});
    up.onEnd([this] {
        VekSoundSupporter::PlayCue("ConversationMenuChange");
        ShowCaption(false);
    });
    const auto [away, vanish] =
        slide(*_bodyEpisode, {.to = above, .time = 0.3f, .alpha = 0, .fadeTime = 0.4f, .fadeDelay = 0.25f});
    co_await up;
    co_await away;
    co_await appear;
    co_await vanish;
    ChangeChapter();
}

void ChapterSelectManager::ChangeChapter() {
    ShowPages(false, true);
    ShowCaption(false);
    _bodyChapter->EnableButton();
    _chapterSelectMode = Mode::Chapter;
    _onInput = true;
}

void ChapterSelectManager::ReturnEpisode() {
    _chapterSelectMode = Mode::None;
    _onInput = false;
    _bodyEpisode->object().setActive(true);
    const auto [back, appear] =
        slide(*_bodyEpisode, {.to = 0, .time = 0.2f, .alpha = 1, .fadeTime = 0.2f, .fadeDelay = 0.1f});
    back.onEnd([this] {
        VekSoundSupporter::PlayCue("ConversationMenuChange");
        ShowCaption(true);
    });
    const auto [down, vanish] =
        slide(*_bodyChapter, {.to = below, .time = 0.2f, .alpha = 0, .fadeTime = 0.2f, .fadeDelay = 0.1f});
    vanish.onEnd([this] { ChangeEpisode(); });
}

void ChapterSelectManager::ChangeEpisode() {
    ShowPages(true, false);
    ShowCaption(true);
    _bodyEpisode->EnableButton();
    _chapterSelectMode = Mode::Episode;
    _onInput = true;
}

void ChapterSelectManager::PushClose() {
    _chapterSelectProc = true;  // or touching a card now would still give its items
    VekSoundSupporter::PlayCue("OptionChapterBackTitle");
    if (_backTitleAsset) _backTitleAsset->Interact();
}

// ---- Starting a chapter

void ChapterSelectManager::LoadChapterScene(int itemId) {
    if (_chapterSelectMode != Mode::Chapter) return;
    _chapterSelectMode = Mode::None;
    _chapterSelectProc = true;
    _chapterIndex = itemId;
    if (!questionProc) return BeginChosen();
    _onInput = true;  // for the question
    if (Vek::InvItem* item = Vek::InventoryManager::FindItem(itemId))
        GlobalVariables::SetStringValue(Variable::ItemDetails, ItemValues::Shown(*item, ItemProperty::Details),
                                        true);
    const ChapterPanel* chapters = _bodyChapter->ChapterPanel();
    SetFlag(Variable::WasReadBefore, !chapters || chapters->IsReached(chapters->CardOf(itemId)));
    (questionOfSaved && itemId == SavedChapter() ? questionOfSaved : questionProc)->Interact();
}

/// Reads the autosave only once, for all who ask.
int ChapterSelectManager::SavedChapter() {
    if (!savedChapter) savedChapter = ChapterOfAutosave();
    return *savedChapter;
}

void ChapterSelectManager::BeginChosen() {
    _onInput = false;
    if (!OpenChapter(_chapterIndex)) StayHere();  // there is no such chapter
}

void ChapterSelectManager::StayHere() {
    _chapterSelectProc = false;
    _chapterSelectMode = Mode::Chapter;
    _bodyChapter->Resume();
}

bool ChapterSelectManager::OpenChapter(int itemId) {
    Vek::InvItem* item = Vek::InventoryManager::FindItem(itemId);
    if (!item || !sceneData) return false;
    const Entity_SceneData::Param* chosen = sceneData->Find(ItemValues::Stored(*item, ItemProperty::Scene));
    if (!chosen) return false;

    GlobalVariables::SetIntegerValue(Variable::Episode, ItemValues::Number(*item, ItemProperty::Episode), true);
    if (_chapterSelectAsset) _chapterSelectAsset->Interact();
    Tasks::start(BeginChapter(*chosen), this);
    return true;
}

Routine ChapterSelectManager::BeginChapter(const Entity_SceneData::Param& chosen) {
    const auto& assets = Vek::KickStarter::actionListAssetManager();
    while (_chapterSelectAsset && assets.IsListRunning(_chapterSelectAsset.get())) co_await nextFrame();

    Vek::KickStarter::stateHandler().SetMenuSystem(true);
    const auto itemsByObjective = ItemsByObjectiveId();
    for (const Entity_SceneData::Param* row : sceneData->InOrder()) {
        if (row->ID == chosen.ID) break;
        if (row->objective_id < 1) continue;
        GetITems(row->objective_id);
        const auto more = itemsByObjective.find(row->objective_id);
        if (more == itemsByObjective.end()) continue;
        for (const std::string& label : more->second) GetItem(label);
    }
    GiveWhatMaraCarries();
    GotoScene(chosen.ID);
}
