#include "game/documents/DocZev.h"

#include "engine/core/Split.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/settings/SettingManager.h"
#include "vekworks/managers/InventoryManager.h"

using namespace Engine;

namespace {

std::string bodyOf(const DocZevModel& entry) {
    Vek::InvItem* item = Vek::InventoryManager::FindItem(entry.invId);
    return item ? ItemValues::Shown(*item, ItemProperty::Body) : "";
}

}

// ---- The library

const std::vector<int>& DocZevIndexScroller::Ids() const {
    return SettingManager::s_Instance()->GetCurrentLibraryData().urbanLegendIds;
}

void DocZevDetail::ShowDetail(const std::string& title, const std::string& body, Sprite* sprite) {
    if (picture) picture->sprite = sprite;
    if (bodyPictRectTr) bodyPictRectTr->object().setActive(sprite);
    Show(title, body, bodyPictRectTr && sprite ? bodyPictRectTr->size().y : 0);
}

void DocZev::Open(const DocZevModel& entry) {
    ShowDetail(entry.title, bodyOf(entry), entry.pictIndex);
}

void DocZev::ShowDetail(const std::string& title, const std::string& body, int index) {
    const bool hasPicture = index >= 0 && size_t(index) < _Pictures.size();
    if (detail) detail->ShowDetail(title, body, hasPicture ? _Pictures[size_t(index)].get() : nullptr);
}

void DocZev::SetGuide() {
    if (KeyboardGuide) KeyboardGuide->alpha = InputSourceSeeker::CurrentInputSource() == InputSourceType::Keybord;
}

void DocZev::OnInputSourceChanged(InputSourceType source, InputSourceType previous) {
    if (KeyboardGuide)
        KeyboardGuide->alpha = source == InputSourceType::Keybord && previous != InputSourceType::Keybord;
}

void DocZev::onEnabled() {
    hear(InputSourceSeeker::OnInputSourceChanged, &DocZev::OnInputSourceChanged);
}

// ---- The database

const std::vector<int>& DocDataBaseIndexScroller::Ids() const {
    return SettingManager::s_Instance()->GetCurrentLibraryData().databaseIds;
}

void DocDataBaseDetail::ShowDetail(std::string title, const std::string& body) {
    replaceAll(title, "<br>", "");
    Show(title, body, 0);
}

void DocDataBase::Open(const DocZevModel& entry) {
    if (detail) detail->ShowDetail(entry.title, bodyOf(entry));
}
