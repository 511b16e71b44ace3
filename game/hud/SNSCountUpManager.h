#pragma once
#include "engine/motion/Ease.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"

/// Shows how many finds of its quest there are on the screen of the network, and how many of them the player has. It
/// flashes when a find has been shown and there is one more.
class SNSCountUpManager : public Engine::Component {
public:
    COMPONENT(SNSCountUpManager)
    FIELD(Engine::Ref<Engine::Label>, totalCountText);
    FIELD(Engine::Ref<Engine::Label>, currentCountText);
    FIELD(int, objectiveIDProperty, 2);  // of items: their quest,
    FIELD(int, enabledProperty, 11);     // and whether they count towards it
    FIELD(Engine::Ref<Engine::Image>, backgroundImage);
    FIELD(float, duration);
    FIELD(Engine::Ease, ease, Engine::Ease::Linear);  // of the colour
    FIELD(Engine::Ease, textEase, Engine::Ease::Linear);
    FIELD(Engine::Colour, targetColor);
    FIELD(Engine::Colour, originalColor);
    FIELD(float, targetSize);
    FIELD(float, originalSize);

    int lastCount = 0;

    /// Whoever has shown a find tells the one in the scene, if there is one.
    static void Tell();
    Engine::Routine AfterUpdate();
    void onStart() override;

private:
    int total() const;
    int current() const;
    void write(int now) const;
    Engine::Routine PlayCountUpEffect();

    int currentObjectiveID = -1;
};
