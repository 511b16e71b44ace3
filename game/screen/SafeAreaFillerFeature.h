#pragma once
#include <optional>

#include "engine/picture/Feature.h"
#include "vekworks/managers/SettingsManager.h"

namespace Qarn::SafeAreas {

/// Fills the area beside the playable one with one of several designs: the picture itself, enlarged and blurred, or
/// a wallpaper.
class SafeAreaFillerFeature : public Engine::Feature {
public:
    OBJECT_CLASS(SafeAreaFillerFeature)
    INNER_ENUMERATION(PassType, Blur, Wallpaper)
    INNER_ENUMERATION(FilterMode, Point, Bilinear)

    struct BlurSettings {
        FIELD(Engine::Colour, color, 0, 0, 0, 0);  // blended in by its alpha
        FIELD(float, grayStrength, 0);
        FIELD(int, downSample, 3);
        FIELD(int, blurCount, 5);
        FIELD(std::vector<float>, offsets, 0.5f, 1.5f, 2.5f, 2.5f, 3.5f);  // of each pass, in pixels
        FIELD(FilterMode, filterMode, FilterMode::Point);                  // of the textures between the passes
        float GetOffset(int index) const;
    };
    struct WallpaperSetting {
        FIELD(std::string, material);  // an address; loaded once it is chosen
    };
    struct PassSettings {
        FIELD(std::string, name);
        FIELD(bool, visible);  // whether players can choose it,
        FIELD(int, lineId);    // and the line with its name
        FIELD(PassType, passType, PassType::Blur);
        FIELD(BlurSettings, blur);
        FIELD(WallpaperSetting, wallpaper);
    };

    struct SelectablePass {
        int passId = 0, lineId = 0;
    };
    /// The designs that players can choose, in the order of the option.
    class SelectablePassList {
    public:
        explicit SelectablePassList(const std::vector<PassSettings>& passList);
        const std::vector<SelectablePass>& List() const { return list; }
        SelectablePass Get(int index) const;  // the first one if the index is out of range
        int GetPassIndex(int passId) const;

    private:
        std::vector<SelectablePass> list;
    };

    struct Settings {
        static inline float safeRate = 1;  // 0: the whole safe area, 1: the design's aspect ratio
        static inline float alpha = 1;     // of the border

        FIELD(Engine::Ref<Engine::Shader>, shaderMain);                   // combines the picture and its border
        FIELD(Engine::Ref<Engine::Shader>, shaderBlur);                   // one blur pass
        FIELD(Engine::Ref<Engine::Material>, wallPaperFallbackMaterial);  // used until the wallpaper is loaded
        FIELD(Engine::Vector2, designResolution, 1920, 1080);
        FIELD(std::vector<PassSettings>, passList);

        Vek::PlayableScreenCenteringMode centeringMode = Vek::PlayableScreenCenteringMode::ScreenCenter;
        int passIndex = 0;  // index into the list of all designs

        float aspect() const { return designResolution.x / designResolution.y; }
        Engine::Rect CalcPlyableRect(float targetAspect) const;
        Engine::Rect CalcPlyableRect() const { return CalcPlyableRect(aspect()); }
        const SelectablePassList& selectablePassList() const;

    private:
        mutable std::optional<SelectablePassList> selectable;
    };
    FIELD(Settings, settings);

    static inline Engine::Ref<SafeAreaFillerFeature> lastCreated_g;

    /// The area that the border currently leaves free.
    Engine::Rect GetSafeArea() const;
    /// The scale at which that area would cover the screen.
    static float CalcRectScale(Engine::Rect rect, Engine::Vector2 screenSize);

    void onCreated() override { lastCreated_g = this; }
    void addPasses(const Engine::PassTarget& target, std::vector<Engine::Pass*>& passes) override;
    void setUpPasses(const Engine::PassTarget& target) override;

private:
    void CreatePassIfNeeded();

    std::unique_ptr<Engine::Pass> pass;
    int selectedIndex = -1;
};

}
