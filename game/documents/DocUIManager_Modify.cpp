/*
 * Runs the notebook's menu: it decides which tab is shown, keeps pages and tab buttons in step and
 * tells the character beside the library when to come and go. Menu events drive it. Turning on
 * prepares the pages, hides empty tabs once, picks the tab and shows it, while later taps go
 * through SwitchTo. The current tab is kept between openings, and it has to be set before ShowTab
 * is called, since ShowTab doesn't change it.
 */
#include "game/documents/DocUIManager_Modify.h"

#include <algorithm>

#include "engine/frame/Stream.h"
#include "engine/ui/Canvas.h"
#include "game/common/SceneObjectUtil.h"
#include "game/common/Show.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/data/Variables.h"
#include "game/documents/DocInput.h"
#include "game/documents/HeldDocuments.h"
#include "game/settings/SettingManager.h"
#include "game/sound/VekSoundSupporter.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;
using Vek::EventManager;

namespace {

constexpr int usualOrder = 16, orderInTutorial = 8;  // of its canvas among the others
constexpr DocTabType allTabs[] = {DocTabType::Research, DocTabType::Diagram, DocTabType::ZEV, DocTabType::DataBase};

bool isLibrary(DocTabType type) {
    return type == DocTabType::ZEV || type == DocTabType::DataBase;
}

/// Whether the case has anything that could ever be on that page.
bool hasItems(DocTabType type) {
    // Indexed by the tab's enum value, like the arrays in Tab and button. A new tab needs an entry
    // at the same position in all three.
    constexpr int kinds[] = {DocumentKind::ResearchNote, DocumentKind::Person, DocumentKind::Rumour,
                             DocumentKind::DatabaseEntry};
    // Searches every item of the game, not just those the player holds, so a tab doesn't come and
    // go with progress. The people tab also counts items whose ObjectiveID equals the Person
    // number.
    return std::ranges::any_of(Vek::KickStarter::inventoryManager().items, [&](Vek::InvItem& item) {
        return ItemValues::Number(item, ItemProperty::Kind) == kinds[size_t(type)] ||
               (type == DocTabType::Diagram &&
                ItemValues::Number(item, ItemProperty::ObjectiveID) == DocumentKind::Person);
    });
}

/// Whether the notebook should open on the people tab. Reading this resets it.
bool takeWishForDiagram() {
    Vek::GVar* wish = Vek::GlobalVariables::GetVariable("BrainDocDiagram");
    if (!wish || !wish->BooleanValue()) return false;
    // Cleared as soon as it is read, so the wish affects one opening only.
    wish->setBooleanValue(false);
    return true;
}

}

void DocUIManager_Modify::onEnabled() {
    hear(EventManager::OnMenuTurnOn, &DocUIManager_Modify::OnMenuTurnOn);
    hear(EventManager::OnMenuTurnOff, &DocUIManager_Modify::OnMenuTurnOff);
    hear(EventManager::OnBeforeChangeScene, &DocUIManager_Modify::OnBeforeChangeScene);
}

// ---- The tabs

DocMenuTab* DocUIManager_Modify::Tab(DocTabType type) const {
    DocMenuTab* const pages[] = {research, diagram, zev, dataBase};
    return pages[size_t(type)];
}

DocTabButton* DocUIManager_Modify::button(DocTabType type) const {
    DocTabButton* const buttons[] = {researchTabButton, diagramTabButton, zevTabButton, databaseTabButton};
    return buttons[size_t(type)];
}

void DocUIManager_Modify::ShowTab(DocTabType type, bool instant, bool playAnim) {
    if (DocMenuTab* page = Tab(type)) page->ShowTab(playAnim);
    if (DocTabButton* mark = button(type)) mark->ChangeViewState(true, instant);
    if (auto* input = get<DocInput>()) input->SetIndex();
}

void DocUIManager_Modify::HideTab(DocTabType type, bool instant) {
    if (DocMenuTab* page = Tab(type)) page->HideTab(instant);
    if (DocTabButton* mark = button(type)) mark->ChangeViewState(false, instant);
}

/// False if its button is hidden, since nothing could be on its page.
bool DocUIManager_Modify::HasTab(DocTabType type) const {
    // A tab without an assigned button counts as present, because there is nothing that could have
    // been hidden.
    const DocTabButton* mark = button(type);
    return !mark || mark->object().isActive();
}

/// The board is always there, since the notebook opens on it.
void DocUIManager_Modify::HideEmptyTabs() {
    int left = 0;
    for (const DocTabType type : allTabs) {
        DocTabButton* mark = button(type);
        if (!mark) continue;
        if (type != DocTabType::Research && !hasItems(type)) mark->object().setActive(false);
        left += mark->object().isActive();
    }
    // With only the board left the count is 1 and the keys get alpha 0. With the board and one
    // more tab it is 2 and they are visible.
    for (CanvasGroup* key : turningKeys)
        if (key) key->alpha = left > 1 ? 1 : 0;
}

// ---- Opening

