#pragma once
#include "engine/ui/CanvasGroup.h"

/// Reveals a legend: first its name turns into view, then its picture.
class MireloreEffect : public Engine::Component {
public:
    COMPONENT(MireloreEffect)
    FIELD(Engine::Ref<Engine::CanvasGroup>, ostra_name);
    FIELD(Engine::Ref<Engine::CanvasGroup>, ostra_name_img);

    void ViewName();

private:
    void ViewPicture();
};
