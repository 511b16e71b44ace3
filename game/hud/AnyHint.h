#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Label.h"

namespace Vek {
class ActionListAsset;
class InvItem;
}

// What the hints of rooms and of the social network have in common.

/// The width of a plate that ends with its text. `most` is what the longest text needs.
float PlateWidth(const Engine::Label* text, float most);

/// The answer of a hint that is touched before it can be solved: it gives way a little,
Engine::Tween Nudge(Engine::Component& hint);
/// and unless somebody speaks, Mara says the next one of the hint's own lines for that, or something else. `said` counts
/// them; the last one is repeated.
void SayNotYet(Vek::InvItem* hint, size_t& said, Vek::ActionListAsset* orElse);
/// Only something else.
void SayInstead(Vek::ActionListAsset* list);
/// Ends what Mara says meanwhile, if she does. For keys, which have to do nothing else then: it lies over what they use.
bool EndRemark();
