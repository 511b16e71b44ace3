/*
 * Chooses and runs the pass that draws the border. addPasses creates the pass when passIndex has
 * changed, and adds it if the free area doesn't cover the screen. The blur pass makes a small,
 * enlarged copy of the picture, blurs it back and forth between two textures and combines it with
 * the picture; the wallpaper pass draws a material that it loads in the background. Both ask
 * GetSafeArea when they are executed, so a change of the static safeRate shows without a new pass.
 */
#include "game/screen/SafeAreaFillerFeature.h"

#include <algorithm>
#include <cmath>

#include "engine/picture/GraphicsDevice.h"
#include "engine/picture/Passes.h"
#include "game/common/ScreenUtil.h"
#include "game/effects/RoomFade.h"
#include "game/loading/AssetLoadUtil.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/screen/VekScreen.h"

using namespace Engine;
using Vek::VekScreen;

namespace Qarn::SafeAreas {

namespace {

using Feature = SafeAreaFillerFeature;

// From pixels to fractions of the screen: x = 240 on a width of 1920 becomes 0.125.
Rect relative(Rect area) {
    const Vector2 size = VekScreen::size();
    return {area.x / size.x, area.y / size.y, area.width / size.x, area.height / size.y};
}
Vector4 corners(Rect area) {
    return {area.x, area.y, area.x + area.width, area.y + area.height};
}

/// Draws the border around the playable area: the picture, enlarged until it covers the screen, and blurred.
class SafeAreaFillerPass : public Pass {
public:
    // Keeps references to the feature and to a design inside its passList, so that list must not
    // be resized while the pass exists. Changed blur values take effect at the next execute, but
    // the shaders are read just here.
    SafeAreaFillerPass(const Feature& feature, const Feature::BlurSettings& blur) : feature(feature), blur(blur) {
        if (feature.settings.shaderMain) main.emplace(*feature.settings.shaderMain);
        if (feature.settings.shaderBlur) step.emplace(*feature.settings.shaderBlur);
    }

    void execute(const PassTarget& target) override {
        if (!main || !step) return;
        const Vector2 size = VekScreen::size();
        const Rect safe = feature.GetSafeArea();
        const int parts = std::max(blur.downSample, 1);
        // Rounded up, so that even a narrow area gives at least one pixel.
        const int width = int(std::ceil(safe.width / float(parts))),
                  height = int(std::ceil(safe.height / float(parts)));
        const auto filter =
            blur.filterMode == Feature::FilterMode::Point ? Texture::Filter::Point : Texture::Filter::Linear;
        for (auto& texture : small) Passes::prepare(texture, width, height, filter);

        const float enlarged = Feature::CalcRectScale(safe, size);  // around the middle of the area
        // The offset keeps the middle of the area in place. For an area of 1440 x 1080 at x = 240
        // on 1920 x 1080, enlarged is 1.33, the scale 0.75 and the offset 0.125 in both
        // directions.
        Passes::copy(target.colour, *small[0], Vector2(1 / enlarged),
                     safe.centre() * (enlarged - 1) / (enlarged * size));
        // Index of the texture that was written last. If blurCount is 0, the copy in the first one
        // is used without a blur.
        int now = 0;
        for (int i = 0; i < blur.blurCount; ++i) {
            Passes::setGlobal("_BlurOffset", blur.GetOffset(i));
            Passes::draw(*small[now], *small[1 - now], *step);
            now = 1 - now;
        }
        const Rect inside = relative(safe);
        main->set("_SafeArea", corners(inside));
        main->set("_GrayStrength", blur.grayStrength);
        main->set("_Color", blur.color);
        main->set("_Alpha", Feature::Settings::alpha);
        Passes::setGlobal("_BlurTexture", small[now].get());
        Passes::setGlobal("_BlurTexture_TexelSize", Vector4(1 / float(width), 1 / float(height), width, height));
        Passes::prepare(whole, target.colour.width(), target.colour.height(), filter);
        // The last draw reads the picture while it writes to the target, so it needs a copy to
        // read from.
        Passes::copy(target.colour, *whole);
        Passes::draw(*whole, target.colour, *main, inside);
    }

private:
    const Feature& feature;
    const Feature::BlurSettings& blur;
    std::optional<Material> main, step;
    std::unique_ptr<RenderTexture> whole, small[2];
};

class WallpaperPass : public Pass {
public:
    WallpaperPass(const Feature& feature, const std::string& material)
        : feature(feature), loading(Assets::loadAsync(material)) {
        Tasks::start(LoadAsync(), cts);
    }
    ~WallpaperPass() override {
        // Cancelled before the load is released, because the routine writes its result into this
        // object.
        cts.cancel();
        loading.release();
    }

