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

constexpr float catchUpRate = 0.35f;    // distance caught up per distance covered
constexpr float caughtUpBefore = 0.1f;  // on arrival, at this distance from the target
// How far steps are scaled so that they end with the feet together.
constexpr float shortestPace = 0.75f, longestPace = 1.35f;

}

void Gait::onEnabled() {
    isNew = true;
}

void Gait::onAfterFrame() {
    const Char* figure = object().getAbove<Char>();
    auto* picture = get<SpriteRenderer>();
    auto* animator = get<Animator>();
    if (!picture || !animator) return;
    const std::string walk = figure ? figure->walkAnimSprite : "walk", run = figure ? figure->runAnimSprite : "run";
    const auto isShown = [&](std::string_view name) {
        return !name.empty() && animator->present().name.starts_with(name);
    };
    const bool runs = isShown(run);
    const float way = PlacePicture(figure, runs);
    if (runs || isShown(walk)) {
        Step(*picture, figure, runs, way);
    } else {
        animator->speed = 1;
        Stand(*picture);
    }
    if (IsTurning()) {
        picture->sprite = turning;
        picture->lowerEdge.x = 0;
    }
    sinceTurn += Engine::Time::delta();
}

/// Returns the distance that the picture has moved.
float Gait::PlacePicture(const Char* figure, bool runs) {
    const Vector3 here = (figure ? figure->transform() : transform()).position();
    const Vector3 before = lag, change = here - (place - lag);
    const bool mirrored = transform().localScale().x < 0;
    const bool hasTurned = std::exchange(isMirrored, mirrored) != mirrored;
    if (std::exchange(isNew, false) || glm::length(change) > 1) {  // it appeared here instead of walking
        lag = Vector3(0);
        place = here;
        doing = 0;
        sinceTurn = sinceStop = 1;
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

void Gait::Step(SpriteRenderer& picture, const Char* figure, bool runs, float way) {
    auto& animator = *get<Animator>();
    const int before = std::exchange(doing, animator.present().hash);
    if (before != doing) {
        const bool runsOn = IsTurning() && turning == runTurn;
        if (!before) {
            phase = 0;
            begun = runsOn ? -1 : 0;  // after a turn in a run there are no first steps
        }
        animator.play(doing, 0, phase);  // when it starts or stops running, the legs keep their phase
        animator.step(0);
    }
    phase = float(animator.present().time);
    if (figure && figure->IsArriving()) footing = figure->GetTargetPosition(true);
    const float size = std::abs(transform().scale().y), stride = runs ? runStride : walkStride;
    const float steps = way / (stride * size) * Pace(figure, way, stride * size);
    const float seconds = Engine::Time::delta();
    animator.speed = seconds > 0 ? steps * animator.present().length / seconds : 0;

    const auto number = size_t((phase - begun) * float(pictures) + 1e-3f);
    const auto& first = runs ? runStarts : starts;
    if (number < first.size()) picture.sprite = first[number];
    // Each sprite shows the pose for the middle of its time. Before and after that, the feet are shifted to
    // compensate.
    const float ahead = (phase + steps) * float(pictures) - std::floor(phase * float(pictures) + 1e-3f) - 0.5f;
    SetFeet(picture, -ahead * stride / float(pictures));
}

/// Scales the length of the steps slightly, so that the feet are together on arrival.
float Gait::Pace(const Char* figure, float way, float stride) const {
    if (!figure || !figure->IsArriving()) return 1;
    const float rest = (way + glm::distance(place, figure->GetTargetPosition(true))) / stride;
    if (rest < 0.01f) return 1;
    const float end = std::round(2 * (phase + rest)) / 2;
    return std::clamp((end - phase) / rest, shortestPace, longestPace);
}

void Gait::Stand(SpriteRenderer& picture) {
    const size_t count = stops.size() / 2;
    if (std::exchange(doing, 0) && count > 0) {
        const float steps = 2 * phase;  // whole numbers when the feet are together
        const float width = 2 * std::abs(steps - std::round(steps));
        const bool isFarInFront = int(std::floor(steps)) % 2 == 0;
        lastStep = std::min(size_t((1 - width) * float(count)), count - 1) + (isFarInFront ? count : 0);
        sinceStop = 0;
        if (glm::distance(footing, place) > 0.1f * walkStride) footing = place;
    }
    const size_t number = lastStep + size_t(sinceStop / pictureTime + 1e-3f);
    const bool closes = sinceStop < 1 && number < (lastStep < count ? count : 2 * count);
    if (closes) picture.sprite = stops[number];
    // The body may still move a little, but the feet stay in place.
    SetFeet(picture, closes ? (footing.x - place.x) / transform().localScale().x : 0);
    sinceStop += Engine::Time::delta();
    if (lastStep + size_t(sinceStop / pictureTime + 1e-3f) != number) footing = place;
}

void Gait::SetFeet(SpriteRenderer& picture, float ahead) const {
    // The renderer bends a sprite with the square of the distance from the pivot. This moves the soles by `ahead`.
    const float lower = picture.sprite ? -picture.sprite->bounds().y : soles;
    picture.lowerEdge.x = ahead * (lower * lower) / (soles * soles);
}

}
