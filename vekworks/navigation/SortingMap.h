#pragma once
#include <string>
#include <vector>

#include "engine/core/Curve.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/core/Registered.h"

namespace Vek {

class FollowSortingMap;

ENUMERATION(SortingMapType, SortingLayer, OrderInLayer)
ENUMERATION(SortingMapScaleType, Linear, AnimationCurve)

/// A strip of ground between two depths. Everyone standing in it has the same sorting order.
class SortingArea {
public:
    SortingArea() = default;
    SortingArea(float z, int order);
    /// An area between two others.
    SortingArea(const SortingArea& area1, const SortingArea& area2);
    static SortingArea After(const SortingArea& lastArea);

    FIELD(float, z);  // how far from the map's own place it reaches
    FIELD(int, order);
    FIELD(std::string, layer);
    FIELD(int, scale, 100);        // percent, at the far end
    FIELD(Engine::Colour, color);  // for authoring tools; each new area gets a different one
};

/// Determines characters' sorting order, size and speed from their position. The map's own position is the front.
/// Its forward axis points to the back; in a 2D scene, that is up.
class SortingMap : public Registered<SortingMap> {
public:
    COMPONENT(SortingMap)

    FIELD(bool, affectSorting, true);
    FIELD(SortingMapType, mapType, SortingMapType::OrderInLayer);
    FIELD(std::vector<SortingArea>, sortingAreas);  // from front to back
    FIELD(bool, affectScale);
    FIELD(bool, affectSpeed, true);
    FIELD(int, originScale, 100);  // percent, at the front
    FIELD(SortingMapScaleType, sortingMapScaleType, SortingMapScaleType::Linear);
    /// The scale, with 1 for 100 percent, from the front (0) to the back (1).
    FIELD(Engine::Curve, scalingAnimationCurve);

    float GetScale(Engine::Vector3 position) const;  // in percent
    /// The area that contains the position, or the last one if it is beyond all of them. Null if there are no
    /// areas.
    const SortingArea* GetArea(Engine::Vector3 position) const;
    Engine::Vector3 GetAreaPosition(int index) const;
    /// Interpolates the scales evenly from the front to the last area.
    void SetInBetweenScales();
    /// Adjusts the depth of characters in the same area slightly, so that the one lower on the screen is in front.
    void UpdateSimilarFollowers();

private:
    float DepthOf(Engine::Vector3 position) const;

    std::vector<FollowSortingMap*> sharing;  // a member only to avoid allocations
};

}
