#include "game/Classes.h"

#include "game/common/ValueProperties.h"
#include "game/debug/BuildTimestamp.h"
#include "game/effects/MireloreEffect.h"
#include "game/effects/SpeechNextIconMotion.h"
#include "game/items/ItemSlots.h"
#include "game/memory/MemoryUtil.h"
#include "game/screen/ScreenSleepTimeoutManager.h"
#include "game/text/TranslatableText.h"
#include "vekworks/scene/SceneChanger.h"

void registerGame() {
    Engine::Classes& classes = Engine::Classes::all();
    classes.add<ValueIntegerProperty>();
    classes.add<ValueListIntProperty>();
    classes.add<ValueListInvItemProperty>();
    classes.add<ValueRichTextProperty>();
    classes.add<BuildTimestampDisplay::BuildTimestamp>();
    classes.add<BuildTimestampDisplay::BuildTimestampDisplay>();
    classes.add<MireloreEffect>().operation("ViewName", &MireloreEffect::ViewName);
    classes.add<SpeechNextIconMotion>();
    classes.add<ItemSlots>();
    classes.add<HandNote>();
    classes.add<Qarn::ScreenSleepTimeoutManager>();
    classes.add<Translations::TranslatableText>();

    Vek::SceneChanger::CleanMemory = Qarn::MemoryUtil::CleanMemoryAsync;
}