/// It opens on the board at first, and later on the page that was open last. Somebody who is still to know the notebook
/// sees the people first.
void DocUIManager_Modify::OnMenuTurnOn(Vek::Menu* menu, bool /*isInstant*/) {
    // The event is raised for other menus too, so the title has to be checked first.
    if (menu->title != "Doc") return;
    Show(closeTabButton, true);
    // Must come before isInit is set below, because PrepareTabs reads it to choose between Init
    // and ReinitPhoto.
    PrepareTabs();
    const bool wasIntroduced = Introduce(), isFirst = !std::exchange(isInit, true);
    // Runs once only. Listening again at each opening would make a single tap switch tabs several
    // times.
    if (isFirst) {
        HideEmptyTabs();
        ListenToButtons();
    }
    // The wish is tested first so that it is used up even if the people tab is hidden. HasTab
    // gives the right answer on the first opening only because HideEmptyTabs has already run.
    const bool isForPeople = (takeWishForDiagram() || (isFirst && !wasIntroduced)) && HasTab(DocTabType::Diagram);
    if (isForPeople) currentShowingTab = DocTabType::Diagram;

    for (const DocTabType other : allTabs)
        if (other != currentShowingTab) HideTab(other, true);
    if (isFirst && !isForPeople && research) research->ShowTab(true, true);  // keys wait for its end
    // The button changes at once except when the very first opening goes to the people. The page
    // animates on the first opening or when the people are asked for, so an ordinary reopening
    // passes true and false and appears without animation.
    ShowTab(currentShowingTab, !isFirst || !isForPeople, isFirst || isForPeople);
    if (isLibrary(currentShowingTab))
        TellHalvane("entrance");
    else if (_halvane)
        _halvane->InvisibleAnime();
}

void DocUIManager_Modify::PrepareTabs() {
    // Both exchanges keep the previous value for comparison. The episode starts at 0, so a first
    // opening in episode 1 sends Init and then ReinitEpisode.
    const int lastEpisode = std::exchange(nowEpisode, HeldDocuments::Episode());
    const std::string lastScene = std::exchange(nowSceneName, Scenes::active().name());
    const auto tellTabs = [this](void (DocMenuTab::*change)()) {
        for (const DocTabType type : allTabs)
            if (DocMenuTab* page = Tab(type)) (page->*change)();
    };
    tellTabs(isInit ? &DocMenuTab::ReinitPhoto : &DocMenuTab::Init);
    if (nowEpisode != lastEpisode) tellTabs(&DocMenuTab::ReinitEpisode);
    if (nowSceneName != lastScene) tellTabs(&DocMenuTab::ReinitScene);
}

/// Before the player knows the notebook, a cutscene introduces it and touches are blocked. Returns whether the
/// player knows it.
bool DocUIManager_Modify::Introduce() {
    const bool wasIntroduced = IsSet(Variable::DocumentsIntroduced);
    // The cutscene is looked up only while the notebook is unknown, and it may be missing from the
    // scene. In that case the usual canvas order applies and touches aren't blocked.
    auto* tutorial = wasIntroduced ? nullptr : SceneObjectUtil::FindIfThere<Vek::Cutscene>("_Cutscenes/20_DocOpen");
    if (auto* canvas = get<Canvas>()) canvas->sortingOrder = tutorial ? orderInTutorial : usualOrder;
    if (noInputPanel && tutorial) noInputPanel->setActive(true);
    if (tutorial) tutorial->Interact();
    return wasIntroduced;
}

// ---- Taps

void DocUIManager_Modify::ListenToButtons() {
    for (const DocTabType type : allTabs)
        if (DocTabButton* mark = button(type); mark && mark->BodyButton())
            Stream(mark->BodyButton()->onClick)
                .throttle(0.5)
                .filter([this, type] { return type != currentShowingTab; })
                .listen(this, [this, type] { SwitchTo(type); });
    if (closeTabButton) Stream(closeTabButton->onClick).throttle(0.5).listen(this, [this] { Close(); });
}

void DocUIManager_Modify::SwitchTo(DocTabType type) {
    // Changed before the pages are, so anything that asks for ShowingTab during the switch already
    // gets the new tab.
    const DocTabType last = std::exchange(currentShowingTab, type);
    // Only crossing the library's border matters. Going from ZEV to DataBase sends neither
    // command.
    if (isLibrary(type) && !isLibrary(last)) TellHalvane("entrance");
    if (!isLibrary(type) && _halvane && _halvane->IsShown()) TellHalvane("end");
    HideTab(last, false);
    ShowTab(type, false, true);
    VekSoundSupporter::PlayCue("DocTabOpen");
}

/// The menu's own button closes it; this does what must happen before.
void DocUIManager_Modify::Close() {
    // Prevents a second tap while the menu closes. OnMenuTurnOn shows the button again.
    closeTabButton->object().setActive(false);
    // Library data is written only if it changed, so closing an untouched notebook costs no save.
    if (SettingManager* settings = SettingManager::s_Instance(); settings && settings->isLibraryDataDirty()) {
        settings->libraryDataSave();
        settings->Flush();
    }
    if (DocMenuTab* page = Tab(currentShowingTab)) page->CloseDetail();
}

void DocUIManager_Modify::TellHalvane(const char* command) {
    if (_halvane) _halvane->AnimationObserver.raise(command);
}

// ---- Events

void DocUIManager_Modify::OnMenuTurnOff(Vek::Menu* menu, bool /*isInstant*/) {
    // Closing the menu "Brain" leaves the touch block in place. Closing another one, the notebook
    // included, lifts it.
    if (menu->title != "Brain" && noInputPanel) noInputPanel->setActive(false);
    if (menu->title == "Doc" && isLibrary(currentShowingTab)) TellHalvane("end");
}

void DocUIManager_Modify::OnBeforeChangeScene(const std::string& /*nextSceneName*/) {
    // Runs without asking whether the notebook is open.
    if (docClose) docClose->Interact();
}
