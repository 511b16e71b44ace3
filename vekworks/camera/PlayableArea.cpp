/*
 * Works out which part of the safe area shows the game when the aspect ratio is limited, and the
 * bars beside it. Measure starts afresh, lets PlaceBars find the margins and derives the area and
 * the scale from them. The area is in pixels from the lower left, while the bars are kept from the
 * upper left for drawing.
 */
#include "vekworks/camera/PlayableArea.h"

#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/screen/VekScreen.h"

namespace Vek {

using Engine::Rect;
using Engine::Vector2;

// Works in both directions: on a screen 1080 high, y 100 with a height of 200 becomes 780, and 780
// becomes 100 again.
Rect PlayableArea::Inverted(Rect rect) {
    return {rect.x, float(VekScreen::height()) - rect.y - rect.height, rect.width, rect.height};
}

float PlayableArea::WantedAspect() {
    const SettingsManager& settings = KickStarter::settingsManager();
    const bool isEnforced = settings.aspectRatioEnforcement != AspectRatioEnforcement::NoneEnforced;
    return isEnforced ? settings.wantedAspectRatio : 0;
}

void PlayableArea::Measure() {
    *this = {};
    // Relies on the reset above: it returns early if no bars are needed, which would leave the old
    // ones in place.
    PlaceBars();
    const Rect safe = VekScreen::safeArea();
    const Vector2 both = lowerLeft + upperRight;
    area = {safe.x + lowerLeft.x, safe.y + lowerLeft.y, safe.width - both.x, safe.height - both.y};
    scale = {area.width / safe.width, area.height / safe.height};
}

namespace {

/// The aspect ratio of the playable area on a screen with this one.
float allowedAspect(float present) {
    const SettingsManager& settings = KickStarter::settingsManager();
    const float wanted = PlayableArea::WantedAspect();
    if (wanted <= 0) return present;
    const bool isRange = settings.aspectRatioEnforcement == AspectRatioEnforcement::Range;
    // In a range, the wanted ratio is the lower limit: with 1.33 to 1.78, a screen of 1.6 stays as
    // it is, 2.0 gets 1.78 and 1.2 gets 1.33.
    return isRange && present > wanted ? std::min(present, settings.maxAspectRatio) : wanted;
}

}

void PlayableArea::PlaceBars() {
    const Rect safe = VekScreen::safeArea();
    const float present = safe.width / safe.height, aspect = allowedAspect(present);
    if (Engine::isNear(aspect, present)) return;
    hasBars = true;
    areAtSides = present > aspect;
    const bool isCentredOnScreen =
        KickStarter::settingsManager().playableScreenCenteringMode == PlayableScreenCenteringMode::ScreenCenter;
    // The size of the lower or left border, in whole pixels like the size of the picture.
    const auto firstBar = [&](float playable, float safeStart, float safeLength, float screenLength) {
        // For 1600 playable pixels on a screen of 2400, with a safe area that starts at 100 and is
        // 2300 long, this gives 300 if centred on the screen, otherwise 350. The clamp below keeps
        // the picture inside the safe area.
        const float bar =
            isCentredOnScreen ? (screenLength - playable) / 2 - safeStart : (safeLength - playable) / 2;
        return std::clamp(std::trunc(bar), 0.0f, std::max(safeLength - playable, 0.0f));
    };
    if (areAtSides) {
        const float width = std::ceil(safe.width * aspect / present);
        const float left = firstBar(width, safe.x, safe.width, float(VekScreen::width()));
        // Takes what is left, so an odd pixel ends up here: a safe area of 1001 with 800 playable,
        // centred in it, gives 100 and 101.
        const float right = std::trunc(safe.width - left - width);
        lowerLeft = {left, 0};
        upperRight = {right, 0};
        bars[0] = Inverted({safe.x, safe.y, left, safe.height});
        bars[1] = Inverted({safe.x + left + width, safe.y, right, safe.height});
    } else {
        const float height = std::ceil(present * safe.height / aspect);
        const float lower = firstBar(height, safe.y, safe.height, float(VekScreen::height()));
        const float upper = std::trunc(safe.height - lower - height);
        lowerLeft = {0, lower};
        upperRight = {0, upper};
        bars[0] = Inverted({safe.x, safe.y + lower + height, safe.width, upper});
        bars[1] = Inverted({safe.x, safe.y, safe.width, lower});
    }
}

Rect PlayableArea::LimitMenu(Rect rect) const {
    const Rect safe = Inverted(VekScreen::safeArea()), playable = Inverted(area);
    // The rectangle comes relative to the safe area's upper left corner; from here on it is in
    // screen pixels.
    rect.x += safe.x;
    rect.y += safe.y;
    if (WantedAspect() <= 0) return rect;
    const auto limit = [](float& start, float& length, float lowest, float room) {
        // Shrinking comes first, so that the move can always make it fit: in an area from 250 to
        // 1750, a menu at 1700 that is 200 wide goes to 1550.
        length = std::min(length, room);
        start = std::max(std::min(start, lowest + room - length), lowest);
    };
    if (areAtSides)
        limit(rect.x, rect.width, playable.x, playable.width);
    else
        limit(rect.y, rect.height, playable.y, playable.height);
    return rect;
}

}
