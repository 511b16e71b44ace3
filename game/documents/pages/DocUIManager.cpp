/*
 * Runs a notebook of three tabs whose changes take place behind a cover. The menu events open and
 * close it, and the buttons lead to viewDoc or TurnPage; both hand their change to Change, which
 * fades the cover in, makes the change and lets Uncover fade it out. The lists are read from the
 * held items each time a page is loaded, so nothing has to be kept in step with the inventory.
 * Details of a document appear in a pane of their own, without the cover.
 */
#include "game/documents/pages/DocUIManager.h"

#include <algorithm>

#include "engine/frame/Stream.h"
#include "engine/motion/Tweens.h"
#include "engine/scene/SceneReader.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/data/Variables.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/menu/Menu.h"

using namespace Engine;
using Vek::InvItem;

namespace {

// Values of ItemProperty::Quest. What belongs to a case has the number of its quest, which is below `others`.
constexpr int person = 998, others = 900;

// Switches at once, without a fade. A closed panel stays active but is transparent and lets the
// pointer through to what lies below.
void setOpen(CanvasGroup* panel, bool isOpen) {
    if (!panel) return;
    panel->alpha = isOpen ? 1 : 0;
    panel->interactable = panel->blocksPointer = isOpen;
}

Tween fade(CanvasGroup& panel, float alpha) {
    return fadeTo(panel, alpha, 0.3f).unscaled();
}

int questOf(InvItem& item) {
    return ItemValues::Number(item, ItemProperty::Quest);
}

// Filters a list of its own, in the inventory's order. Null entries go first, because the
// conditions take a reference.
std::vector<InvItem*> held(bool (*isWanted)(InvItem& item)) {
    std::vector<InvItem*> items = Vek::KickStarter::runtimeInventory().localItems();
    std::erase_if(items, [isWanted](InvItem* item) { return !item || !isWanted(*item); });
    return items;
}

// Items from 900 up are no documents whatever their flag says; a person, with 998, is ruled out by
// the number alone.
bool isDocument(InvItem& item) {
    return questOf(item) < others && ItemValues::Number(item, ItemProperty::IsDocument);
}

void clear(const SceneObject* container) {
    if (!container) return;
    // The loop runs over a copy, so it doesn't depend on the container's own list while children
    // are being destroyed.
    const std::vector<SceneObject*> children = container->children();
    for (SceneObject* child : children) destroy(child);
}

void write(const Ref<Label>& label, const std::string& text) {
    if (label) label->text = text;
}

}

// ---- Opening

void DocUIManager::onEnabled() {
    // Being enabled again must not repeat the setup: with every listener added twice, a click on
    // "next" would turn two pages.
    if (std::exchange(isInit, true)) return;
    for (const auto& label : {people_age, people_name, people_job}) write(label, "");
    if (people_bustup) people_bustup->texture = texture_alpha;
    Vek::EventManager::OnMenuTurnOn.add(this, &DocUIManager::OnMenuTurnOn);
    Vek::EventManager::OnMenuTurnOff.add(this, &DocUIManager::OnMenuTurnOff);
    ListenToButtons();
    ShowPanel(NoTab);
    setOpen(panelDocDetail, false);
    if (panelParapara) panelParapara->alpha = 0;
}

void DocUIManager::ListenToButtons() {
    const auto on = [this](Button* button, double pause, std::function<void()> act) {
        if (button) Stream(button->onClick).throttle(pause, &Time::real).listen(this, std::move(act));
    };
    for (const TabParts& one : Tabs())
        on(one.button, 1, [this, tab = one.tab] {
            // now_idx changes only behind the cover, so until then it is still the old tab whose
            // button does nothing.
            if (tab != now_idx) viewDoc(tab);
        });
    on(btnPageBack, 0.1, [this] { TurnPage(-1); });
    on(btnPageNext, 0.1, [this] { TurnPage(1); });
    on(btnDetailClose, 1, [this] {
        // The pane keeps taking input until the fade has ended. At alpha 0 there is nothing to
        // close.
        if (panelDocDetail && panelDocDetail->alpha > 0)
            fade(*panelDocDetail, 0).onEnd([pane = panelDocDetail] { setOpen(pane, false); });
    });
}

