#pragma once
#include "engine/picture/Shader.h"

namespace Engine {

/// Read by name: a built-in one, or one by address.
struct ShaderChoice {
    Ref<Shader> shader;
};
template <>
struct ValueText<ShaderChoice> {
    static bool read(ShaderChoice& to, const Json& from, Reader& reader);
};

/// A shader with its values: {"class": "Material", "shader": "Dissolve", "values": {"_Amount": 0.4}}. Shared by all
/// who refer to it; what they are when the picture is drawn counts. Assets::copyOf() gives one of its own.
class Material : public Asset {
public:
    OBJECT_CLASS(Material)

    Material() = default;
    explicit Material(Shader& shader) : shader{&shader} {}

    FIELD(Colour, tint);  // multiplies all that is shown with it; above 1 it brightens

    void set(std::string_view name, float value) { values.set(name, value); }
    void set(std::string_view name, Vector4 value) { values.set(name, value); }
    void set(std::string_view name, Colour value) { values.set(name, Vector4(value.r, value.g, value.b, value.a)); }
    void set(std::string_view name, Texture* value) { values.set(name, Ref<Texture>(value)); }
    float number(std::string_view name) const;  // 0, clear or none where nothing of that kind is set
    Vector4 vector(std::string_view name) const;
    Colour colour(std::string_view name) const;
    Texture* texture(std::string_view name) const;

    bool hasKeyword(std::string_view keyword) const;
    void setKeyword(std::string_view keyword, bool on);

    // For drawing alone.
    const Shader::Program& program() const;
    /// The next triangles show `picture` with this material.
    void use(const Texture& picture) const;

private:
    FIELD(ShaderChoice, shader);
    FIELD(std::vector<std::string>, keywords);
    FIELD(ShaderValues, values);
};

/// What a component that is drawn has its material by.
class UsesMaterial {
public:
    FIELD(Ref<Material>, material);  // shared; none shows the texture as it is

    /// This one's own copy of the material from now on.
    Material& ownMaterial();
    bool hasOwnMaterial() const { return own != nullptr; }
    /// Back to the shared one.
    void dropOwnMaterial() { own.reset(); }
    Material* materialInUse() const { return own ? own.get() : material.get(); }

private:
    std::unique_ptr<Material> own;
};

}
