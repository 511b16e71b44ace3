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

/// How much of a stack a click selects: everything; one, plus one more with each further click; or the same until
/// everything is selected.
ENUMERATION(ItemStackingMode, All, Single, Stack)

/// The definition of an item. The carried stacks of it are InvInstances.
class InvItem : public ITranslatable {
public:
    FIELD(std::string, label);  // name in data and code
    FIELD(int, id);
    FIELD(std::string, altLabel);  // name for players, if different
    FIELD(bool, carryOnStart);
    FIELD(bool, carryOnStartNotDefault);  // only the players listed next start with it
    FIELD(std::vector<int>, carryOnStartIDs);
    FIELD(std::vector<InvVar>, vars);  // one per property of the inventory manager, after loading
    FIELD(bool, canCarryMultiple);
    FIELD(int, count);  // initial amount
    FIELD(bool, canBeLowerCase);
    FIELD(int, maxCount, 999);  // in one stack
    FIELD(ItemStackingMode, itemStackingMode, ItemStackingMode::All);
    FIELD(Engine::Ref<Engine::Texture>, tex);
    FIELD(Engine::Ref<Engine::Texture>, activeTex);  // when under the pointer
    FIELD(Engine::Ref<Engine::Texture>, selectedTex);
    FIELD(Engine::Ref<Engine::Sprite>, savePicture);  // on saves in which it is the latest item with one
    FIELD(Engine::Ref<Engine::Template>, linkedTemplate);
    FIELD(CursorIcon, cursorIcon);  // while selected
    FIELD(int, lineID, -1);
    FIELD(int, useIconID);
    FIELD(int, binID, -1);  // category
    FIELD(bool, overrideUseSyntax);
    // With overrideUseSyntax, in place of the cursor manager's
    FIELD(HotspotPrefix, hotspotPrefix1, .label = "Use");
    FIELD(HotspotPrefix, hotspotPrefix2, .label = "on");
    FIELD(Engine::Ref<ActionListAsset>, useActionList);
    FIELD(Engine::Ref<ActionListAsset>, lookActionList);
    FIELD(std::vector<InvInteraction>, interactions);
    FIELD(std::vector<InvCombineInteraction>, combineInteractions);
    FIELD(Engine::Ref<ActionListAsset>, unhandledActionList);
    FIELD(Engine::Ref<ActionListAsset>, unhandledCombineActionList);

    // Older data, which Upgrade converts to the fields above.
    FIELD(std::vector<Engine::Ref<ActionListAsset>>, combineActionList);
    FIELD(std::vector<int>, combineID);
    FIELD(int, carryOnStartID, -1);
    FIELD(bool, useSeparateSlots);
    FIELD(bool, selectSingle);

    InvItem() = default;
    explicit InvItem(const std::vector<int>& idArray);
    void Upgrade();  // also corrects amounts that make no sense

    InvVar* GetProperty(int ID);
    InvVar* GetProperty(const std::string& property_name);
    std::string GetLabel(int languageNumber) const;
    bool HasCursorIcon() const { return tex || cursorIcon.texture; }
    bool DoesHaveInventoryInteraction(const InvItem* invItem) const;
    /// Divides this many items into stacks of the allowed size.
    std::vector<int> StackSizes(int units);
    static constexpr int mostStacks = 1000;  // per collection; protects against absurd amounts in data

    // Interactions that work without carrying the item.
    void RunUseInteraction(int iconID);
    void RunExamineInteraction();
    void CombineWithSelf();
    void CombineWithItem(int otherItemID);
    void CombineWithItem(InvItem* otherItem);
    void Select();
    void ShowInteractionMenus();
    void ShowInteractionMenu(Menu* menu, bool includeInventoryItems);

    /// Text 0 is the name, followed by the properties.
    std::string GetTranslatableString(int index) const override;
    int GetTranslationID(int index) const override;
    Vek_TextType GetTranslationType(int index) const override;
};

}
