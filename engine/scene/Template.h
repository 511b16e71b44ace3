#pragma once
#include "engine/files/Assets.h"
#include "engine/scene/Scenes.h"

namespace Engine {

/// An object with its children, stored as an asset to make copies of: {"class": "Template", "object": {…}}. It is made
/// from its file when it is first needed.
class Template : public Asset {
public:
    OBJECT_CLASS(Template)
    ~Template() override;

    /// Whether the file is a template, without loading it.
    static bool isIn(const std::string& file);

    bool isWaiting() const { return stage == Stage::InFile; }
    bool isBeingMade() const { return stage == Stage::BeingMade; }  // by a call that is still going on
    const SceneObject& object() const;
    SceneObject& make(SceneObject* parent = nullptr) const { return SceneObject::copy(object(), parent); }

    void read(Reader& reader, const Json& from) override;
    Object* meantBy(const Class& target) override;
    bool isUsed() const override;

    /// Makes the object of one that has been loaded. The loop calls it once a frame, after the first picture is shown. So the
    /// game starts without delay, no menu takes long to open, and mistakes in templates are still reported soon.
    static void step();

private:
    void makeObject();

    enum class Stage : uint8_t { InFile, BeingMade, Made } stage = Stage::InFile;
    Scene objects;  // never loaded, so its objects get no callbacks
};

}
