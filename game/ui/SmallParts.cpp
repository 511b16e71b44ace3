#include "game/ui/SmallParts.h"

#include "engine/frame/Loop.h"
#include "engine/text/Label.h"

void BuildVersion::onStart() {
    if (auto* label = get<Engine::Label>()) label->text = Engine::Loop::version();
}
