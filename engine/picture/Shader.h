#pragma once
#include <variant>

#include "engine/picture/Texture.h"

namespace Engine {

/// Named shader values: numbers, vectors such as colours, and textures.
class ShaderValues {
public:
    using Value = std::variant<float, Vector4, Ref<Texture>>;

    void set(std::string_view name, Value value);
    const Value* find(std::string_view name) const;

private:
    friend struct ValueText<ShaderValues>;
    struct Entry {
        std::string name;
        Value value;
    };
    std::vector<Entry> entries;
};

/// {"_Amount": 0.5, "_Tint": "#ff8800", "_Area": [0, 0, 1, 1], "_Noise": "pictures/noise"}
template <>
struct ValueText<ShaderValues> {
    static bool read(ShaderValues& to, const Json& from, Reader& reader);
};
extern template const FieldType* typeOf<ShaderValues>();

/// A fragment shader, in a .frag file or built in (see Shaders.cpp). Its main() writes a premultiplied colour to
/// `result`; with less alpha than colour it adds light. It can use
///     vec2 uv, vec4 colour        of this pixel; the colour is premultiplied
///     sampler2D picture           the texture that is drawn, premultiplied
///     vec4 pictureSize            (1 / width, 1 / height, width, height)
///     float time                  scaled seconds
/// Other uniforms get their values by name from the material, or else from globals(). Keywords are #defined.
class Shader : public Asset {
public:
    OBJECT_CLASS(Shader)

    Shader() = default;
    explicit Shader(std::string_view source) : source(source) {}
    ~Shader() override;

    /// Finds a built-in shader by name or any by address. If there is none, logs a warning and returns Plain.
    static Shader& find(std::string_view name);
    static ShaderValues& globals();

    void decode(const std::string& file) override;

    // For drawing code only.
    static void end();
    static void releaseCompiler();  // frees megabytes, but the next compilation starts slowly
    struct Program {
        unsigned handle = 0;
        struct Uniform {
            std::string name;
            int location;
            int unit;  // for a texture, else -1
            unsigned type;
        };
        std::vector<Uniform> uniforms;
    };
    const Program& program(const std::vector<std::string>& keywords = {});

private:
    struct Variant {
        std::vector<std::string> keywords;
        Program program;
    };
    std::string source;
    std::vector<Variant> variants;
};

}
