/*
 * Compares what the story asks for with what it can give. It follows the story once as generously
 * as possible, then goes through all variables and items. One that is asked for but can't be had
 * is told of at the place that asks, and noted in mended.any. One that nothing asks for is told of
 * at its manager, if its settings or its changes show that it was meant to matter.
 */
#include "game/mistakes/story/MissingThings.h"

#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/story/NamesInStory.h"
#include "game/mistakes/story/StoryOfValues.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/VariablesManager.h"

using Vek::KickStarter;

namespace {

/// What players do is possible; but a thing that is made of others needs these.
Story::Reached reachedByAll(const Story& story) {
    Story::Changes changes;
    // Ways with a place count as open whatever they need. The others keep their needs, so that
    // something made of parts is reached only if these can be had.
    for (size_t i = 0; i < story.Ways().size(); ++i)
        if (!story.Ways()[i].place.empty()) changes.open.insert(i);
    return story.Follow(Story::anywhere, changes);
}

bool canBeHad(const Thing& thing, const Story& story, const Story::Reached& possible) {
    const auto values = possible.things.find(thing);
    // An unknown first value also differs from 0 and so counts as had, which keeps the checks
    // silent where they can't be sure.
    return story.FirstValue(thing) != 0 ||
           (values != possible.things.end() && values->second.Meet({thing, Vek::IntCondition::NotEqualTo, 0}));
}

/// Whether the author has made the variable to be asked for once it is True, and nothing does.
bool isForgotten(const Vek::GVar& variable, const Story& story) {
    const Thing thing{Thing::Variable, variable.id};
    return variable.id >= firstVariableOfAuthors && variable.type == Vek::VariableType::Boolean &&
           !story.AskedAt(thing) && story.FirstValue(thing) == 0 && story.CanMeet({thing});
}

}

void TellOfMissingThings(const Story& story, Story::Changes& mended) {
    const Story::Reached possible = reachedByAll(story);
    const auto tellIfAsked = [&](const Thing& thing, const std::string& missing) {
        // A thing that isn't asked for and one that is asked for without a place are treated
        // alike: nothing is told or noted.
        const std::string asked = story.AskedAt(thing).value_or("");
        if (asked.empty() || canBeHad(thing, story, possible)) return;
        Mistake::Tell(asked, "it needs " + NameOf(thing) + ", which nothing " + missing);
        mended.any.insert(thing);
    };
    for (const Vek::GVar& variable : KickStarter::variablesManager().vars) {
        const Thing thing{Thing::Variable, variable.id};
        tellIfAsked(thing, "sets");
        if (isForgotten(variable, story))
            Mistake::Tell(
                Vek::VekDebug::PlaceOf(&KickStarter::variablesManager()),
                NameOf(thing) + ", is set to True, but nothing asks for it; perhaps a check names another one");
    }
    for (Vek::InvItem& item : KickStarter::inventoryManager().items) {
        const Thing thing{Thing::Item, item.id};
        tellIfAsked(thing, "gives");
        const bool counts = ItemValues::Number(item, ItemProperty::Counts),
                   isShown = ItemValues::Number(item, ItemProperty::PopUp) ||
                             ItemValues::Number(item, ItemProperty::Banner);
        // Items that are asked for belong to tellIfAsked, so an item gets one message at most.
        if ((counts || isShown) && !story.AskedAt(thing) && !canBeHad(thing, story, possible))
            Mistake::Tell(Vek::VekDebug::PlaceOf(&KickStarter::inventoryManager()),
                          NameOf(thing) + (counts ? ", \"counts\", but" : ", is never found, for") +
                              " nothing gives it" + (item.id > 0 ? "" : "; it lacks an \"id\" above 0"));
    }
}
