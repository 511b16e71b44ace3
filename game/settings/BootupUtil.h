#pragma once

namespace Qarn::Bootup {

struct BootupUtil {
    /// 60 frames per second, or vsync if the display isn't faster than that.
    static void setTargetFrameRate();
};

}
