#include "game/debug/Told.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <random>

#include "engine/core/Labels.h"
#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/frame/Time.h"
#include "engine/play/Named.h"
#include "engine/play/Play.h"
#include "game/debug/Facts.h"
#include "vekworks/core/Present.h"
#include "vekworks/menu/FrontScreen.h"
#include "vekworks/save/Autosave.h"
#include "vekworks/speech/Speech.h"

using namespace Engine;

namespace {

// The next process shares only the environment with this one.
constexpr const char *noted = "NOTED", *ended = "ENDED";

std::string leftIn(const char* variable) {
    const char* text = std::getenv(variable);
    return text ? text : "";
}

/// Each fact, and since when it is so.
using Told = std::map<std::string, double>;

/// While a scene plays by itself, what it changes may still come again.
bool isSettled() {
    return Vek::Present::state() != Vek::GameState::Cutscene;
}

/// Those that have been so for a moment.
std::vector<std::string> lasting(const Told& told) {
    constexpr double moment = 0.2;
    std::vector<std::string> facts;
    for (const auto& [fact, since] : told)
        if (Time::real() >= since + moment) facts.push_back(fact);
    return facts;
}

/// True if there is anything new.
bool update(Told& told) {
    Told next;
    bool isNew = false;
    for (std::string& fact : FactsOfNight(isSettled())) {
        const auto known = told.find(fact);
        isNew |= known == told.end();
        next.emplace(std::move(fact), known == told.end() ? Time::real() : known->second);
    }
    told = std::move(next);
    return isNew;
}

/// With what is seen and heard while somebody speaks.
std::vector<std::string> factsOfMoment() {
    std::vector<std::string> facts = FactsOfNight(true);
    std::ranges::move(FactsOfLine(), std::back_inserter(facts));
    return facts;
}

void note(const std::vector<std::string>& facts) {
    setenv(noted, joined(facts, "\n").c_str(), 1);
}

/// Who stands behind a line may already go on to where the talk leads.
void noteLine() {
    std::vector<std::string> facts = factsOfMoment();
    std::erase_if(facts, [](const std::string& fact) { return fact.find("\" stands at ") != fact.npos; });
    note(facts);
}

std::string compareNoted(const Play::Words& /*words*/) {
    const std::string before = leftIn(noted);
    const std::vector<std::string> now = factsOfMoment();
    std::vector<std::string_view> lost = split(before, '\n');
    std::erase_if(lost,
                  [&](std::string_view fact) { return fact.empty() || std::ranges::find(now, fact) != now.end(); });
    return lost.empty() ? "" : "no longer: " + joined(lost, "; ");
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
        const bool isNew = update(told) || doing() != last;
        last = doing();
        if (isNew && random() % reasons == 0) end = std::min(end, Time::real() + upTo(soon));
    }
    const char* way = std::array{"killed", "closed", "away"}[random() % 3];
    note(lasting(told));
    const Vek::Speech* line = Vek::Present::speech();
    std::printf("%s in %s %s\n", way, doing().c_str(), line ? line->FullText().c_str() : "");
    std::fflush(stdout);
    Play::present().restart(way);
}

/// Also while a scene plays by itself: a line waits, and so does the scene.
Routine endAtLines() {
    constexpr float moment = 1;  // until those who speak are there
    std::string last;
    for (double since = Time::real();; co_await realSeconds(0.05f)) {
        const std::vector<std::string> facts = FactsOfLine();
        const std::string line = facts.empty() ? "" : facts.front() + "\n";
        if (line != last) since = Time::real();
        last = line;
        const std::string before = leftIn(ended);
        if (line.empty() || Time::real() < since + moment || before.find(line) != before.npos) continue;
        setenv(ended, (before + line).c_str(), 1);
        noteLine();
        std::printf("killed at %s", line.c_str());
        std::fflush(stdout);
        Play::present().restart("killed");
        co_return;
    }
}

Routine beginEnds(const Play::Words& words) {
    if (words[1] == "lines") {
        Tasks::start(endAtLines());
        co_return;
    }
    if (words.size() < 3) throw std::runtime_error("\"ends\" needs a number and a seed");
    const int ends = numberOfText<int>(leftIn(ended)).value_or(0);
    if (ends >= int(Named::number(words[1]))) co_return;
    setenv(ended, textOfNumber(ends + 1).c_str(), 1);
    Tasks::start(endSoon(unsigned(int(Named::number(words[2])) * 1000 + ends)));
}

}

void AddTold() {
    Play::addStep("note", 0, 1, [](const Play::Words& words) -> Routine {
        words.size() > 1 ? noteLine() : note(FactsOfNight(isSettled()));
        co_return;
    });
    Play::addExpectation("noted", compareNoted);
    Play::addStep("ends", 1, 2, beginEnds);
}
