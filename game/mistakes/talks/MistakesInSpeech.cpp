/*
 * Checks speech in two ways. For a single action, CheckByClass receives three readers: two take a
 * spoken line and look at its text, its speaker and the faces it asks for, and one takes the start
 * of a talk and looks at the faces of both sides. For a whole room, people with a face are
 * compared with all its lists, to find those whose own lists let somebody else speak while nothing
 * refers to them.
 */
#include "game/mistakes/talks/MistakesInSpeech.h"

#include <algorithm>

#include "engine/scene/Place.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/AuthoredValues.h"
#include "game/mistakes/reading/CheckByClass.h"
#include "game/mistakes/reading/OpenScene.h"
#include "game/mistakes/reading/Players.h"
#include "game/speech/CharDialogAnimationItem.h"
#include "game/speech/SpeechWindowActions.h"
#include "vekworks/actions/SpeechActions.h"
#include "vekworks/character/NPC.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"

namespace {

// ---- Who speaks

void readSpeaker(const Vek::SpeakingAction& line, const std::string& place) {
    // A parameter can supply the text instead, so an empty one is told only if the parameter's
    // number is negative.
    if (line.messageText.empty() && line.messageParameterID < 0)
        Mistake::Tell(place, "nothing is said, for it lacks its \"messageText\"");
    if (dynamic_cast<const Vek::ActionSpeechZEV*>(&line) &&
        std::ranges::count(Vek::ActionInputs::Unset(line), "speaker"))
        Mistake::TellOfLack(place, "nobody says this, for it lacks its \"speaker\" or \"isPlayer\": true");
    if (line.isPlayer && IsMissingPlayer(line.playerID))
        Mistake::Tell(place, "nobody says this, for " + LackOfPlayer(line.playerID));
}

// ---- Faces

/// In a talk, everybody needs a face.
void readFace(const Vek::Char* speaker) {
    // Without a speaker there is nobody to judge, so nothing is told. A component with neither a
    // graphic nor an animator counts as no face. The mistake is told at the person, not at the
    // talk, which is why readFaces leaves its place unused.
    const auto* look = speaker ? speaker->get<CharDialogAnimationItem>() : nullptr;
    if (speaker && !(look && (look->charPortraitGraphic || look->charPortraitAnimator)))
        Mistake::Tell(
            placeOf(speaker->object()),
            "it talks without a face, for it has no CharDialogAnimationItem with a \"charPortraitGraphic\"");
}

void readFaces(const Vek::ActionSpeechStart& talk, const std::string& /*place*/) {
    readFace(talk.L_speaker);
    readFace(talk.R_speaker);
}

/// Finds faces that the line asks for, such as "[face:smile]", and nobody has.
void readFacesOfLine(const Vek::SpeakingAction& action, const std::string& place) {
    constexpr std::string_view opening = "[face:";
    // The line's own speaker is used even for a player's line if players can be switched.
    const Vek::Char* speaker = action.isPlayer && !Vek::SettingsManager::CanSwitchPlayers()
                                   ? Vek::KickStarter::player()
                                   : action.speaker.get();
    const auto* look = speaker ? speaker->get<CharDialogAnimationItem>() : nullptr;
    const Engine::AnimationController* faces = look ? look->CurrentCharPortraitAnimator() : nullptr;
    // The message below uses the speaker without a check, which holds because a look is found only
    // on a speaker that exists.
    if (!look || look->newCharPortraitAnimator) return;
    const std::string& text = action.messageText;
    for (size_t at = text.find(opening); at != text.npos; at = text.find(opening, at)) {
        at += opening.size();
        // If the ] is missing, the length is larger than the rest of the text, and substr takes
        // all that is left.
        const std::string face = text.substr(at, text.find(']', at) - at);
        std::string known;
        for (const auto& one : faces ? faces->parameters : std::vector<Engine::AnimationController::Parameter>())
            if (one.kind == Engine::AnimationController::Kind::Trigger)
                known += (known.empty() ? "" : ", ") + one.name;
        // The commas at both ends make only whole names match. With "smile, sad" known, ", smile,
        // sad," contains ", sad," but not ", sm,".
        if ((", " + known + ",").find(", " + face + ",") == std::string::npos)
            Mistake::Tell(place, speaker->object().name() + " has no face \"" + face + "\"" +
                                     (known.empty() ? ", only one" : "; there are " + known));
    }
}

// ---- Copies

/// Who says the lines of the person's own lists; null if it is the person, or if any list names them.
const Vek::Char* otherSpeaker(const Vek::NPC& person, const std::vector<Vek::ActionList*>& lists) {
    // Goes through all lists, not just the person's own, since a reference from anywhere shows
    // that the person is meant and ends the search with null. If several others speak in the
    // person's lists, the last one found is returned.
    const Vek::Char* other = nullptr;
    for (Vek::ActionList* list : lists)
        for (const auto* action : ActionsOf<Vek::Action>({list})) {
            bool isNamed = false;
            // A list may refer to the component or to the object that carries it, so either
            // counts.
            eachReference(*action,
                          [&](const Engine::Object* one) { isNamed |= one == &person || one == &person.object(); });
            if (isNamed) return nullptr;
            const auto* line = dynamic_cast<const Vek::SpeakingAction*>(action);
            if (line && !line->isPlayer && line->speaker && list->object().isPartOf(person.object()))
                other = line->speaker;
        }
    return other;
}

}

void TellMistakesOfSpeech(const Vek::Action& action, const std::string& place) {
    CheckByClass(action, place, readSpeaker, readFaces, readFacesOfLine);
}

void TellOfCopiedSpeakers(const OpenScene& scene) {
    if (!scene.isRoom) return;
    for (const auto* face :
         Engine::Scenes::findAll<CharDialogAnimationItem>(true)) {  // who has one is meant to speak
        const auto* person = face->get<Vek::NPC>();
        const auto* number = face->get<Vek::ConstantID>();
        // Lines can also name their speaker by a constantID, so a person with a number other than
        // 0 is passed over, as are players.
        if (!person || dynamic_cast<const Vek::Player*>(person) || (number && number->constantID)) continue;
        const Vek::Char* other = otherSpeaker(*person, scene.lists);
        if (!other) continue;
        const std::string name = person->object().path(), otherName = other->object().path();
        // If both paths are equal, the name can't tell the two apart, so the advice is to rename
        // one. Otherwise the lines name the wrong speaker.
        Mistake::Tell(*person,
                      name == otherName
                          ? "its lines are said by the other \"" + name + "\", so it needs a \"name\" of its own"
                          : "its lines are said by " + otherName + ", for their \"speaker\" isn't \"" + name + '"');
    }
}
