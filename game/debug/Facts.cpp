/*
 * Reads the running game and puts what it finds into short sentences, without storing anything
 * between calls. FactsOfNight goes from the things to the story and then to what is in sight,
 * while FactsOfLine describes the moment of a spoken line. They share out the pictures by
 * Animator: tellOfSight leaves out those below one, and FactsOfLine takes no others. People's
 * pictures are left out by both, as people get sentences of their own.
 */
#include "game/debug/Facts.h"

#include <cmath>

#include "engine/core/Numbers.h"
#include "engine/motion/Animator.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/scene/Scenes.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/glasses/IntractIconManager.h"
#include "game/hud/HintSolution.h"
#include "game/sns/SNSTabScroller.h"
#include "game/sns/SNSTimeline.h"
#include "game/speech/SubtitlesBG.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/character/NPC.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/Autosave.h"
#include "vekworks/sound/Soundtrack.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/speech/Speech.h"
#include "vekworks/variables/LocalVariables.h"

using namespace Engine;

namespace {

using Facts = std::vector<std::string>;

void tell(Facts& facts, const std::string& what, const std::string& how) {
    facts.push_back("\"" + what + "\" " + how);
}

bool isShownWhenFound(Vek::InvItem& item) {
    // A quest number from questOfPosts upwards rules an item out, even if it has a pop-up or
    // banner.
    if (ItemValues::Number(item, ItemProperty::Quest) >= questOfPosts) return false;
    return ItemValues::Number(item, ItemProperty::PopUp) || ItemValues::Number(item, ItemProperty::ShortPopUp) ||
           ItemValues::Number(item, ItemProperty::Banner);
}

void tellOfThings(Facts& facts, bool withRoom) {
    for (const auto& stack : Vek::KickStarter::runtimeInventory().PlayerInvCollection()->InvInstances()) {
        // Validity is asked before the stack is followed, and the item may still be null, so both
        // cases end at the next line.
        Vek::InvItem* item = Vek::InvInstance::IsValid(stack.get()) ? stack->InvItem() : nullptr;
        if (!item) continue;
        if (isShownWhenFound(*item)) tell(facts, item->label, "is found");
        if (!withRoom) continue;
        // The item's id doubles as the id of its hint. It must be filled in before Find, and
        // Reached is asked only if the hint turns out to be listed.
        HintSolution hint;
        hint.hint = item->id;
        hint.Find();
        if (hint.isListed && hint.Reached(IsHeld) == HintSolution::Progress::Solved)
            tell(facts, item->label, "is solved");
    }
}

/// What has been asked, come about and read.
void tellOfStory(Facts& facts) {
    // An option that is still being answered is left out, so its question counts as asked once the
    // answer is over.
    for (const Vek::Conversation* talk : Scenes::findAll<Vek::Conversation>())
        for (const Vek::ButtonDialog& option : talk->options)
            if (option.hasBeenChosen && !talk->IsAnswering(option)) tell(facts, option.label, "is asked");
    // There may be no list of local variables. Flags that are false get no sentence, so a missing
    // one means "not so".
    if (const std::vector<Vek::GVar>* flags = Vek::LocalVariables::GetAllVars())
        for (const Vek::GVar& flag : *flags)
            if (flag.BooleanValue()) tell(facts, flag.label, "is so");
    for (const SNSTabScroller* board : Scenes::findAll<SNSTabScroller>())
        for (const auto& page : board->timelineModels) {
            // The entry with the number end is not a page and has no posts to tell of.
            if (page->snsID == SNSTimelineModel::end) continue;
            tell(facts, textOfNumber(page->snsID), "is a page of the board");
            for (const SNSPostGroupModel& post : page->Posts()) {
                // Being read and being gold are told separately, so one post can add two
                // sentences, one or none.
                if (post.alreadyRead) tell(facts, post.postDataItem->label, "is read");
                if (post.glassAleadyRead) tell(facts, post.postDataItem->label, "is gold");
            }
        }
}

/// The things on both sides of the glasses, and the people. What moves is told only of a line.
void tellOfSight(Facts& facts) {
    // Inactive pictures must be found as well, since they are told as hidden rather than left out.
    for (const SpriteRenderer* picture : Scenes::findAll<SpriteRenderer>(true)) {
        const SceneObject& object = picture->object();
        const bool isThing = object.path().starts_with("_");  // the rest is scenery
        if (!isThing || object.getAbove<Animator>() || object.getAbove<Vek::Char>()) continue;
        // An active picture without a sprite counts as hidden, and so does any object named
        // "Icon", whatever its state.
        const bool isSeen = picture->isActive() && picture->sprite && object.name() != "Icon";
        tell(facts, object.path(), isSeen ? "is to be seen" : "is hidden");
    }
    const Vek::PlayerInteraction* interaction = Vek::KickStarter::playerInteraction();
    // May be null, which is why isAwaiting tests it first: otherwise a person without a Hotspot
    // would match a missing goal, null being equal to null, and their place would go untold.
    const Vek::Hotspot* goal = interaction ? interaction->GetHotspotMovingTo() : nullptr;
    for (const Vek::NPC* person : Scenes::findAll<Vek::NPC>(true)) {
        const SceneObject& object = person->object();
        tell(facts, object.path(), object.isActive() ? "is there" : "is away");
        // Who waits for the player makes room once the game is loaded, as it is no longer known what she wanted there.
        const bool isAwaiting = goal && goal == object.getBelow<Vek::Hotspot>(true);
        // Where the player, a follower or an awaited person stands depends on the player's
        // walking, so their places are left out.
        const bool isWithPlayer = person == Vek::KickStarter::player() || person->GetFollowTarget() || isAwaiting;
        // Places are told of idle people alone, as anyone walking would be somewhere else a moment
        // later. Rounding hides small shifts: an x of 3.6 and one of 4.2 both give "stands at 4".
        if (object.isActive() && person->charState == Vek::CharState::Idle && !isWithPlayer)
            tell(facts, object.path(), "stands at " + textOfNumber(std::lround(object.transform().position().x)));
    }
}

}

