#include "vekworks/character/Gait.h"

#include <algorithm>
#include <cmath>

#include "engine/frame/Time.h"
#include "engine/motion/Animator.h"
#include "engine/picture/SpriteRenderer.h"
#include "vekworks/character/Char.h"

namespace Vek {

using Engine::Animator;
using Engine::SpriteRenderer;
using Engine::Vector3;

// In each frame the picture is placed first: during a turn it stays where it is, and then it catches up with the
// character. Then it either steps, with a clip that follows the distance covered, or stands, after closing its feet.

namespace {

constexpr float farthestInAFrame = 1;   // who moves farther appears there instead of walking
constexpr float catchUpRate = 0.35f;    // distance caught up per distance covered
constexpr float caughtUpBefore = 0.1f;  // on arrival, at this distance from the target
constexpr float longAgo = 1;            // in seconds

// Relative to a step as it is drawn
constexpr float shortStep = 0.65f;  // shorter ones are drawn with half the stride
constexpr float narrowest = 0.7f;   // with less, the feet would look thin
constexpr float closed = 0.9f;      // from here on, the last sprites of a walk have closed the feet

}

void Gait::onEnabled() {
    isNew = true;
}

void Gait::onAfterFrame() {
    auto* figure = object().getAbove<Char>();
    auto* picture = get<SpriteRenderer>();
    auto* animator = get<Animator>();
    if (!picture || !animator) return;
    const std::string walk = figure ? figure->walkAnimSprite : "walk", run = figure ? figure->runAnimSprite : "run";
    const auto isShown = [&](std::string_view name) {
        return !name.empty() && animator->present().name.starts_with(name);
    };
    const bool runs = isShown(run);
    if (figure) figure->stepsOut = true;
    const float way = PlacePicture(figure, runs);
    if (runs || isShown(walk)) {
        Step(*picture, figure, runs, way);
    } else {
        animator->speed = 1;
        Stand(*picture);
    }
    if (IsTurning()) {
        picture->sprite = turning;
        SetFeet(*picture, 0);
    }
    sinceTurn += Engine::Time::delta();
}

/// Returns the distance that the picture has moved.
float Gait::PlacePicture(const Char* figure, bool runs) {
    const Vector3 here = (figure ? figure->transform() : transform()).position();
    const Vector3 before = lag, change = here - (place - lag);
    const bool mirrored = transform().localScale().x < 0;
    const bool hasTurned = std::exchange(isMirrored, mirrored) != mirrored;
    if (std::exchange(isNew, false) || glm::length(change) > farthestInAFrame) {
        lag = Vector3(0);
        place = here;
        doing = 0;
        sinceTurn = sinceStop = longAgo;
    } else if (hasTurned) {
        turning = runTurn && doing && runs ? runTurn : turn;
        sinceTurn = 0;
        doing = 0;  // starts again with a first step in the new direction
    }
    if (IsTurning() && figure && &figure->object() != &object())
        lag = place - here;
    else if (!figure)
        lag = Vector3(0);  // it has been taken from its character
    else if (lag != Vector3(0))
        CatchUp(*figure, glm::length(change));
    const float way = glm::distance(here + lag, std::exchange(place, here + lag));
    if (lag != before) transform().setPosition(place);
    return way;
}

void Gait::CatchUp(const Char& figure, float way) {
    const float length = glm::length(lag);
    float part = way * catchUpRate / length;
    if (figure.IsArriving()) {
        const float rest = glm::distance(figure.transform().position(), figure.GetTargetPosition(true));
        part = std::max(part, way / (way + std::max(rest - caughtUpBefore, 0.0f) + 1e-5f));
    } else if (doing == 0) {
        part = std::max(part, Engine::Time::delta() / pictureTime);
    }
    lag = part < 1 && length > 1e-3f ? lag * (1 - part) : Vector3(0);
}

void Gait::Step(SpriteRenderer& picture, Char* figure, bool runs, float way) {
    auto& animator = *get<Animator>();
    const int before = std::exchange(doing, animator.present().hash);
    if (!before) {
        steps.Begin();
        hasStarts = !(IsTurning() && turning == runTurn);
    }
    const float last = steps.Phase(), size = std::abs(transform().scale().y);
    const Steps::Usual usual{walkStride * size / 2, runStride * size / 2};
    std::optional<float> rest = figure ? figure->WayLeft() : std::nullopt;
    if (rest) *rest += glm::length(lag);
    steps.Advance(way, rest, runs, usual);
    // If the character may stop anywhere, it aims at a foot when it begins to slow down, and again when the last one
    // stands.
    const int aim = figure && figure->StopsAnywhere() ? 1 + steps.IsNextStanding() : 0;
    if (std::exchange(aimed, aim) < aim && before && rest) figure->StopAfter(steps.Aim(*rest));

    if (before != doing) {  // when it starts or stops running, the legs keep their phase
        animator.play(doing, 0, steps.Phase());
        animator.step(0);
    }
    const double shown = animator.present().time;
    LeadClip(animator, 2 * steps.Phase() - last);
    ShowStep(picture, runs, int(shown * pictures + 1e-4), runs ? usual.running : usual.walking);
}

/// Lets the clip reach this phase in the next frame, but not go beyond the last step.
void Gait::LeadClip(Animator& animator, float phase) const {
    if (steps.IsLast()) phase = std::min(phase, float(steps.Count() + 1) / 2 - 1e-3f);
    const float ahead = std::max(phase - float(animator.present().time), 0.0f), seconds = Engine::Time::delta();
    animator.speed = seconds > 0 ? ahead * animator.present().length / seconds : 0;
}

/// `number` is that of the clip's sprite, and `drawn` the length of its steps.
void Gait::ShowStep(SpriteRenderer& picture, bool runs, int number, float drawn) const {
    const float length = steps.Length();
    const bool isShort = !runs && !shortSteps.empty() && length < shortStep * drawn;
    if (Engine::Sprite* special = SpecialStep(runs, isShort, number)) {
        picture.sprite = special;
    } else if (isShort) {
        picture.sprite = shortSteps[size_t(number) % shortSteps.size()];
        drawn /= 2;
    }
    // Each sprite shows the pose for the middle of its time. Before and after that, the feet are shifted to
    // compensate.
    const float gone = (2 * (float(number) + 0.5f) / float(pictures) - float(steps.Count())) * length;
    SetFeet(picture, (gone - steps.Gone()) / std::abs(transform().scale().y), std::max(length / drawn, narrowest));
}

/// Replaces some of the clip's sprites as it sets off and arrives; in a short step only the one next to standing.
Engine::Sprite* Gait::SpecialStep(bool runs, bool isShort, int number) const {
    const auto used = [&](int count) { return isShort ? std::min(count, 1) : count; };
    const auto& first = runs && !steps.IsLast() ? runStarts : starts;
    if (hasStarts && number < used(int(first.size()))) return first[size_t(number)].get();
    const int count = int(ends.size()) / 2, inStep = pictures / 2, untilEnd = inStep - 1 - number % inStep;
    if (!steps.IsLast() || runs || untilEnd >= used(count)) return nullptr;
    const bool isFarFoot = number / inStep % 2 == 0;
    return ends[size_t(count - 1 - untilEnd + (isFarFoot ? count : 0))].get();
}

void Gait::Stand(SpriteRenderer& picture) {
    const size_t count = stops.size() / 2;
    if (std::exchange(doing, 0) && count > 0) {
        const float part = 2 * steps.Phase() - float(steps.Count()), width = 2 * std::min(part, 1 - part);
        const bool isFarInFront = steps.Count() % 2 == 0;
        firstStop = std::min(size_t((1 - width) * float(count)), count - 1) + (isFarInFront ? count : 0);
        sinceStop = part > closed && steps.IsLast() && !ends.empty() ? longAgo : 0;
    }
    const size_t number = firstStop + size_t(sinceStop / pictureTime + 1e-3f);
    if (sinceStop < longAgo && number < (firstStop < count ? count : 2 * count)) picture.sprite = stops[number];
    SetFeet(picture, 0);
    sinceStop += Engine::Time::delta();
}

/// Moves the soles by `ahead`, and their distance from each other by the factor `width`.
void Gait::SetFeet(SpriteRenderer& picture, float ahead, float width) const {
    // The renderer bends a sprite with the square of the distance from the pivot.
    const float lower = (picture.sprite ? -picture.sprite->bounds().y : soles) / soles;
    picture.lowerEdge.x = ahead * lower * lower;
    picture.lowerWidth = 1 + (width - 1) * lower * lower;
}

}
