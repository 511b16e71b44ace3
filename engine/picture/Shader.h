#pragma once
#include <variant>

#include "engine/picture/Texture.h"

namespace Engine {

/// Named values that a shader reads: numbers, colours and other vectors, textures.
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

template <>
struct ValueText<ShaderValues> {  // {"_Amount": 0.5, "_Tint": "#ff8800", "_Area": [0, 0, 1, 1], "_Noise":
                                  // "pictures/noise"}
    static bool read(ShaderValues& to, const Json& from, Reader& reader);
};

/// How a material colours its pixels: a fragment shader, in a file ending in .frag or built in (see Shaders.cpp).
/// Its main() writes a premultiplied colour into `result`; less alpha than colour adds light. It is given
///     vec2 uv, vec4 colour        of this pixel, the colour premultiplied
///     sampler2D picture           the painted texture, premultiplied
///     vec4 pictureSize            (1 / width, 1 / height, width, height)
///     float time                  scaled seconds
/// Its further uniforms are filled by name from the material, else from the globals. Keywords are #defined.
class Shader : public Asset {
public:
    OBJECT_CLASS(Shader)

    Shader() = default;
    explicit Shader(std::string_view source) : source(source) {}
    ~Shader() override;

    /// A built-in one by name, or one by address; Plain, with a warning, if there is none.
    static Shader& find(std::string_view name);
    static ShaderValues& globals();

    void decode(const std::string& file) override;

    // For drawing alone.
    static void end();
    static void releaseCompiler();  // megabytes, and slow to begin again
    struct Program {
        unsigned handle = 0;
        struct Uniform {
            std::string name;
            int location;
            int unit;  // of a texture, else -1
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
