#include "engine/picture/Material.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/frame/Time.h"
#include "engine/picture/GraphicsDevice.h"

namespace Engine {

bool ValueText<ShaderChoice>::read(ShaderChoice& to, const Json& from, Reader&) {
    if (!from.is_string()) return false;
    to.shader = &Shader::find(from.get_ref<const std::string&>());
    return true;
}

float Material::number(std::string_view name) const {
    const auto* value = values.find(name);
    const float* number = value ? std::get_if<float>(value) : nullptr;
    return number ? *number : 0;
}

Vector4 Material::vector(std::string_view name) const {
    const auto* value = values.find(name);
    const Vector4* vector = value ? std::get_if<Vector4>(value) : nullptr;
    return vector ? *vector : Vector4(0);
}

Colour Material::colour(std::string_view name) const {
    const Vector4 value = vector(name);
    return {value.x, value.y, value.z, value.w};
}

Texture* Material::texture(std::string_view name) const {
    const auto* value = values.find(name);
    const Ref<Texture>* texture = value ? std::get_if<Ref<Texture>>(value) : nullptr;
    return texture ? texture->get() : nullptr;
}

bool Material::hasKeyword(std::string_view keyword) const {
    return std::ranges::find(keywords, keyword) != keywords.end();
}

void Material::setKeyword(std::string_view keyword, bool on) {
    if (on == hasKeyword(keyword)) return;
    if (on)
        keywords.emplace_back(keyword);
    else
        std::erase(keywords, keyword);
    std::ranges::sort(keywords);  // the same set gives the same program, in any order
}

const Shader::Program& Material::program() const {
    return (shader.shader ? *shader.shader : Shader::find("Plain")).program(keywords);
}

void Material::use(const Texture& picture) const {
    const Shader::Program& program = this->program();
    glUseProgram(program.handle);
    for (const auto& uniform : program.uniforms) {
        if (uniform.name == "picture") {
            glActiveTexture(GL_TEXTURE0);
            glBindTexture(GL_TEXTURE_2D, picture.handle());
            continue;
        }
        if (uniform.name == "pictureSize") {
            const float width = float(picture.width()), height = float(picture.height());
            glUniform4f(uniform.location, 1 / width, 1 / height, width, height);
            continue;
        }
        if (uniform.name == "time") {
            glUniform1f(uniform.location, float(Time::now()));
            continue;
        }
        if (uniform.name == "tint") {
            glUniform4f(uniform.location, tint.r * tint.a, tint.g * tint.a, tint.b * tint.a, tint.a);
            continue;
        }
        const ShaderValues::Value* value = values.find(uniform.name);
        if (!value) value = Shader::globals().find(uniform.name);
        if (uniform.type == GL_SAMPLER_2D) {
            const Ref<Texture>* texture = value ? std::get_if<Ref<Texture>>(value) : nullptr;
            glActiveTexture(GL_TEXTURE0 + unsigned(uniform.unit));
            glBindTexture(GL_TEXTURE_2D,
                          texture && *texture ? (*texture)->handle() : GraphicsDevice::white().handle());
        } else if (uniform.type == GL_FLOAT) {
            const float* number = value ? std::get_if<float>(value) : nullptr;
            glUniform1f(uniform.location, number ? *number : 0);
        } else {
            const Vector4* found = value ? std::get_if<Vector4>(value) : nullptr;
            const Vector4 vector = found ? *found : Vector4(0);
            if (uniform.type == GL_FLOAT_VEC2) glUniform2f(uniform.location, vector.x, vector.y);
            if (uniform.type == GL_FLOAT_VEC3) glUniform3f(uniform.location, vector.x, vector.y, vector.z);
            if (uniform.type == GL_FLOAT_VEC4)
                glUniform4f(uniform.location, vector.x, vector.y, vector.z, vector.w);
        }
    }
}

Material& UsesMaterial::ownMaterial() {
    if (!own) own.reset(material ? Assets::copyOf(*material) : new Material);
    return *own;
}

}
