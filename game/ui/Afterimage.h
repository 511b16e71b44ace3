#pragma once
#include <string>

#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"

/// How a screen looked before it closed: a darker copy that stays behind a remark about it. It goes once nobody speaks,
/// and when the people who do are shown.
class Afterimage : public Engine::Component {
public:
    COMPONENT(Afterimage)
    static Afterimage& Of(const Engine::SceneObject& screen, const Engine::SceneObject& without);
    Engine::SceneObject* CopyOf(const Engine::SceneObject& part) const;
    /// Call it when the screen is back in its place. It gets light again.
    void GiveWay();

    void onFrame() override;

private:
    std::string screenPath;
    Engine::Ref<Engine::Image> night;
    float silence = 0;  // seconds
    Engine::Tween leaving;
};
