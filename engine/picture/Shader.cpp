#include "engine/picture/Shader.h"

#include <GLES3/gl3.h>

#include <memory>
#include <nlohmann/json.hpp>
#include <utility>

#include "engine/core/Log.h"
#include "engine/core/Reader.h"
#include "engine/files/Files.h"
#include "engine/picture/Shaders.h"
#include "engine/platform/Window.h"

namespace Engine {

// ---- Values

void ShaderValues::set(std::string_view name, Value value) {
    for (Entry& entry : entries)
        if (entry.name == name) {
            entry.value = std::move(value);
            return;
        }
    entries.push_back({std::string(name), std::move(value)});
}

const ShaderValues::Value* ShaderValues::find(std::string_view name) const {
    for (const Entry& entry : entries)
        if (entry.name == name) return &entry.value;
    return nullptr;
}

bool ValueText<ShaderValues>::read(ShaderValues& to, const Json& from, Reader& reader) {
    if (!from.is_object()) return false;
    to.entries.clear();
    // Pointers to the textures are kept until they are resolved, so the list must not reallocate.
    to.entries.reserve(from.size());
    for (const auto& [name, value] : from.items()) {
        const Reader::Place place(reader, name);
        if (value.is_number()) {
            to.set(name, value.get<float>());
        } else if (value.is_string() && !value.get_ref<const std::string&>().starts_with('#')) {
            to.set(name, Ref<Texture>());
            reader.read(&std::get<Ref<Texture>>(to.entries.back().value), *typeOf<Ref<Texture>>(), value);
        } else if (value.is_array() && value.size() == 4) {
            Vector4 vector{};
            reader.read(&vector, *typeOf<Vector4>(), value);
            to.set(name, vector);
        } else {
            Colour colour;
            reader.read(&colour, *typeOf<Colour>(), value);
            to.set(name, Vector4(colour.r, colour.g, colour.b, colour.a));
        }
    }
    return true;
}

// ---- Shader

namespace {

std::vector<std::unique_ptr<Shader>> builtIn;  // created when first used
bool hasCompiled = false;                      // since the compiler was released

/// Returns the error, "" on success.
std::string compile(unsigned shader, const std::string& source) {
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (good) return {};
    char message[2000] = "";
    glGetShaderInfoLog(shader, sizeof message, nullptr, message);
    return message[0] ? message : "it does not compile";
}

std::string link(unsigned program, const std::string& fragmentSource) {
    const unsigned vertex = glCreateShader(GL_VERTEX_SHADER), fragment = glCreateShader(GL_FRAGMENT_SHADER);
    std::string fault = compile(vertex, vertexShader);
    if (fault.empty()) fault = compile(fragment, fragmentSource);
    if (fault.empty()) {
        glAttachShader(program, vertex);
        glAttachShader(program, fragment);
        glLinkProgram(program);
        GLint good = 0;
        glGetProgramiv(program, GL_LINK_STATUS, &good);
        if (!good) fault = "it does not link";
        glDetachShader(program, vertex);  // so that a second attempt can attach another one
        glDetachShader(program, fragment);
    }
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    hasCompiled = true;
    return fault;
}

void listUniforms(Shader::Program& program) {
    GLint count = 0;
    glGetProgramiv(program.handle, GL_ACTIVE_UNIFORMS, &count);
    glUseProgram(program.handle);
    int unit = 1;  // unit 0 is for the painted picture
    for (GLint at = 0; at < count; ++at) {
        char name[128];
        GLint size;
        GLenum type;
        glGetActiveUniform(program.handle, static_cast<GLuint>(at), sizeof name, nullptr, &size, &type, name);
        Shader::Program::Uniform uniform{name, glGetUniformLocation(program.handle, name), -1, type};
        if (type == GL_SAMPLER_2D) {
            uniform.unit = uniform.name == "picture" ? 0 : unit++;
            glUniform1i(uniform.location, uniform.unit);
        }
        program.uniforms.push_back(std::move(uniform));
    }
}

}

Shader::~Shader() {
    if (!Window::isOpen()) return;
    for (const Variant& variant : variants) glDeleteProgram(variant.program.handle);
}

Shader& Shader::find(std::string_view name) {
    if (builtIn.empty())
        for (const BuiltInShader& shader : builtInShaders)
            builtIn.push_back(std::make_unique<Shader>(shader.source));
    for (size_t at = 0; at < builtIn.size(); ++at)
        if (name == builtInShaders[at].name) return *builtIn[at];
    Shader* shader = Assets::load<Shader>(name);
    return shader ? *shader : *builtIn.front();
}

void Shader::end() {
    builtIn.clear();
    globals() = {};
}

void Shader::releaseCompiler() {
    if (std::exchange(hasCompiled, false)) glReleaseShaderCompiler();
}

ShaderValues& Shader::globals() {
    static ShaderValues values;
    return values;
}

void Shader::decode(const std::string& file) {
    const auto text = Files::readPath(file);
    if (!text) throw std::runtime_error("it cannot be read");
    source = *text;
}

const Shader::Program& Shader::program(const std::vector<std::string>& keywords) {
    for (const Variant& variant : variants)
        if (variant.keywords == keywords) return variant.program;
    std::string whole = "#version 300 es\n";
    for (const std::string& keyword : keywords) whole += "#define " + keyword + "\n";
    whole += shaderBeginning;
    whole += "#line 1\n" + source;

    Program program{.handle = glCreateProgram()};
    const std::string fault = link(program.handle, whole);
    if (!fault.empty()) {
        Log::warning("The shader \"" + address() + "\" is not usable: " + fault);
        link(program.handle, "#version 300 es\n" + std::string(shaderBeginning) + builtInShaders[0].source);
    }
    listUniforms(program);
    variants.push_back({keywords, std::move(program)});
    return variants.back().program;
}

}
