#pragma once
#include <string>

#include "engine/files/Assets.h"
#include "engine/scene/Scenes.h"

namespace Engine {

/// An object with its children, stored as an asset to make copies of: {"class": "Template", "object": {…}}.
class Template : public Asset {
public:
    OBJECT_CLASS(Template)
    Template() = default;
    explicit Template(std::string file) : file(std::move(file)) {}  // is read when first needed
    ~Template() override;

    /// Whether the file is a template. Those begin with their class, so the rest needn't be parsed to find out.
    static bool isIn(const std::string& file);

    bool isWaiting() const { return !file.empty(); }
    void need() const;        // reads it if that hasn't happened yet
    bool isComplete() const;  // false while it is being read
    bool hasObject() const;   // false only while it is being read, until the template that it is made from is
    const SceneObject& object() const;
    SceneObject& make(SceneObject* parent = nullptr) const { return SceneObject::copy(object(), parent); }

    void read(Reader& reader, const Json& from) override;
    bool isUsed() const override;

private:
    void readFile();

    std::string file;  // until it has been read
    Scene objects;     // never loaded, so its objects get no callbacks
    bool complete = false;
};

}
