/*
 * Looks at one action of a list and reports what would leave it without effect, let its list end
 * too soon or name something that isn't there. TellMistakesOfAction is the way in: endings and
 * needed objects are read for any action, then a row of small readers follows, each of which acts
 * only on the class that its signature names. The readers change nothing and share no state, but
 * many look things up in the open scene and in the managers of KickStarter, so both have to be
 * there before the first call. What a parameter decides is mostly passed over, since its value is
 * known only when the list runs. TellMistakesOfValues stands apart because it takes values and not
 * an action, and the reader of handed over values ends in it.
 */
#include "game/mistakes/MistakesInActions.h"

#include <algorithm>

#include "engine/core/Labels.h"
#include "engine/core/Numbers.h"
#include "engine/core/Similar.h"
#include "engine/files/Assets.h"
#include "engine/scene/Place.h"
#include "engine/scene/SceneReader.h"
#include "engine/scene/Scenes.h"
#include "game/actions/ActionUnlockAchievement.h"
#include "game/actions/ScreenActions.h"
#include "game/data/Entity_SceneData.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/MistakesInForms.h"
#include "game/mistakes/Runs.h"
#include "game/speech/CharDialogAnimationItem.h"
#include "game/speech/SpeechWindowActions.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/CameraActions.h"
#include "vekworks/actions/CharacterActions.h"
#include "vekworks/actions/InventoryActions.h"
#include "vekworks/actions/ListActions.h"
#include "vekworks/actions/MenuActions.h"
#include "vekworks/actions/MovementActions.h"
#include "vekworks/actions/ObjectActions.h"
#include "vekworks/actions/ObjectiveActions.h"
#include "vekworks/actions/PlaybackActions.h"
#include "vekworks/actions/PlayerActions.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/actions/SoundActions.h"
#include "vekworks/actions/SpeechActions.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/actions/TransformActions.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/character/Char.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/variables/GlobalVariables.h"

using Engine::textOfNumber;

