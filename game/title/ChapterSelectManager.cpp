#include "game/title/ChapterSelectManager.h"

#include "engine/core/Log.h"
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

constexpr int firstToldApart = 90;  // objectives from here on identify somebody or something

/// How one page takes the other's place. Each of them moves and fades at the same time.
struct Slide {
    float away;  // where the other page goes
    float time, fadeTime, fadeDelay;
};
constexpr Slide toChapters{.away = 1500, .time = 0.3f, .fadeTime = 0.4f, .fadeDelay = 0.25f};
constexpr Slide toEpisodes{.away = -1500, .time = 0.2f, .fadeTime = 0.2f, .fadeDelay = 0.1f};

Tween move(const Component& page, float to, const Slide& how) {
    return anchorTo<1>(rectOf(page), to, how.time).ease(Ease::InOutQuad);
}
Tween fade(const Component& page, float to, const Slide& how) {
    auto* group = page.get<CanvasGroup>();
    return group ? fadeTo(*group, to, how.fadeTime).delay(how.fadeDelay).ease(Ease::InOutExpo) : Tween();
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
    if (_closeButton)
        Stream(_closeButton->onClick)
            .filter([this] { return !_chapterSelectProc(); })
            .throttle(0.3)
            .listen(this, [this] { PushClose(); });
    if (!_bodyEpisode || !_bodyChapter) return;
    const auto isIn = [this](State wanted) { return [this, wanted] { return state == wanted; }; };
    _bodyEpisode->EpObservable().filter(isIn(State::Episode)).listen(this, [this](int episode) {
        Tasks::start(TransitionChapter(episode), this);
    });
    _bodyChapter->CpObservable().filter(isIn(State::Chapter)).listen(this, [this](int itemId) {
        LoadChapterScene(itemId);
    });
    _bodyChapter->BackObservable().filter(isIn(State::Chapter)).listen(this, [this] { ReturnEpisode(); });
}

::ChapterSelectMode ChapterSelectManager::ChapterSelectMode() const {
    return state == State::Episode ? Mode::Episode : state == State::Chapter ? Mode::Chapter : Mode::None;
}

bool ChapterSelectManager::OnInput() const {
    switch (state) {
        case State::Episode:
            return _bodyEpisode && _bodyEpisode->OnInput();
        case State::Chapter:
            return _bodyChapter->OnInput();
        case State::Asking:
            return true;  // the question is answered with them
        case State::Sliding:
        case State::Leaving:
            break;
    }
    return false;
}

bool ChapterSelectManager::_chapterSelectProc() const {
    return state == State::Asking || state == State::Leaving;
}

void ChapterSelectManager::ShowCaption(bool isEpisode) {
    Show(_episodeTitle, isEpisode);
    Show(_chapterTitle, !isEpisode);
}

void ChapterSelectManager::PushClose() {
    VekSoundSupporter::PlayCue("OptionChapterBackTitle");
    if (!_backTitleAsset) return;
    state = State::Leaving;  // or touching a card now would still give its items
    _backTitleAsset->Interact();
}

// ---- Changing pages

Routine ChapterSelectManager::TransitionChapter(int episode) {
    state = State::Sliding;
    _bodyChapter->object().setActive(true);
    _bodyChapter->CreateChapter(episode);
    if (_chapterTitle) _chapterTitle->UpdateTitle(episode);
    _bodyChapter->DisableButton();
    ::ChapterPanel* cards = _bodyChapter->ChapterPanel();
    co_await until([cards] { return !cards || cards->IsInitialized(); });
    co_await seconds(0.3f);
    if (cards) cards->ElementSelect();
    co_await SlideTo(State::Chapter);
}

void ChapterSelectManager::ReturnEpisode() {
    state = State::Sliding;
    Tasks::start(SlideTo(State::Episode), this);
}

Routine ChapterSelectManager::SlideTo(State next) {
    const bool isEpisode = next == State::Episode;
    CardPage &episodes = *_bodyEpisode, &chapters = *_bodyChapter;
    CardPage &comes = isEpisode ? episodes : chapters, &goes = isEpisode ? chapters : episodes;
    const Slide& how = isEpisode ? toEpisodes : toChapters;
    comes.object().setActive(true);
    const Tween arrival = move(comes, 0, how).onEnd([this, isEpisode] {
        VekSoundSupporter::PlayCue("ConversationMenuChange");
        ShowCaption(isEpisode);
    });
    const Tween departure = move(goes, how.away, how);
    const Tween appearance = fade(comes, 1, how), disappearance = fade(goes, 0, how);
    co_await arrival;
    co_await departure;
    co_await appearance;
    co_await disappearance;

    goes.object().setActive(false);
    comes.EnableButton();
    if (state == State::Sliding) state = next;  // the player may have closed the screen meanwhile
}

// ---- Starting a chapter

void ChapterSelectManager::LoadChapterScene(int itemId) {
    state = State::Asking;
    _chapterIndex = itemId;
    if (!questionProc) return BeginChosen();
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
    state = State::Leaving;
    if (!OpenChapter(_chapterIndex)) StayHere();
}

void ChapterSelectManager::StayHere() {
    state = State::Chapter;
    if (_bodyChapter) _bodyChapter->EnableButton();
}

/// Returns false if there is no such chapter.
bool ChapterSelectManager::OpenChapter(int itemId) {
    Vek::InvItem* item = Vek::InventoryManager::FindItem(itemId);
    if (!item || !sceneData) return false;
    const Entity_SceneData::Param* chosen = sceneData->Find(ItemValues::Stored(*item, ItemProperty::Scene));
    if (!chosen) return false;
    if (!Scenes::exists(chosen->filename)) {
        Log::warning("There is no scene \"" + chosen->filename + "\" for \"" + item->label + "\"");
        return false;
    }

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
