#pragma once
#include <functional>

#include "engine/frame/Routine.h"
#include "engine/ui/Label.h"
#include "game/online/ErrorCode.h"

namespace Qarn::ErrorDialogs {

/// Shows errors to the player: the menu "Error", whose canvas is loaded only when needed. Its texts are speech
/// lines with a token for the error number.
class ErrorDialogManager : public Engine::Component {
public:
    COMPONENT(ErrorDialogManager)
    FIELD(std::vector<Engine::Ref<Engine::Label>>, titleTexts);
    FIELD(std::vector<Engine::Ref<Engine::Label>>, bodyTexts);

    /// Shows the dialog. Once the player has closed it, calls `act`, unless that is empty. Further errors are ignored
    /// while it is open. `nestCount` has no effect.
    static Engine::Routine Show(ErrorCode systemErrorCode, int nestCount, std::function<void()> act);
    static void ShowToReset(ErrorCode systemErrorCode);  // returns to the logo afterwards
    static void ShowToQuit(ErrorCode systemErrorCode);

    void SetTitleText(const std::string& text);
    void SetBodyText(const std::string& text);
    static void SetText(Engine::Label* t, const std::string& text);
    static std::string GetTranslation(int lineId);

private:
    void Write(ErrorCode systemErrorCode);

    inline static bool isActive_g_ = false;
};

}
