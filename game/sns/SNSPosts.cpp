#include "game/sns/SNSPosts.h"

#include <algorithm>

#include "engine/ui/Image.h"
#include "game/common/SceneObjectUtil.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"

using namespace Engine;

SNSPostGroupModel::SNSPostGroupModel(Vek::InvItem& postDataItem)
    : snsID(ItemValues::Number(postDataItem, ItemProperty::Timeline)),
      postDataItem(&postDataItem),
      isReply(ItemValues::Number(postDataItem, ItemProperty::Reply) == 1),
      isTalk(ItemValues::Number(postDataItem, ItemProperty::PopUp) == 1),
      isRt(ItemValues::Number(postDataItem, ItemProperty::IsRepost) == 1) {}

std::vector<Vek::InvItem*> PostsOf(int timeline) {
    std::vector<Vek::InvItem*> posts;
    for (Vek::InvItem& item : Vek::KickStarter::inventoryManager().items)
        if (ItemValues::Number(item, ItemProperty::Timeline) == timeline &&
            ItemValues::Number(item, ItemProperty::Quest) >= questOfPosts)
            posts.push_back(&item);
    std::ranges::stable_sort(posts, {},
                             [](Vek::InvItem* item) { return ItemValues::Number(*item, ItemProperty::Episode); });
    return posts;
}

Sprite* PhotoOf(Vek::InvItem& post) {
    const Vek::InvVar* photo = post.GetProperty(ItemProperty::Photo);
    const SceneObject* object = photo ? photo->SceneObjectValue() : nullptr;
    const Image* image = object ? object->get<Image>() : nullptr;
    return image ? image->sprite.get() : nullptr;
}

Vek::Interaction* ListOf(const Vek::InvItem& post, const SceneObject* lists, const std::string& afterfix) {
    const SceneObject* found =
        lists ? SceneObjectUtil::FindChildRe("Interaction: " + post.label + afterfix, lists->transform(), false)
              : nullptr;
    return found ? found->get<Vek::Interaction>() : nullptr;
}

Vek::ActionList* RunPost(const Vek::InvItem& post, const SceneObject* lists, const std::string& afterfix,
                         Vek::ActionList* usual) {
    if (!IsHeld(post.id)) Vek::KickStarter::runtimeInventory().Add(post.id);
    Vek::ActionList* own = ListOf(post, lists, afterfix);
    Vek::ActionList* list = own ? own : usual;
    if (list) list->Interact();
    return list;
}

int FindsOf(int quest) {
    return int(std::ranges::count_if(Vek::KickStarter::inventoryManager().items,
                                     [quest](Vek::InvItem& item) { return ItemValues::CountsFor(item, quest); }));
}

int FindsHeldOf(int quest) {
    return int(std::ranges::count_if(
        Vek::KickStarter::runtimeInventory().localItems(),
        [quest](Vek::InvItem* item) { return item && item->count >= 1 && ItemValues::CountsFor(*item, quest); }));
}
