#include "game/effects/TalkBlur.h"

#include <algorithm>
#include <utility>

#include "engine/frame/Time.h"
#include "engine/picture/Passes.h"

using namespace Engine;

namespace {

float cover = 0;
int64_t coveredIn = -1;  // the frame

float current() {
    return coveredIn == Time::frame() ? std::max(TalkBlur::strength, cover) : TalkBlur::strength;
}

}

void TalkBlur::Cover(float strength) {
    cover = std::exchange(coveredIn, Time::frame()) == Time::frame() ? std::max(cover, strength) : strength;
}

void TalkBlur::addPasses(const PassTarget& target, std::vector<Pass*>& passes) {
    if (current() > 0 && target.camera.postProcessing) passes.push_back(&blurring);
}

void TalkBlur::Blurring::execute(const PassTarget& target) {
    if (!step) step.emplace(Shader::find("Blur"));
    const int rows = std::max(1, std::min(settings.height, target.colour.height())),
              columns = std::max(1, rows * target.colour.width() / std::max(target.colour.height(), 1));
    for (auto& texture : small) Passes::prepare(texture, columns, rows, Texture::Filter::Linear);
    // The first step also makes it small, and so has to reach from one of the small pixels to the next.
    step->set("_Radius", float(target.colour.height()) / float(rows) / 2);
    Passes::draw(target.colour, *small[0], *step);
    size_t now = 0;
    for (const float radius : settings.radii) {
        step->set("_Radius", radius);
        Passes::draw(*small[now], *small[1 - now], *step);
        now = 1 - now;
    }
    thin.tint.a = current();
    Passes::drawOver(target.colour, thin, small[now].get());
}