void DocUIManager::OnMenuTurnOn(Vek::Menu* menu, bool /*isInstant*/) {
    if (menu->title != "Doc") return;
    viewDoc(Documents);
    if (!IsSet(Variable::DocumentsIntroduced) && docOpen) docOpen->Interact();
}

void DocUIManager::OnMenuTurnOff(Vek::Menu* menu, bool /*isInstant*/) {
    if (menu->title != "Doc") return;
    now_idx = NoTab;
    ShowPanel(NoTab);
    Tweens::kill(panelParapara);  // what was still to open stays closed
    // A killed fade leaves the cover as opaque as it was at that moment and still blocking the
    // pointer, so it is reset by hand.
    setOpen(panelParapara, false);
}

// ---- Tabs and pages

std::array<DocUIManager::TabParts, 3> DocUIManager::Tabs() const {
    return {{{Documents, btnDoc, panelDoc}, {People, btnPeople, panelPeople}, {ThirdTab, btnZev, panelZEV}}};
}

void DocUIManager::ShowPanel(int idx) {
    // NoTab matches none of the entries and so closes all panels.
    for (const TabParts& one : Tabs()) setOpen(one.panel, one.tab == idx);
}

void DocUIManager::btnSet(int idx) {
    for (const TabParts& one : Tabs())
        if (auto* image = one.button ? one.button->get<Image>() : nullptr)
            image->sprite = one.tab == idx ? button_on : button_off;
}

// Without a cover the change isn't made at all. The cover blocks the pointer from the start of its
// fade, not only when it is opaque, so the page below can't be clicked while it is about to
// change. For viewDoc this takes about 0.7 seconds: 0.3 to cover, 0.1 of waiting and 0.3 to
// uncover.
void DocUIManager::Change(float seconds, std::function<void()> whatLiesBehind) {
    if (!panelParapara) return;
    panelParapara->interactable = panelParapara->blocksPointer = true;
    fade(*panelParapara, 1).boundTo(this).onEnd([this, seconds, whatLiesBehind = std::move(whatLiesBehind)] {
        whatLiesBehind();
        Tasks::start(Uncover(seconds), this);
    });
}

Routine DocUIManager::Uncover(float seconds) {
    if (seconds > 0) co_await realSeconds(seconds);
    // The cover lets the pointer through only once it is transparent. The callback keeps the cover
    // itself and doesn't need this object.
    if (panelParapara) fade(*panelParapara, 0).onEnd([cover = panelParapara] { setOpen(cover, false); });
}

// The panel may open before its contents are loaded, since the cover is opaque by then. Documents
// always start at the first double page, and the third tab has nothing to load.
void DocUIManager::viewDoc(int idx) {
    Change(0.1f, [this, idx] {
        ShowPanel(idx);
        btnSet(idx);
        if (idx == Documents) {
            doc_now_page_idx = 0;
            loadDoc();
        } else if (idx == People) {
            loadPeople(held([](InvItem& item) { return questOf(item) == person; }));
        }
        now_idx = idx;
    });
}

void DocUIManager::TurnPage(int step) {
    const int page = doc_now_page_idx + step;
    // A double page exists if there is a document for its first line. With 4 lines per page, page
    // 1 needs more than 8 documents: 8 still fit on page 0, and the ninth makes a second one. A
    // missing cover also ends it here, or the number would move on while the old page stays.
    if (!panelParapara || page < 0 || int(held(isDocument).size()) <= 2 * doc_page_line_max * page) return;
    // The number moves before the cover has closed, and loadDoc reads it only when it runs. After
    // two quick turns both calls therefore load the later page.
    doc_now_page_idx = page;
    Change(0, [this] { loadDoc(); });
}

// ---- Documents

void DocUIManager::loadDoc() {
    const std::vector<InvItem*> documents = held(isDocument);
    for (const auto& page : doc_pages) clear(page);
    const size_t lines = size_t(std::max(doc_page_line_max, 0)), first = 2 * lines * size_t(doc_now_page_idx);
    for (size_t line = 0; line < 2 * lines && first + line < documents.size(); ++line)
        if (line / lines < doc_pages.size()) pageLineAdd(*documents[first + line], doc_pages[line / lines]);
}