namespace {

// Compares what the ending is told to do with the fields that it fills. Each result looks at its
// own fields only, and at most one mistake is told for an ending.
void readEnding(const Vek::ActionEnd& ending, int listLength, const std::string& place) {
    using Vek::ResultAction;
    // Either kind of list is enough here, one of the scene or one in a file.
    const bool namesList = ending.linkedCutscene || ending.linkedAsset;
    // A negative skipAction counts as not filled in, while 0 already names the first action.
    const bool namesAction = ending.skipAction >= 0 || ending.skipActionActual;
    // The number counts only while no action is linked directly. It is an index from 0, so in a
    // list of 3 actions 2 is the last that passes, and 3 is reported as missing.
    if (ending.resultAction == ResultAction::Skip && !ending.skipActionActual &&
        (ending.skipAction < 0 || ending.skipAction >= listLength))
        Mistake::TellMissing(place, "There is no action " + textOfNumber(ending.skipAction) + " to go on with");
    else if (ending.resultAction == ResultAction::RunCutscene && !namesList)
        Mistake::TellOfLack(place,
                            "\"RunCutscene\" needs the list to run, as its \"linkedCutscene\" or \"linkedAsset\"");
    else if (ending.resultAction == ResultAction::Continue && (namesList || namesAction))
        Mistake::Tell(place, std::string("its ending is not followed without \"resultAction\": \"") +
                                 (namesList ? "RunCutscene" : "Skip") + "\"");
}

// Reads each ending by itself first, then whether there are enough of them for the results that
// the action can have.
void readEndings(const Vek::Action& action, int listLength, const std::string& place) {
    for (const Vek::ActionEnd& ending : action.endings) readEnding(ending, listLength, place);
    const int results = action.NumSockets(), endings = int(action.endings.size());
    // No endings at all is fine, and so is one for each result; only a number in between is told.
    // With 3 results, 2 endings are reported, while 0 or 3 are not.
    if (results < 2 || endings == 0 || endings >= results) return;
    // A check has yes and no as its results, so it gets words that say which one is lacking. The
    // {} in them is meant for the author to write as it stands; nothing is filled in there.
    if (dynamic_cast<const Vek::ActionCheck*>(&action))
        Mistake::Tell(
            place, "without a second ending the list is over if the answer is no; {} goes on with the next action");
    else
        Mistake::Tell(place, "it has " + textOfNumber(results) + " results and only " + textOfNumber(endings) +
                                 " endings, so after the others the list is over");
}

/// All actions of this class in the open scene.
template <class Kind>
std::vector<const Kind*> actionsHere() {
    // Takes only the lists that are components of the scene. Those in files aren't searched, so
    // isSwitchedOn and isPrepared don't know what these do.
    return ActionsOf<Kind>(Engine::Scenes::findAll<Vek::ActionList>(true));
}

/// Without these objects an action does nothing.
void readObjects(const Vek::Action& action, const std::string& place) {
    // Names of fields as ActionInputs::Unset gives them. An empty field that is neither here nor
    // among the special cases of isNeeded is never reported, so a new kind of action whose object
    // is vital needs its field added.
    constexpr std::string_view needed[] = {
        "_char",    "animChar",      "canvasGroupFader", "charToMove",  "conversation", "director",   "dragObject",
        "hotspot",  "linkedObject",  "linkedProp",       "movePath",    "npcToMove",    "obToAffect", "obToMove",
        "obToRead", "objectToCheck", "shapeObject",      "spriteFader", "teleporter"};
    const auto* move = dynamic_cast<const Vek::ActionCharMove*>(&action);
    // Of the ways to move, only MoveOnNewPath has to be told its path; with the others an empty
    // movePath is no mistake.
    const bool hasPath = move && move->movePathMethod != Vek::MovePathMethod::MoveOnNewPath;
    const auto* follow = dynamic_cast<const Vek::ActionCharFollow*>(&action);
    // The special cases come before the table, for they depend on the action's class or its other
    // fields. "npcToMove" is in the table, but a follower that is the player does without it.
    // "marker" and "charToFollow" aren't in it, so they count only for the classes named here.
    const auto isNeeded = [&](std::string_view field) {
        if (field == "marker") return dynamic_cast<const Vek::ActionCharPathFind*>(&action) != nullptr;
        if (field == "npcToMove" && follow) return !follow->movePlayer;
        if (field == "charToFollow" && follow)
            return !follow->followPlayer && follow->followType == Vek::FollowType::StartFollowing;
        return std::ranges::count(needed, field) > 0 && !(hasPath && field == "movePath");
    };
    // Each empty field that is needed gets its own report, so one action can have several.
    for (const std::string_view field : Vek::ActionInputs::Unset(action))
        if (isNeeded(field))
            Mistake::TellOfLack(place, "it does nothing, for it lacks its \"" + std::string(field) + "\"" +
                                           (field == "charToFollow" ? " or \"followPlayer\": true" : ""));
}

// The camera may also come from a parameter, a constantID or the return to the last one, so all
// four have to be empty before anything is told.
void readCamera(const Vek::ActionCamera& change, const std::string& place) {
    if (!change.linkedCamera && !change.returnToLast && change.parameterID < 0 && !change.constantID)
        Mistake::TellOfLack(place, "it does nothing, for it lacks its \"linkedCamera\"");
}

/// Whether a list switches the object itself on.
bool isSwitchedOn(const Engine::SceneObject& object) {
    // Goes through the calls of all ActionEvents in the scene's lists. Only a call on this very
    // object counts, not one on a parent, because readSight asks for the object's own switch, too.
    return std::ranges::any_of(actionsHere<Vek::ActionEvent>(), [&](const Vek::ActionEvent* event) {
        return std::ranges::any_of(event->engineEvent, [&](const Engine::Call& call) {
            return call.object == &object && call.operation == "SetActive";
        });
    });
}

// Being visible and being active are two things: making an inactive object visible doesn't show
// it. isActiveSelf leaves out the parents, so an object that is hidden only by an inactive parent
// isn't reported.
void readSight(const Vek::ActionVisible& change, const std::string& place) {
    const Engine::SceneObject* object = change.obToAffect;
    if (object && !object->isActiveSelf() && change.visState == Vek::VisState::Visible && !isSwitchedOn(*object))
        Mistake::Tell(place, object->path() +
                                 " stays hidden, for it has \"active\": false; what begins hidden needs a "
                                 "RememberVisibility with \"startState\": \"Off\" instead");
}

// Reads both directions: a removal that doesn't say what is to go, and an addition that names an
// object of the scene but nothing to add.
void readRemoval(const Vek::ActionInstantiate& change, const std::string& place) {
    if (change.invAction == Vek::ActionInstantiate::InvAction::Remove && !change.sceneObject &&
        change.parameterID < 0 && !change.constantID)
        Mistake::TellOfLack(place, "it does nothing, for it lacks its \"sceneObject\"");
    // With a sceneObject and no template, address or parameter, the fields fit a removal, so the
    // advice is to change "invAction" and not to add a template.
    if (change.invAction == Vek::ActionInstantiate::InvAction::Add && change.sceneObject &&
        !change.linkedTemplate && !change.referenceByAddress && change.parameterID < 0)
        Mistake::Tell(place, "it does nothing, for whatever is to go needs \"invAction\": \"Remove\"");
}

/// In a talk, everybody needs a face.
void readFace(const Vek::Char* speaker) {
    // A graphic or an animator is enough for a face. The report has the place of the speaker and
    // not of the talk, so somebody who talks in ten places is told of once. A null speaker is
    // passed over.
    const auto* look = speaker ? speaker->get<CharDialogAnimationItem>() : nullptr;
    if (speaker && !(look && (look->charPortraitGraphic || look->charPortraitAnimator)))
        Mistake::Tell(
            placeOf(speaker->object()),
            "it talks without a face, for it has no CharDialogAnimationItem with a \"charPortraitGraphic\"");
}

// The place isn't used, but it has to stay in the signature, since readIf takes only functions
// with these two parameters.
void readSpeakers(const Vek::ActionSpeechStart& talk, const std::string& /*place*/) {
    readFace(talk.L_speaker);
    readFace(talk.R_speaker);
}

/// Finds faces that the line asks for, such as "[face:smile]", and nobody has.
void readFacesOfLine(const Vek::SpeakingAction& action, const std::string& place) {
    // Takes each "[face:…]" out of the line and looks for it among the triggers of the speaker's
    // portrait animator.
    constexpr std::string_view opening = "[face:";
    // If players can be switched, who speaks as the player isn't settled here, so then only the
    // speaker that the action names is asked.
    const Vek::Char* speaker = action.isPlayer && !Vek::SettingsManager::CanSwitchPlayers()
                                   ? Vek::KickStarter::player()
                                   : action.speaker.get();
    const auto* look = speaker ? speaker->get<CharDialogAnimationItem>() : nullptr;
    const Engine::AnimationController* faces = look ? look->CurrentCharPortraitAnimator() : nullptr;
    // Behind this line the speaker can't be null, for the look comes from it; the report below
    // relies on that.
    if (!look || look->newCharPortraitAnimator) return;
    const std::string& text = action.messageText;
    // In "Hi [face:smile]" the opening is found at 3, which moves the position to 9; the bracket
    // closes at 14, so 5 letters are taken. Moving behind the opening also keeps the next search
    // from finding the same one again. Without a closing bracket, the rest of the line is the
    // name.
    for (size_t at = text.find(opening); at != text.npos; at = text.find(opening, at)) {
        at += opening.size();
        const std::string face = text.substr(at, text.find(']', at) - at);
        // The names joined by ", ", for the comparison and for the message. Only triggers count as
        // faces; other parameters of the animator are left out.
        std::string known;
        for (const auto& one : faces ? faces->parameters : std::vector<Engine::AnimationController::Parameter>())
            if (one.kind == Engine::AnimationController::Kind::Trigger)
                known += (known.empty() ? "" : ", ") + one.name;
        // The commas around both sides make only whole names match. With "smile, sad" known, ",
        // sad," is found in ", smile, sad,", but ", smil," is not.
        if ((", " + known + ",").find(", " + face + ",") == std::string::npos)
            Mistake::Tell(place, speaker->object().name() + " has no face \"" + face + "\"" +
                                     (known.empty() ? ", only one" : "; there are " + known));
    }
}

// Only full screen films are read by their path. An empty path and one that leads to no file get
// different words, since the author has to do different things.
void readFilm(const Vek::ActionMovie& action, const std::string& place) {
    if (action.movieClipType != Vek::MovieClipType::FullScreen) return;
    if (action.filePath.empty())
        Mistake::Tell(place, "it shows nothing, for it lacks its \"filePath\"");
    else if (!Engine::Assets::contains(action.filePath))
        Mistake::TellMissing(place, "There is no film \"" + action.filePath + "\"");
}

/// Music is found by its place in the table, ambience by its ID.
void readTrack(const Vek::SoundtrackAction& action, const std::string& place) {
    const bool isMusic = dynamic_cast<const Vek::ActionMusic*>(&action);
    // Only these two start a track by its ID, so with the others a wrong one isn't reported.
    if (action.trackIDParameterID >= 0 ||
        (action.musicAction != Vek::MusicAction::Play && action.musicAction != Vek::MusicAction::Crossfade))
        return;
    Vek::SettingsManager& settings = Vek::KickStarter::settingsManager();
    const auto& tracks = isMusic ? settings.musicStorages : settings.ambienceStorages;
    const auto track = std::ranges::find(tracks, action.trackID, &Vek::MusicStorage::ID);
    // For music, the ID has to be the index as well. If the table has the IDs 0, 2 and 1, track 2
    // is found at index 1 and reported, while ambience with the same table passes.
    if (track == tracks.end() || (isMusic && track - tracks.begin() != action.trackID))
        Mistake::Tell(place, "nobody hears it, for " + Vek::VekDebug::PlaceOf(&settings) + " has no track " +
                                 textOfNumber(action.trackID) + " at that place of its \"" +
                                 (isMusic ? "musicStorages" : "ambienceStorages") + "\"");
}

// Only doors that give a name outright are read; those that get it from a parameter or choose
// their scene another way are left alone.
void readDoor(const Vek::ActionScene& door, const std::string& place) {
    if (door.chooseSceneBy != Vek::ChooseSceneBy::Name || door.sceneNameParameterID >= 0) return;
    if (door.sceneName.empty())
        Mistake::Tell(place, "it leads nowhere, for it lacks its \"sceneName\"");
    else if (door.sceneName == Engine::Scenes::active().name() &&
             !door.isAssetFile)  // a file leads there from others
        Mistake::Tell(place, "it leads back to the same scene");
}

void readDoorByNumber(const Vek::ActionSceneObject& door, const std::string& place) {
    // The table is loaded only if the door has a number. If it can't be had, no number is found in
    // it, so each of 0 or more is reported.
    const Entity_SceneData* scenes = door.sceneID >= 0 ? Entity_SceneData::Load() : nullptr;
    if (door.sceneID >= 0 && !(scenes && scenes->Find(door.sceneID)))
        Mistake::TellMissing(place, "There is no scene " + textOfNumber(door.sceneID) + " in the table of scenes");
}

void readPrize(const ActionUnlockAchievement& prize, const std::string& place) {
    if (!prize.Prize())
        Mistake::TellMissing(place, "There is no achievement " + textOfNumber(prize.achievementIndex));
}

void readMenu(const Vek::ActionMenuState& change, const std::string& place) {
    const std::string& title = change.menuToChange;
    const auto& menus = Vek::KickStarter::playerMenus().GetMenus();
    // An empty title or one with a "[" in it isn't looked up. Otherwise it has to be exactly that
    // of a menu.
    if (title.empty() || title.find('[') != title.npos || std::ranges::count(menus, title, &Vek::Menu::title))
        return;
    // Gets the titles of all menus, so that the report can add one that resembles the wrong title.
    Engine::Similar similar(title);
    for (const Vek::Menu* menu : menus) similar.add(menu->title);
    Mistake::TellMissing(place, "There is no menu \"" + title + "\"" + similar.suggestion());
}

// The second half of a sentence; callers put their own effect and "for" before it.
std::string lackOfPlayer(int id) {
    return Vek::VekDebug::PlaceOf(&Vek::KickStarter::settingsManager()) + " lacks the ID " + textOfNumber(id) +
           " among its \"players\"";
}

/// Whoever is played at the time has the ID -1.
bool isMissingPlayer(int id) {
    // False while players can't be switched, for then the ID isn't looked up. Callers can pass
    // theirs without asking for that first.
    return id >= 0 && Vek::SettingsManager::CanSwitchPlayers() &&
           !Vek::KickStarter::settingsManager().GetPlayerPrefab(id);
}

// The order matters: an ID from a parameter can't be judged, and without switching no ID would
// help, so the ID is looked up last. Thus only the first cause is told.
void readPlayer(const Vek::ActionPlayerSwitch& change, const std::string& place) {
    const Vek::SettingsManager& settings = Vek::KickStarter::settingsManager();
    if (change.playerIDParameterID >= 0) return;
    if (!Vek::SettingsManager::CanSwitchPlayers())
        return Mistake::Tell(place, "it does nothing, for " + Vek::VekDebug::PlaceOf(&settings) +
                                        " lacks \"playerSwitching\": \"Allow\"");
    const Vek::PlayerPrefab* player = Vek::KickStarter::settingsManager().GetPlayerPrefab(change.playerID);
    // An entry without a playerOb passes; only a prefab that is there has to carry a Player.
    if (!player)
        Mistake::Tell(place, "it does nothing, for " + lackOfPlayer(change.playerID));
    else if (player->playerOb && !player->playerOb->object().get<Vek::Player>())
        Mistake::Tell(place, "nobody can play " + player->playerOb->address() + ", for it lacks a Player");
}

void readSpeakingPlayer(const Vek::SpeakingAction& line, const std::string& place) {
    if (line.isPlayer && isMissingPlayer(line.playerID))
        Mistake::Tell(place, "nobody says this, for " + lackOfPlayer(line.playerID));
}

// Asks for the player itself instead of using isMissingPlayer, which lets negative IDs through.
// Here a negative one has to be among the players, too.
void readPlayerCheck(const Vek::ActionPlayerCheck& check, const std::string& place) {
    if (check.playerIDParameterID < 0 && Vek::SettingsManager::CanSwitchPlayers() &&
        !Vek::KickStarter::settingsManager().GetPlayerPrefab(check.playerID))
        Mistake::Tell(place, "this is never true, for " + lackOfPlayer(check.playerID));
}

void readFollower(const Vek::ActionCharFollow& follow, const std::string& place) {
    if (follow.movePlayer && isMissingPlayer(follow.movePlayerID))
        Mistake::Tell(place, "nobody follows, for " + lackOfPlayer(follow.movePlayerID));
}

void readObjective(const Vek::ActionObjectiveSet& change, const std::string& place) {
    if (!Vek::KickStarter::inventoryManager().GetObjective(change.objectiveID))
        Mistake::TellMissing(place, "There is no objective " + textOfNumber(change.objectiveID));
}

/// An action has a field for each type of variable, and only that of its own variable counts.
template <class VariableAction>
void readValue(const VariableAction& action, const std::string& place) {
    using Type = Vek::VariableType;
    // A check's boolValue is True by itself.
    constexpr bool isCheck = std::is_same_v<VariableAction, Vek::ActionVarCheck>;
    if (action.isAssetFile && action.location != Vek::VariableLocation::Global) return;  // each scene has its own
    // Gets no parameters and -1 in place of a parameter's ID, so it finds the variable that the
    // action names by itself. Whether a parameter replaces that is asked right after.
    const Vek::GVar* variable = action.AssignVariable(nullptr, -1, action.location, action.variableID,
                                                      action.variables, action.variablesConstantID);
    if (!variable || action.parameterID >= 0) return;
    const bool isBoolean = variable->type == Type::Boolean;
    // A field is set if it differs from what it is by itself, so a 0 can't be told from a field
    // left out. In a check, boolValue is set just for Boolean variables: these are never reported,
    // and it is never named as the wrong field.
    const struct {
        const char* field;
        bool isSet, isRight;
    } values[] = {
        {"boolValue", isCheck ? isBoolean : action.boolValue == Vek::BoolValue::True, isBoolean},
        {"intValue", action.intValue != 0, variable->type == Type::Integer || variable->type == Type::PopUp},
        {"floatValue", action.floatValue != 0, variable->type == Type::Float},
        {"stringValue", !action.stringValue.empty(), variable->type == Type::String}};
    const auto right = std::ranges::find_if(values, [](const auto& value) { return value.isRight; });
    const auto set = std::ranges::find_if(values, [](const auto& value) { return value.isSet; });
    // Silent if the type has no field here, if the right one is set, whatever else is, or if none
    // is. An Integer variable with "stringValue": "5" and no "intValue" is reported; one that is
    // meant to become 0 and sets nothing else is not.
    if (right == std::end(values) || right->isSet || set == std::end(values)) return;
    Mistake::Tell(place, "variable " + textOfNumber(action.variableID) + " is of the type " +
                             Engine::labelOf(variable->type) + ", so its \"" + right->field +
                             "\" counts and not its \"" + set->field + "\"");
}

void readVariable(const Vek::ActionVarSet& action, const std::string& place) {
    using Set = Vek::ActionVarSet;
    // The value fields count only if the value is entered here. With a formula, a parameter or
    // another source, whatever they hold has no effect.
    if (action.setParameterID < 0 && action.setVarMethod != Set::SetVarMethod::Formula &&
        action.setVarMethodIntBool == Set::SetVarMethodIntBool::EnteredHere)
        readValue(action, place);
}

void readVariableCheck(const Vek::ActionVarCheck& check, const std::string& place) {
    if (check.location == Vek::VariableLocation::Global && IsForm(check.variableID))
        Mistake::Tell(place, "each conversation changes variable " + textOfNumber(check.variableID) +
                                 "; what the game has to remember needs one of your own, from 201 on");
    // 0 is what the ID is when nobody writes it, but it may also be a real variable. So it is
    // taken as lacking only if no variable has it.
    if (check.location == Vek::VariableLocation::Global && check.parameterID < 0 && check.variableID == 0 &&
        !Vek::GlobalVariables::GetVariable(0))
        Mistake::Tell(place, "it asks for nothing, for it lacks its \"variableID\"");
    if (check.checkParameterID < 0 && check.getVarMethod == Vek::ActionVarCheck::GetVarMethod::EnteredValue)
        readValue(check, place);
}

// As with variables, an ID of 0 or less is a mistake only if no item has it. An ID above 0 isn't
// looked up here.
void readItemCheck(const Vek::ActionInventoryCheck& check, const std::string& place) {
    if (check.parameterID < 0 && check.invID <= 0 &&
        check.invCheckType == Vek::ActionInventoryCheck::InvCheckType::CarryingSpecificItem &&
        !Vek::InventoryManager::FindItem(check.invID))
        Mistake::Tell(place, "it asks for nothing, for it lacks its \"invID\"");
}

/// Whether another action of the scene gives the list its values beforehand.
bool isPrepared(const Vek::ActionRunActionList& run) {
    // Both fields have to be the same, so a list of the scene and one in a file aren't mixed up.
    // When the other action runs isn't asked, only whether there is one.
    return std::ranges::any_of(actionsHere<Vek::ActionRunActionList>(), [&](const auto* other) {
        return other->runMode == Vek::ActionRunActionList::RunMode::SetParametersOnly &&
               other->actionList == run.actionList && other->invActionList == run.invActionList;
    });
}

void readHandedOver(const Vek::ActionRunActionList& run, const std::string& place) {
    if (run.listSource == Vek::ListSource::InScene && run.invActionList)
        Mistake::Tell(place, "it runs nothing, for a list in a file needs \"listSource\": \"AssetFile\"");
    // A value that isn't known has a negative intValue here. With a preparing action these are
    // taken out, or each item among them would be reported as not learnt; known ones stay and are
    // still looked up.
    std::vector<Vek::ActionParameter> values = GivenBy(run);
    if (isPrepared(run))  // what is still unknown here comes from the other action
        std::erase_if(values, [](const Vek::ActionParameter& value) { return value.intValue < 0; });
    TellMistakesOfValues(values, "\"setParameters\": true and \"localParameters\"", place);
}

void readStop(const Vek::ActionStopActionList& stop, const std::string& place) {
    const bool isInFile = stop.listSource == Vek::ListSource::AssetFile;
    // A list in a file counts only by its link, one of the scene also by a parameter or
    // constantID. Which field is asked depends on the source, so a link in the other field doesn't
    // help.
    const bool isNamed =
        isInFile ? bool(stop.invActionList) : stop.actionList || stop.parameterID >= 0 || stop.constantID;
    if (!isNamed)
        Mistake::TellOfLack(place, std::string("it stops nothing, for it lacks its \"") +
                                       (isInFile ? "invActionList" : "actionList") + "\"");
}

}

