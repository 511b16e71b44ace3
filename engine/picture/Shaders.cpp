#include "engine/picture/Shaders.h"

namespace Engine {

const char* const vertexShader = R"(#version 300 es
layout(location = 0) in vec4 cornerPosition;
layout(location = 1) in vec2 cornerUv;
layout(location = 2) in vec4 cornerColour;
uniform vec4 tint;
out vec2 uv;
out vec4 colour;
void main() {
    gl_Position = cornerPosition;
    uv = cornerUv;
    colour = cornerColour * tint;
}
)";

const char* const shaderBeginning = R"(
precision highp float;
in vec2 uv;
in vec4 colour;
uniform sampler2D picture;
uniform vec4 pictureSize;
uniform float time;
out vec4 result;
)";

static const BuiltInShader shaders[] = {
    {"Plain", R"(
void main() { result = texture(picture, uv) * colour; }
)"},

    // Transparent at the heights in x and y, and whole from z pixels inside them
    {"Fading", R"(
uniform vec3 _Fade;
void main() {
    vec2 inside = clamp(vec2(gl_FragCoord.y - _Fade.x, _Fade.y - gl_FragCoord.y) / _Fade.z, 0.0, 1.0);
    result = texture(picture, uv) * colour * inside.x * inside.y;
}
)"},

    {"Mask", R"(
uniform float _Cutoff;
void main() {
    if (texture(picture, uv).a * colour.a < _Cutoff) discard;
    result = vec4(0);
}
)"},

    // _GreyscaleBlend: 0 in colour, 1 grey; the keyword GREYSCALE_ON makes it always grey. _GreyDark, _GreyLight:
    // the colours that replace black and white, blended by their alpha
    {"Grey", R"(
uniform float _GreyscaleBlend;
uniform vec4 _GreyDark, _GreyLight;
void main() {
    vec4 c = texture(picture, uv) * colour;
    float light = dot(c.rgb, vec3(0.299, 0.587, 0.114));
    vec3 grey = _GreyDark.rgb * _GreyDark.a * (c.a - light) + mix(vec3(1), _GreyLight.rgb, _GreyLight.a) * light;
#ifdef GREYSCALE_ON
    result = vec4(grey, c.a);
#else
    result = vec4(mix(c.rgb, grey, _GreyscaleBlend), c.a);
#endif
}
)"},

    // _Amount: 0 whole, 1 gone; _Size: of the pieces, in pixels (8); _EdgeColor: of the parts that vanish next
    {"Dissolve", R"(
uniform float _Amount;
uniform float _Size;
uniform vec4 _EdgeColor;
float random(vec2 p) { return fract(sin(dot(p, vec2(12.9898, 78.233))) * 43758.5453); }
float noise(vec2 p) {
    vec2 cell = floor(p), part = smoothstep(0.0, 1.0, fract(p));
    return mix(mix(random(cell), random(cell + vec2(1, 0)), part.x),
               mix(random(cell + vec2(0, 1)), random(cell + vec2(1, 1)), part.x), part.y);
}
void main() {
    vec4 c = texture(picture, uv) * colour;
    vec2 place = uv * pictureSize.zw / (_Size > 0.0 ? _Size : 8.0);
    float left = smoothstep(0.1, 0.9, 0.7 * noise(place) + 0.3 * noise(place * 2.7 + 5.0));
    const float edge = 0.08;
    float gone = _Amount * (1.0 + edge);
    float kept = smoothstep(gone - edge, gone, left);
    c.rgb = mix(c.rgb, _EdgeColor.rgb * c.a, _EdgeColor.a * (1.0 - smoothstep(gone, gone + edge, left)) * step(0.001, _Amount));
    result = c * kept;
}
)"},

    // _Distortion: from 0 to 1; _Reach: the greatest shift of a pixel, as a fraction of the picture (0.05); _Waves:
    // over the picture's height (8); _Speed: waves per second
    {"Distortion", R"(
uniform float _Distortion;
uniform float _Reach;
uniform float _Waves;
uniform float _Speed;
void main() {
    float waves = (_Waves > 0.0 ? _Waves : 8.0) * 6.2831853;
    float phase = time * _Speed * 6.2831853;
    vec2 stray = vec2(sin(uv.y * waves + phase), cos(uv.x * waves + phase));
    stray *= _Distortion * (_Reach > 0.0 ? _Reach : 0.05);
    result = texture(picture, uv + stray) * colour;
}
)"},

    // _Radius: in pixels
    {"Blur", R"(
uniform float _Radius;
void main() {
    vec2 reach = pictureSize.xy * _Radius;
    vec4 sum = texture(picture, uv) * 0.25;
    for (int side = -1; side <= 1; side += 2) {
        float s = float(side);
        sum += 0.125 * (texture(picture, uv + vec2(s, 0) * reach) + texture(picture, uv + vec2(0, s) * reach));
        sum += 0.0625 * (texture(picture, uv + vec2(s, s) * reach) + texture(picture, uv + vec2(s, -s) * reach));
    }
    result = sum * colour;
}
)"},

    // _AddColor: added within the picture's shape, regardless of its own alpha; with the keyword LIGHT the whole
    // result is added to the background
    {"Additive", R"(
uniform vec4 _AddColor;
void main() {
    vec4 c = texture(picture, uv) * colour;
    c.rgb = min(c.rgb + _AddColor.rgb * c.a, vec3(c.a));
#ifdef LIGHT
    c.a = 0.0;
#endif
    result = c;
}
)"},

    // _AlphaCutoffValue: pixels with less alpha are discarded, the others are opaque apart from the tint
    {"Cutoff", R"(
uniform float _AlphaCutoffValue;
void main() {
    vec4 c = texture(picture, uv);
    if (c.a <= _AlphaCutoffValue) discard;
    result = vec4(c.rgb / c.a, 1) * colour;
}
)"},
};

const std::span<const BuiltInShader> builtInShaders = shaders;

}
