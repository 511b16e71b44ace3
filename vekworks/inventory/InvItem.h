#pragma once
#include <string>
#include <vector>

#include "vekworks/interaction/HotspotPrefix.h"
#include "vekworks/inventory/InvInteraction.h"
#include "vekworks/inventory/InvVar.h"

namespace Engine {
class Template;
}

namespace Vek {

class Menu;

/// How much of a stack a click takes up: all of it; one, and one more with each further click; or the same, until
/// all of it is taken.
ENUMERATION(ItemStackingMode, All, Single, Stack)

/// What an item is. How many are carried stands in stacks (InvInstance).
class InvItem : public ITranslatable {
public:
    FIELD(std::string, label);  // its name in data and code
    FIELD(int, id);
    FIELD(std::string, altLabel);  // its name for players, if it differs
    FIELD(bool, carryOnStart);
    FIELD(bool, carryOnStartNotDefault);  // only the players in the next list begin with it
    FIELD(std::vector<int>, carryOnStartIDs);
    FIELD(std::vector<InvVar>, vars);  // one for each property of the inventory manager, once loaded
    FIELD(bool, canCarryMultiple);
    FIELD(int, count);  // at the start
    FIELD(bool, canBeLowerCase);
    FIELD(int, maxCount, 999);  // in one stack
    FIELD(ItemStackingMode, itemStackingMode, ItemStackingMode::All);
    FIELD(Engine::Ref<Engine::Texture>, tex);
    FIELD(Engine::Ref<Engine::Texture>, activeTex);  // under the pointer
    FIELD(Engine::Ref<Engine::Texture>, selectedTex);
    FIELD(Engine::Ref<Engine::Template>, linkedTemplate);
    FIELD(CursorIcon, cursorIcon);  // while it is selected
    FIELD(int, lineID, -1);
    FIELD(int, useIconID);
    FIELD(int, binID, -1);  // its category
    FIELD(bool, overrideUseSyntax);
    FIELD(HotspotPrefix, hotspotPrefix1, .label = "Use");
    FIELD(HotspotPrefix, hotspotPrefix2, .label = "on");
    FIELD(Engine::Ref<ActionListAsset>, useActionList);
    FIELD(Engine::Ref<ActionListAsset>, lookActionList);
    FIELD(std::vector<InvInteraction>, interactions);
    FIELD(std::vector<InvCombineInteraction>, combineInteractions);
    FIELD(Engine::Ref<ActionListAsset>, unhandledActionList);
    FIELD(Engine::Ref<ActionListAsset>, unhandledCombineActionList);

    // Older forms of what stands above. Upgrade moves them there.
    FIELD(std::vector<Engine::Ref<ActionListAsset>>, combineActionList);
    FIELD(std::vector<int>, combineID);
    FIELD(int, carryOnStartID, -1);
    FIELD(bool, useSeparateSlots);
    FIELD(bool, selectSingle);

    InvItem() = default;
    explicit InvItem(const std::vector<int>& idArray);
    void Upgrade();

    InvVar* GetProperty(int ID);
    InvVar* GetProperty(const std::string& property_name);
    std::string GetLabel(int languageNumber) const;
    bool HasCursorIcon() const { return tex || cursorIcon.texture; }
    bool DoesHaveInventoryInteraction(const InvItem* invItem) const;
    /// So many units, in stacks as large as they may be.
    std::vector<int> StackSizes(int units);
    static constexpr int mostStacks = 1000;  // of one collection; data may say anything

    // What can be done with one of it that is not carried.
    void RunUseInteraction(int iconID);
    void RunExamineInteraction();
    void CombineWithSelf();
    void CombineWithItem(int otherItemID);
    void CombineWithItem(InvItem* otherItem);
    void Select();
    void ShowInteractionMenus();
    void ShowInteractionMenu(Menu* menu, bool includeInventoryItems);

    /// Its name is text 0, those of its properties follow.
    std::string GetTranslatableString(int index) const override;
    int GetTranslationID(int index) const override;
    Vek_TextType GetTranslationType(int index) const override;
};

}
