#pragma once
#include <string>
#include <vector>

#include "engine/motion/Curve.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/core/Registered.h"

namespace Vek {

class FollowSortingMap;

ENUMERATION(SortingMapType, SortingLayer, OrderInLayer)
ENUMERATION(SortingMapScaleType, Linear, AnimationCurve)

/// A strip of ground that reaches back to some depth. All who stand in it have the same place in the picture.
class SortingArea {
public:
    SortingArea() = default;
    SortingArea(float z, int order);
    /// Between two others.
    SortingArea(const SortingArea& area1, const SortingArea& area2);
    static SortingArea After(const SortingArea& lastArea);

    FIELD(float, z);  // how far from the map's own place it reaches
    FIELD(int, order);
    FIELD(std::string, layer);
    FIELD(int, scale, 100);        // percent, at its far end
    FIELD(Engine::Colour, color);  // for authors alone; each new one gets its own
};

/// Says which figure stands before which, how large it is and how fast it goes, by where it stands. The map's own
/// place is the front; its object's forward axis points to the back, in a flat scene up the picture.
class SortingMap : public Registered<SortingMap> {
public:
    COMPONENT(SortingMap)

    FIELD(bool, affectSorting, true);
    FIELD(SortingMapType, mapType, SortingMapType::OrderInLayer);
    FIELD(std::vector<SortingArea>, sortingAreas);  // from the front to the back
    FIELD(bool, affectScale);
    FIELD(bool, affectSpeed, true);
    FIELD(int, originScale, 100);  // percent, at the front
    FIELD(SortingMapScaleType, sortingMapScaleType, SortingMapScaleType::Linear);
    /// The scale, 1 for 100 percent, from the front (0) to the back (1).
    FIELD(Engine::Curve, scalingAnimationCurve);

    float GetScale(Engine::Vector3 position) const;  // percent
    /// The one that a place lies in; beyond all, the last. None without any.
    const SortingArea* GetArea(Engine::Vector3 position) const;
    Engine::Vector3 GetAreaPosition(int index) const;
    /// Even steps from the front to the last area's scale.
    void SetInBetweenScales();
    /// Those who share an area are moved apart a little in depth, so that the lower one on the screen is in front.
    void UpdateSimilarFollowers();

private:
    float DepthOf(Engine::Vector3 position) const;

    std::vector<FollowSortingMap*> sharing;  // kept for its memory alone
};

}
