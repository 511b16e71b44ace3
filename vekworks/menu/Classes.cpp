#include "vekworks/menu/Menu.h"
#include "vekworks/menu/MenuCrafting.h"
#include "vekworks/menu/MenuElement.h"
#include "vekworks/menu/MenuInventoryBox.h"
#include "vekworks/menu/MenuSystem.h"
#include "vekworks/menu/PlayerMenus.h"

#include "vekworks/Classes.h"

namespace Vek {

void registerMenu(Engine::Classes& classes) {
    classes.add<Menu>();
    classes.add<MenuElement>();
    classes.add<MenuCrafting>();
    classes.add<MenuInventoryBox>();
    classes.add<MenuSystem>();
    classes.add<MenuPreview>();
    classes.add<PlayerMenus>();
}

}