    void execute(const PassTarget& target) override {
        Material* material = loaded ? loaded : feature.settings.wallPaperFallbackMaterial.get();
        if (!material) return;
        const Rect safe = feature.GetSafeArea();
        material->set("_SafeArea", corners(relative(safe)));
        // An area 1440 wide with a design width of 1920 gives 0.75.
        material->set("_PixelRate", safe.width / feature.settings.designResolution.x);
        Passes::drawOver(target.colour, *material);
    }

private:
    Routine LoadAsync() { loaded = co_await AssetLoadUtil::LoadAssetAsync_Qarn<Material>(loading, cts); }

    const Feature& feature;
    AssetLoad loading;
    Cancellation cts;
    Material* loaded = nullptr;
};

}

float Feature::BlurSettings::GetOffset(int index) const {
    return index >= 0 && size_t(index) < offsets.size() ? offsets[size_t(index)] : 0;
}

// passId is the position among all designs, not among the visible ones. If the second of three is
// hidden, the ids are 0 and 2, and GetPassIndex(2) gives 1.
Feature::SelectablePassList::SelectablePassList(const std::vector<PassSettings>& passList) {
    for (size_t i = 0; i < passList.size(); ++i)
        if (passList[i].visible) list.push_back({int(i), passList[i].lineId});
}

Feature::SelectablePass Feature::SelectablePassList::Get(int index) const {
    if (list.empty()) return {};
    return list[index >= 0 && size_t(index) < list.size() ? size_t(index) : 0];
}

// An id that is hidden or unknown gives 0, the first entry.
int Feature::SelectablePassList::GetPassIndex(int passId) const {
    const auto found = std::ranges::find(list, passId, &SelectablePass::passId);
    return found == list.end() ? 0 : int(found - list.begin());
}

Rect Feature::Settings::CalcPlyableRect(float targetAspect) const {
    return ScreenUtil::CalcPlyableRect(targetAspect, centeringMode, VekScreen::safeArea());
}

const Feature::SelectablePassList& Feature::Settings::selectablePassList() const {
    // Built at the first call and then kept, so later changes of passList don't show up here.
    if (!selectable) selectable.emplace(passList);
    return *selectable;
}

Rect Feature::GetSafeArea() const {
    const Rect usable = VekScreen::safeArea();
    const float own = usable.width / usable.height;
    // Blends the aspect ratios, not the rectangles: between 2.22 for a usable area of 2400 x 1080
    // and 1.78 for the design, a safeRate of 0.5 gives 2.0.
    return settings.CalcPlyableRect(own + (settings.aspect() - own) * clamp01(Settings::safeRate));
}

float Feature::CalcRectScale(Rect rect, Vector2 screenSize) {
    const auto scale = [](float start, float length, float screen) {
        // The wider margin decides, since the enlargement is around the middle. An area 1440 wide
        // at x = 0 on a width of 1920 needs (720 + 480) / 720 = 1.67.
        return (length / 2 + std::max(start, screen - (start + length))) / (length / 2);
    };
    return std::max(scale(rect.x, rect.width, screenSize.x), scale(rect.y, rect.height, screenSize.y));
}

void Feature::CreatePassIfNeeded() {
    const std::vector<PassSettings>& designs = settings.passList;
    if (settings.passIndex == selectedIndex || designs.empty()) return;
    // Remembers the index as it was set, before it is limited to the list. Otherwise an index
    // beyond the end would create a new pass at each call.
    selectedIndex = settings.passIndex;
    const PassSettings& design = designs[std::min(size_t(std::max(selectedIndex, 0)), designs.size() - 1)];
    if (design.passType == PassType::Wallpaper)
        pass = std::make_unique<WallpaperPass>(*this, design.wallpaper.material);
    else
        pass = std::make_unique<SafeAreaFillerPass>(*this, design.blur);
}

void Feature::addPasses(const PassTarget& /*target*/, std::vector<Pass*>& passes) {
    CreatePassIfNeeded();
    const Vek::MainCamera* camera = Vek::KickStarter::mainCamera();
    if (camera && RoomFade::ShowsLastRoom(*camera)) return;
    // A scale of 1 means that the area reaches all edges and there is nothing to fill.
    if (pass && CalcRectScale(GetSafeArea(), VekScreen::size()) > 1) passes.push_back(pass.get());
}

/// Fades must also cover a blurred border, as it would show what they hide. A wallpaper isn't faded.
void Feature::setUpPasses(const PassTarget& /*target*/) {
    Vek::KickStarter::settingsManager().fadeFillArea =
        dynamic_cast<WallpaperPass*>(pass.get()) ? Vek::FadeFillArea::PlayableArea : Vek::FadeFillArea::Full;
}

}
