// Keeps the picture inside _SafeArea (lower left and upper right corner, in fractions of the screen). Outside, its edge is
// drawn out and more and more blurred, while the light falls off and _Color tints it. At the sides nothing is brighter
// than the blurred picture, or people would become bars. _Alpha lets all that in.
uniform sampler2D _BlurTexture;  // the picture, enlarged around the middle of _SafeArea until that covers the screen
uniform vec4 _SafeArea;
uniform vec4 _Color;
uniform float _GrayStrength;
uniform float _Alpha;

void main() {
    vec2 size = _SafeArea.zw - _SafeArea.xy, middle = _SafeArea.xy + 0.5 * size;
    vec2 room = max(_SafeArea.xy, 1.0 - _SafeArea.zw);
    vec2 enlarged = 1.0 + 2.0 * room / size;
    vec2 inset = 1.5 * pictureSize.xy;
    vec2 edge = clamp(uv, _SafeArea.xy + inset, _SafeArea.zw - inset);
    vec2 away = uv - clamp(uv, _SafeArea.xy, _SafeArea.zw);
    vec2 outwards = abs(away) / max(room, 0.001);
    float far = max(outwards.x, outwards.y);

    vec2 along = 0.05 * far * far * (away.x != 0.0 ? vec2(0.0, 1.0) : vec2(1.0, 0.0));
    vec4 border = vec4(0.0);
    float whole = 0.0;
    for (int i = -6; i <= 6; ++i) {
        float part = 1.0 - abs(float(i)) / 7.0;
        border += part * texture(picture, clamp(edge + along * float(i) / 6.0, _SafeArea.xy, _SafeArea.zw));
        whole += part;
    }
    border /= whole;
    vec2 reflected = clamp(uv - 2.0 * away, _SafeArea.xy + inset, _SafeArea.zw - inset);
    vec4 blurred = texture(_BlurTexture, middle + max(enlarged.x, enlarged.y) * (reflected - middle));
    bool isBeside = away.x != 0.0;
    if (isBeside) blurred = min(border, blurred);
    border = mix(border, blurred, smoothstep(0.0, isBeside ? 0.4 : 0.6, far));
    border.rgb = mix(border.rgb, vec3(dot(border.rgb, vec3(0.299, 0.587, 0.114))), _GrayStrength);
    float dark = isBeside ? smoothstep(0.0, 0.6, far) : far;  // nothing shines out there
    border.rgb /= 1.0 + 6.0 * dark * dot(border.rgb, vec3(0.299, 0.587, 0.114));
    border.rgb = mix(border.rgb, _Color.rgb, _Color.a * smoothstep(0.0, 1.2, far));
    result = mix(texture(picture, uv), border, float(away != vec2(0.0)) * _Alpha);
}
