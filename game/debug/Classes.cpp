/*
 * Adds the debugging classes to the registry that the caller passes in. Assets such as
 * BuildTimestamp and components such as ComponentDebug go through the same call, and a new class
 * of this group needs its own line here.
 */
#include "game/Classes.h"

#include "engine/core/ClassOf.h"
#include "game/debug/BuildTimestamp.h"
#include "game/debug/ComponentDebug.h"
#include "game/debug/DebugInput.h"
#include "game/debug/DebugTimeScaler.h"
#include "game/debug/DeveloperPanel.h"
#include "game/debug/DiscordBugReporter.h"
#include "game/debug/OnStartInactive.h"

void registerDebug(Engine::Classes& classes) {
    classes.add<BuildTimestampDisplay::BuildTimestamp>();
    classes.add<BuildTimestampDisplay::BuildTimestampDisplay>();
    classes.add<BuildVersion>();
    classes.add<DiscordBugReporter>();
    classes.add<OnStartInactive>();
    classes.add<Qarn::UI::DebugTimeScaler>();
    classes.add<DeveloperPanel>();
    classes.add<DebugInput>();
    classes.add<ComponentDebug>();
}
