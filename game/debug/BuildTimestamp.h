#pragma once
#include "engine/files/Assets.h"
#include "engine/scene/Component.h"

struct Revision {
    static constexpr int NUMBER = 6592;
    static const std::string name_g;  // "release_", the build time as 14 digits, "_rev_" and the revision
};

namespace BuildTimestampDisplay {

/// When the game was built, in UTC.
class BuildTimestamp : public Engine::Asset {
public:
    OBJECT_CLASS(BuildTimestamp)
    FIELD(int, UtcYear);
    FIELD(int, UtcMonth);
    FIELD(int, UtcDay);
    FIELD(int, UtcHour);
    FIELD(int, UtcMinute);
    FIELD(int, UtcSecond);

    std::string ToString() const;
    /// Takes a pattern as described in Engine::Date.
    std::string ToString(const std::string& format, double utcOffsetHours) const;
};

/// Shows it in the text of its object.
class BuildTimestampDisplay : public Engine::Component {
public:
    COMPONENT(BuildTimestampDisplay)
    FIELD(Engine::Ref<BuildTimestamp>, _buildTimestamp);
    FIELD(std::string, _format, "yyyy/MM/dd HH:mm:ss");
    FIELD(float, _utcOffsetHours, 0);

    void onStart() override;
};

}

/// Shows the game's version in the label of its object.
class BuildVersion : public Engine::Component {
public:
    COMPONENT(BuildVersion)
    void onStart() override;
};