Facts FactsOfLine() {
    Facts facts;
    const Vek::Speech* line = Vek::Present::speech();
    // Background speech doesn't hold up the game, and outside a cutscene no line is waited for, so
    // both give an empty list.
    if (!line || line->isBackground || Vek::Present::state() != Vek::GameState::Cutscene) return facts;
    tell(facts, line->FullText(), "is said by \"" + line->GetSpeaker(Vek::Options::GetLanguage()) + "\"");
    // Without a subtitle window each face is empty, and no looks are told.
    const SubtitlesBG* window = SubtitlesBG::Present();
    for (const Vek::Char* person : Scenes::findAll<Vek::Char>())
        if (const std::string_view face = window ? window->ExpressionOf(person) : ""; !face.empty())
            tell(facts, person->object().path(), "looks " + std::string(face));
    // Unlike tellOfSight, this doesn't ask for a path that starts with "_", so moving scenery is
    // told of too.
    for (const SpriteRenderer* picture : Scenes::findAll<SpriteRenderer>(true)) {
        const SceneObject& object = picture->object();
        if (!object.getAbove<Animator>() || object.getAbove<Vek::Char>()) continue;
        // A shut door looks the same whether its picture is shown or not, since the room's picture has it, too.
        const bool isSeen = picture->isActive() && picture->sprite &&
                            picture->sprite->address().find("/things/") == std::string::npos;
        tell(facts, object.path(), isSeen ? "moves there" : "doesn't move there");
    }
    // A missing music object or camera leaves out its sentence; the state of the glasses is told
    // in any case.
    if (const Vek::Music* music = Vek::KickStarter::music())
        tell(facts, textOfNumber(music->GetCurrentTrackID()), "is the music");
    const Vek::MainCamera* camera = Vek::KickStarter::mainCamera();
    if (camera && camera->attachedCamera) tell(facts, camera->attachedCamera->object().path(), "is the view");
    tell(facts, "The other side", IntractIconManager::AreGlassesOn() ? "is to be seen" : "is hidden");
    return facts;
}

// The flag works twice: it ends this function after the things, and within tellOfThings it holds
// back which of them are solved.
Facts FactsOfNight(bool withRoom) {
    Facts facts;
    // Comes first because the inventory and the scene say nothing of a night while no game is on.
    if (!Vek::Autosave::IsGameOn()) return facts;
    tellOfThings(facts, withRoom);
    if (!withRoom) return facts;
    tell(facts, Scenes::active().name(), "is where she is");
    tellOfStory(facts);
    tellOfSight(facts);
    return facts;
}
