#pragma once
#include "engine/picture/Feature.h"

/// Blurs the room while people talk in front of it, or a menu covers it: the pictures of all cameras with
/// `postProcessing`. TalkShade and MenuNight say how much.
class TalkBlur : public Engine::Feature {
public:
    OBJECT_CLASS(TalkBlur)
    FIELD(int, height, 180);                    // of the blurred picture, in pixels
    FIELD(std::vector<float>, radii, 1, 1.5f);  // of the steps, in such pixels

    static inline float strength = 0;  // 0 to 1, behind a talk

    /// Behind a menu, for this frame. The strongest one counts.
    static void Cover(float strength);

    void addPasses(const Engine::PassTarget& target, std::vector<Engine::Pass*>& passes) override;

private:
    class Blurring : public Engine::Pass {
    public:
        explicit Blurring(const TalkBlur& settings) : settings(settings) {}
        void execute(const Engine::PassTarget& target) override;

    private:
        const TalkBlur& settings;
        std::unique_ptr<Engine::RenderTexture> small[2];
        std::optional<Engine::Material> step;
        Engine::Material thin;
    };
    Blurring blurring{*this};
};
