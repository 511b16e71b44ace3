/*
 * Collects the names of scenes that are left and entered, one open scene per call of Read, and
 * compares them with the scene addresses that end in "_Search". TellOfMissing has to come after
 * the rooms have been read, because a room that wasn't read counts as one without a way out.
 */
#include "game/debug/Doors.h"

#include <set>

#include "engine/files/Assets.h"
#include "engine/scene/Scenes.h"
#include "game/actions/ScreenActions.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/debug/Course.h"
#include "game/debug/Mistakes.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/InventoryManager.h"

namespace Scenes = Engine::Scenes;

namespace {
// Both sets grow from call to call, since a door and the room it leads to are in different scenes.
std::set<std::string> entered, left;  // names of scenes
}

void Doors::Read(const std::vector<Vek::ActionList*>& lists) {
    const std::string here = Scenes::active().name();
    Course course;
    // Lists of other loaded scenes are passed over, or their doors would count as ways out of this
    // one.
    for (const Vek::ActionList* list : lists)
        if (&list->object().scene() == &Scenes::active()) course.Follow(*list);
    for (const Vek::Action* action : course.Actions()) {
        const auto* door = dynamic_cast<const Vek::ActionScene*>(action);
        const bool isWay = door || dynamic_cast<const Vek::ActionSceneObject*>(action) ||
                           dynamic_cast<const Vek::ActionSceneSwitchPrevious*>(action) ||
                           dynamic_cast<const Vek::ActionEndGame*>(action);
        const bool isNamed = door && door->chooseSceneBy == Vek::ChooseSceneBy::Name;
        const std::string to = isNamed ? door->sceneName : door ? Scenes::nameOf(door->sceneNumber) : "";
        // A door back into the same scene is no way out, nor is a named door without a name. An
        // ActionEndGame does count: its target stays "", which marks this scene as left and
        // matches no room in entered.
        if (!isWay || to == here || (isNamed && to.empty())) continue;
        left.insert(here);
        entered.insert(to);
    }
}

void Doors::TellOfMissing() {
    // Scene 0 counts as entered without any door, as do the scenes stored with the items.
    entered.insert(Scenes::nameOf(0));
    for (Vek::InvItem& item : Vek::KickStarter::inventoryManager().items)  // chapters
        entered.insert(ItemValues::Stored(item, ItemProperty::Scene));
    std::vector<std::string> rooms = Engine::Assets::addressesBelow("scenes");
    std::erase_if(rooms, [](const std::string& address) { return !address.ends_with("_Search"); });
    if (rooms.size() < 2) return;  // the author has just begun
    for (const std::string& address : rooms) {
        // "scenes/Street_Search" gives "Street_Search". Without a slash, npos + 1 wraps to 0 and
        // the whole address is the name.
        const std::string name = address.substr(address.rfind('/') + 1), file = Engine::Assets::fileOf(address);
        if (!entered.contains(name)) Mistake::Tell(file, "nobody gets here, for no ActionScene leads to it");
        if (!left.contains(name))
            Mistake::Tell(file, "nobody gets out, for it has no ActionScene to another scene");
    }
}
