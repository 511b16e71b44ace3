#pragma once
#include <string>

#include "engine/scene/Scenes.h"

namespace Vek {
class ActionListAsset;
}

namespace Qarn::Inputs {

/// What the device's own back key does, wherever no screen uses it itself: it leaves the game before it has begun,
/// and later leads to the title or to the options. It lies beside the GameReset that it asks.
class AndroidBackKeyBehaviour : public Engine::Component {
public:
    COMPONENT(AndroidBackKeyBehaviour)
    INNER_ENUMERATION(ActionType, None, BackToTitle, Setting, MoveTaskToBack)

    FIELD(Engine::Ref<Vek::ActionListAsset>, optionActionList_);  // for `Setting`
    FIELD(ActionType, ingameActionType_, ActionType::BackToTitle);
    FIELD(int, toastLineId_);         // says that a second press leaves
    FIELD(float, toastDuration_, 2);  // seconds in which it does

    /// A few words over everything, whatever screen is in front.
    struct AndroidToast {
        inline static Engine::Ref<Engine::SceneObject> toast_g_;
        static void Show(const std::string& text);
        static void Cancel();
    };
    struct AndroidUtil {
        static void MoveTaskToBack();
    };

    /// For screens that use the same press: it does nothing else in the next two frames.
    static void Block() { restBlockFrameCount_g_ = 2; }
    static bool IsBlocked() { return restBlockFrameCount_g_ > 0; }

    ActionType canMoveTaskToBack() const;  // what a press would do now
    void DoAction(ActionType mode);
    /// That of the input which is on besides "Default", else "Default".
    std::string GetCurrentCategory() const;
    template <class T>
    static bool CheckComponent() {
        return Engine::Scenes::findFirst<T>();
    }

    void onStart() override;
    void onAfterFrame() override;

private:
    void BackToTitle();
    void OpenOptions();
    void Warn(const std::string& message);

    float toastRestTime_ = 0;
    inline static int restBlockFrameCount_g_ = 0;
};

}
