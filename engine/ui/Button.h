#pragma once
#include "engine/frame/Event.h"
#include "engine/scene/Call.h"
#include "engine/ui/Selectable.h"

namespace Engine {

class Button : public Selectable, public ClickTarget, public SubmitTarget {
public:
    COMPONENT(Button)
    FIELD(std::vector<Call>, calls);  // called at each click

    Event<> onClick;
    inline static Event<> onAnyClick;  // of toggles too; raised after the click has taken effect

    /// Acts as if it had been clicked, even while it is hidden or switched off.
    void click();

    void onPointerClick(PointerEvent& event) override;
    void onSubmit() override;
};

}