void DocUIManager::pageLineAdd(InvItem& item, SceneObject* page) {
    if (template_memos.empty() || !page) return;
    // The id fixes the look, so a document keeps it wherever it stands: with 3 templates, id 7
    // takes number 1. Negative ids count as 0.
    const Ref<Template>& look = template_memos[size_t(std::max(item.id, 0)) % template_memos.size()];
    if (!look) return;
    const SceneObject& line = look->make(page);
    if (auto* label = line.getBelow<Label>()) label->text = item.label;
    // The listener remembers the id and looks the item up at the click, so it holds no pointer to
    // an item that may be gone by then.
    if (auto* button = line.getBelow<Button>())
        Stream(button->onClick).throttle(1, &Time::real).listen(button, [this, id = item.id] {
            if (InvItem* shown = Vek::InventoryManager::FindItem(id)) ShowDetail(*shown);
        });
}

void DocUIManager::ShowDetail(InvItem& item) {
    write(doc_detail_title, item.label);
    write(doc_detail_detail, ItemValues::Stored(item, ItemProperty::Text));
    // The pane takes input only after it has faded in completely.
    if (panelDocDetail) fade(*panelDocDetail, 1).onEnd([pane = panelDocDetail] { setOpen(pane, true); });
}

// ---- People

void DocUIManager::loadPeople(const std::vector<InvItem*>& items) {
    clear(people_list_container);
    if (!template_photo_base || !people_list_container) return;
    for (InvItem* item : items) {
        const SceneObject& frame = template_photo_base->make(people_list_container);
        if (auto* picture = frame.getBelow<RawImage>()) picture->texture = item->tex;
        if (auto* button = frame.getBelow<Button>())
            Stream(button->onClick).throttle(0.5, &Time::real).listen(button, [this, id = item->id] {
                if (InvItem* shown = Vek::InventoryManager::FindItem(id)) showPeopleSet(*shown);
            });
    }
    // Selects the first person, so that the details match the list. If the list is empty, the
    // details stay as they were.
    if (!items.empty()) showPeopleSet(*items.front());
    // Empty frames for the others, on purpose one too few.
    const auto all = std::ranges::count(Vek::KickStarter::inventoryManager().items, person, questOf);
    // Of 6 people in all, 4 held ones leave 6 - 4 - 1 = 1 empty frame. If all are held the result
    // is -1 and none is made, which is why the sizes are converted to int first.
    for (auto empty = int(all) - int(items.size()) - 1; empty > 0; --empty)
        template_photo_base->make(people_list_container);
}

/// Drops lines that don't fit.
void DocUIManager::showPeopleSet(InvItem& item) {
    write(people_name, item.GetLabel(0));
    write(people_age, ItemValues::Stored(item, ItemProperty::Text));
    write(people_job, ItemValues::Stored(item, ItemProperty::Job));
    if (people_bustup) people_bustup->texture = item.activeTex ? item.activeTex : item.tex;
    constexpr int ofPerson = 5;  // of people, this notebook shows all these properties as lines of text
    std::vector<std::string> lines;
    // Relies on the five properties from Person on having consecutive numbers.
    for (int line = 0; line < ofPerson; ++line)
        lines.push_back(ItemValues::Stored(item, ItemProperty::Person + line));
    // Items of a case add one line each if their Person is exactly this person's stored label.
    for (InvItem* note : held([](InvItem& one) { return questOf(one) < others; }))
        if (ItemValues::Stored(*note, ItemProperty::Person) == item.label)
            lines.push_back(ItemValues::Stored(*note, ItemProperty::PersonLine));
    // Removing empty lines moves the others up. The resize then cuts what has no label, or adds
    // empty lines that wipe the text of the person shown before: 7 lines on 10 labels leave the
    // last 3 blank, and on 6 labels the seventh is dropped.
    std::erase(lines, "");
    lines.resize(people_memo_container.size());
    for (size_t line = 0; line < lines.size(); ++line) write(people_memo_container[line], lines[line]);
}
