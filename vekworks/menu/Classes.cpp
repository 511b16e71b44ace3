#include "vekworks/Classes.h"

#include "engine/core/ClassOf.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/MenuElement.h"
#include "vekworks/menu/MenuLink.h"
#include "vekworks/menu/MenuSystem.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/canvas/AutoCorrectUIDimensions.h"
#include "vekworks/menu/canvas/DragScrollingUI.h"
#include "vekworks/menu/canvas/MousewheelScrollingUI.h"
#include "vekworks/menu/canvas/OptionalMouseInputModule.h"
#include "vekworks/menu/canvas/UISlotClick.h"
#include "vekworks/menu/elements/MenuButton.h"
#include "vekworks/menu/elements/MenuCrafting.h"
#include "vekworks/menu/elements/MenuCycle.h"
#include "vekworks/menu/elements/MenuDialogList.h"
#include "vekworks/menu/elements/MenuDrag.h"
#include "vekworks/menu/elements/MenuGraphic.h"
#include "vekworks/menu/elements/MenuInput.h"
#include "vekworks/menu/elements/MenuInteraction.h"
#include "vekworks/menu/elements/MenuInventoryBox.h"
#include "vekworks/menu/elements/MenuJournal.h"
#include "vekworks/menu/elements/MenuLabel.h"
#include "vekworks/menu/elements/MenuProfilesList.h"
#include "vekworks/menu/elements/MenuSavesList.h"
#include "vekworks/menu/elements/MenuSlider.h"
#include "vekworks/menu/elements/MenuTimer.h"
#include "vekworks/menu/elements/MenuToggle.h"

namespace Vek {

void registerMenu(Engine::Classes& classes) {
    classes.add<Menu>();
    classes.add<MenuElement>();
    classes.add<MenuButton>();
    classes.add<MenuCrafting>();
    classes.add<MenuCycle>();
    classes.add<MenuDialogList>();
    classes.add<MenuDrag>();
    classes.add<MenuGraphic>();
    classes.add<MenuInput>();
    classes.add<MenuInteraction>();
    classes.add<MenuInventoryBox>();
    classes.add<MenuJournal>();
    classes.add<MenuLabel>();
    classes.add<MenuProfilesList>();
    classes.add<MenuSavesList>();
    classes.add<MenuSlider>();
    classes.add<MenuTimer>();
    classes.add<MenuToggle>();
    classes.add<MenuSystem>();
    classes.add<MenuPreview>();
    classes.add<UISlotClick>();
    classes.add<UISlotClickRight>();
    classes.add<OptionalMouseInputModule>();
    classes.add<DragScrollingUI>();
    classes.add<MousewheelScrollingUI>();
    classes.add<AutoCorrectUIDimensions>();
    classes.add<MenuLink>();
    classes.add<MenuActionList>();
    classes.add<PlayerMenus>();
}

}
