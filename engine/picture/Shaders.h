#pragma once
#include <span>

namespace Engine {

struct BuiltInShader {
    const char* name;
    const char* source;
};
extern const std::span<const BuiltInShader> builtInShaders;

extern const char* const vertexShader;
extern const char* const shaderBeginning;  // goes before every fragment shader

}
