#include "game/debug/Told.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <random>

#include "engine/core/Numbers.h"
#include "engine/core/Reader.h"
#include "engine/core/Split.h"
#include "engine/frame/Time.h"
#include "engine/motion/Animator.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/play/Play.h"
#include "engine/scene/Scenes.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/hud/HintSolution.h"
#include "game/sns/SNSTabScroller.h"
#include "game/sns/SNSTimeline.h"
#include "vekworks/character/NPC.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/menu/FrontScreen.h"
#include "vekworks/save/Autosave.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/speech/Speech.h"
#include "vekworks/variables/LocalVariables.h"

using namespace Engine;

namespace {

// The next process shares only the environment with this one.
constexpr const char *noted = "NOTED", *ended = "ENDED";

std::string leftIn(const char* variable) {
    const char* text = std::getenv(variable);
    return text ? text : "";
}

/// What a player would tell of the night, such as "\"Street\" is where she is".
class Facts : public std::vector<std::string> {
public:
    void tell(const std::string& what, const std::string& how) { push_back("\"" + what + "\" " + how); }
};
/// And since when it is so.
using Told = std::map<std::string, double>;

bool isShownWhenFound(Vek::InvItem& item) {
    if (ItemValues::Number(item, ItemProperty::Quest) >= questOfPosts) return false;
    return ItemValues::Number(item, ItemProperty::PopUp) || ItemValues::Number(item, ItemProperty::ShortPopUp) ||
           ItemValues::Number(item, ItemProperty::Banner);
}

/// While a scene plays by itself, what it changes may still come again.
bool isSettled() {
    return Vek::Present::state() != Vek::GameState::Cutscene;
}

void tellOfThings(Facts& facts, bool withRoom) {
    for (const auto& stack : Vek::KickStarter::runtimeInventory().PlayerInvCollection()->InvInstances()) {
        Vek::InvItem* item = Vek::InvInstance::IsValid(stack.get()) ? stack->InvItem() : nullptr;
        if (!item) continue;
        if (isShownWhenFound(*item)) facts.tell(item->label, "is found");
        if (!withRoom) continue;
        HintSolution hint;
        hint.hint = item->id;
        hint.Find();
        if (hint.isListed && hint.Reached(IsHeld) == HintSolution::Progress::Solved)
            facts.tell(item->label, "is solved");
    }
}

/// What has been asked, come about and read.
void tellOfStory(Facts& facts) {
    for (const Vek::Conversation* talk : Scenes::findAll<Vek::Conversation>())
        for (const Vek::ButtonDialog& option : talk->options)
            if (option.hasBeenChosen && !talk->IsAnswering(option)) facts.tell(option.label, "is asked");
    if (const std::vector<Vek::GVar>* flags = Vek::LocalVariables::GetAllVars())
        for (const Vek::GVar& flag : *flags)
            if (flag.BooleanValue()) facts.tell(flag.label, "is so");
    for (const SNSTabScroller* board : Scenes::findAll<SNSTabScroller>())
        for (const auto& page : board->timelineModels) {
            if (page->snsID == SNSTimelineModel::end) continue;
            facts.tell(textOfNumber(page->snsID), "is a page of the board");
            for (const SNSPostGroupModel& post : page->Posts()) {
                if (post.alreadyRead) facts.tell(post.postDataItem->label, "is read");
                if (post.glassAleadyRead) facts.tell(post.postDataItem->label, "is gold");
            }
        }
}

void tellOfSight(Facts& facts) {
    for (const SpriteRenderer* picture : Scenes::findAll<SpriteRenderer>(true)) {
        const SceneObject& object = picture->object();
        if (!object.path().starts_with("_") || object.getAbove<Animator>() || object.getAbove<Vek::Char>())
            continue;
        const bool isSeen = picture->isActive() && picture->sprite && object.name() != "Icon";
        facts.tell(object.path(), isSeen ? "is to be seen" : "is hidden");
    }
    for (const Vek::NPC* person : Scenes::findAll<Vek::NPC>(true)) {
        const SceneObject& object = person->object();
        facts.tell(object.path(), object.isActive() ? "is there" : "is away");
        const bool isWithPlayer = person == Vek::KickStarter::player() || person->GetFollowTarget();
        if (object.isActive() && person->charState == Vek::CharState::Idle && !isWithPlayer)
            facts.tell(object.path(), "stands at " + textOfNumber(std::lround(object.transform().position().x)));
    }
}

Facts present(bool withRoom) {
    Facts facts;
    if (!Vek::Autosave::IsGameOn()) return facts;
    tellOfThings(facts, withRoom);
    if (!withRoom) return facts;
    facts.tell(Scenes::active().name(), "is where she is");
    tellOfStory(facts);
    tellOfSight(facts);
    return facts;
}

/// Those that have been so for a moment.
std::string textOf(const Told& told) {
    constexpr double moment = 0.2;
    std::string text;
    for (const auto& [fact, since] : told)
        if (Time::real() >= since + moment) text += fact + "\n";
    return text;
}

void update(Told& told) {
    Told next;
    for (std::string& fact : present(isSettled())) {
        const auto known = told.find(fact);
        next.emplace(std::move(fact), known == told.end() ? Time::real() : known->second);
    }
    told = std::move(next);
}

Routine note(const Play::Words& /*words*/) {
    Told told;
    for (std::string& fact : present(isSettled())) told.emplace(std::move(fact), 0);
    setenv(noted, textOf(told).c_str(), 1);
    co_return;
}

std::string compareNoted(const Play::Words& /*words*/) {
    const std::string before = leftIn(noted);
    const Facts now = present(true);
    std::string lost;
    for (const std::string_view fact : split(before, '\n'))
        if (!fact.empty() && std::ranges::find(now, fact) == now.end())
            lost += (lost.empty() ? "" : "; ") + std::string(fact);
    return lost.empty() ? "" : "no longer: " + lost;
}

/// What the player is doing.
std::string doing() {
    return labelOf(Vek::Present::state()) + " " + std::string(Vek::FrontScreen::Keys());
}

/// Whatever is new is a reason to end soon.
Routine endSoon(unsigned seed) {
    constexpr float longest = 120, soon = 2;  // seconds
    constexpr int reasons = 25;               // on average
    std::mt19937 random(seed);
    const auto upTo = [&](float most) { return std::uniform_real_distribution<float>(0, most)(random); };
    co_await until(Vek::Autosave::IsGameOn);
    double end = Time::real() + upTo(longest);
    Told told;
    for (std::string last = doing(); Time::real() < end; co_await realSeconds(0.05f)) {
        const size_t before = told.size();
        update(told);
        const bool isNew = told.size() != before || doing() != last;
        last = doing();
        if (isNew && random() % reasons == 0) end = std::min(end, Time::real() + upTo(soon));
    }
    const char* way = std::array{"killed", "closed", "away"}[random() % 3];
    setenv(noted, textOf(told).c_str(), 1);
    const Vek::Speech* line = Vek::Present::speech();
    std::printf("%s in %s %s\n", way, doing().c_str(), line ? line->FullText().c_str() : "");
    std::fflush(stdout);
    Play::present().restart(way);
}

Routine beginEnds(const Play::Words& words) {
    const int ends = numberOfText<int>(leftIn(ended)).value_or(0);
    if (ends >= std::stoi(words[1])) co_return;
    setenv(ended, textOfNumber(ends + 1).c_str(), 1);
    Tasks::start(endSoon(unsigned(std::stoi(words[2]) * 1000 + ends)));
}

}

void AddTold() {
    Play::addStep("note", 0, 0, note);
    Play::addExpectation("noted", compareNoted);
    Play::addStep("ends", 2, 2, beginEnds);
}
