#pragma once
#include <functional>

#include "engine/frame/Routine.h"
#include "engine/text/Label.h"
#include "game/online/ErrorCode.h"

namespace Qarn::ErrorDialogs {

/// The one dialog for errors that a player has to know of: the menu "Error", whose canvas is loaded for it alone.
/// Its texts are lines of the speech manager, in which a token stands for the number.
class ErrorDialogManager : public Engine::Component {
public:
    COMPONENT(ErrorDialogManager)
    FIELD(std::vector<Engine::Ref<Engine::Label>>, titleTexts);
    FIELD(std::vector<Engine::Ref<Engine::Label>>, bodyTexts);

    /// Shows it and, once the player has closed it, does what has to follow. While one is shown, any other error is
    /// passed over. `nestCount` means nothing.
    static Engine::Routine Show(ErrorCode systemErrorCode, int nestCount, std::function<void()> act);
    static void ShowToReset(ErrorCode systemErrorCode);  // to the logo
    static void ShowToQuit(ErrorCode systemErrorCode);

    void SetTitleText(const std::string& text);
    void SetBodyText(const std::string& text);
    static void SetText(Engine::Label* t, const std::string& text);
    static std::string GetTranslation(int lineId);

private:
    std::string titleText_, bodyText_;
    inline static bool isActive_g_ = false;
};

}