// Only items are tested, other types pass. A negative value means that nobody has given one, and
// then the message shows how, with the field's name as the caller words it; from 0 on, there has
// to be an item with this ID.
void TellMistakesOfValues(const std::vector<Vek::ActionParameter>& values, const std::string& field,
                          const std::string& place) {
    for (const Vek::ActionParameter& value : values) {
        if (value.parameterType != Vek::ParameterType::InventoryItem) continue;
        if (value.intValue < 0)
            Mistake::Tell(place,
                          "the list doesn't learn which item, for that takes " + field + ": [{\"intValue\": …}]");
        else if (!Vek::InventoryManager::FindItem(value.intValue))
            Mistake::TellMissing(place, "There is no item " + textOfNumber(value.intValue));
    }
}

void TellMistakesOfAction(const Vek::Action& action, int listLength, const std::string& place) {
    readEndings(action, listLength, place);
    readObjects(action, place);
    // The class is deduced from the reader's first parameter, so it is said only there. A new
    // check is a function of this form and one more line below. The cast also fits derived
    // classes, so one action can pass several readers: a SpeakingAction is read for its faces and
    // for its player.
    const auto readIf = [&]<class Kind>(void (*read)(const Kind&, const std::string&)) {
        if (const auto* one = dynamic_cast<const Kind*>(&action)) read(*one, place);
    };
    readIf(readCamera);
    readIf(readSight);
    readIf(readRemoval);
    readIf(readSpeakers);
    readIf(readFacesOfLine);
    readIf(readFilm);
    readIf(readTrack);
    readIf(readDoor);
    readIf(readDoorByNumber);
    readIf(readPrize);
    readIf(readMenu);
    readIf(readPlayer);
    readIf(readSpeakingPlayer);
    readIf(readPlayerCheck);
    readIf(readFollower);
    readIf(readObjective);
    readIf(readVariable);
    readIf(readVariableCheck);
    readIf(readItemCheck);
    readIf(readHandedOver);
    readIf(readStop);
}
