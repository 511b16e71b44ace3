// Keeps the picture inside _SafeArea (lower left and upper right corner, in fractions of the screen). Outside, its
// light falls off: the blurred picture goes on from the edge like a reflection, greyed, and _Color tints it more and
// more. _Alpha lets all that in.
uniform sampler2D _BlurTexture;  // the picture, enlarged around the middle of _SafeArea until that covers the screen
uniform vec4 _SafeArea;
uniform vec4 _Color;
uniform float _GrayStrength;
uniform float _Alpha;

void main() {
    vec2 size = _SafeArea.zw - _SafeArea.xy, middle = _SafeArea.xy + 0.5 * size;
    vec2 room = max(_SafeArea.xy, 1.0 - _SafeArea.zw);
    vec2 enlarged = 1.0 + 2.0 * room / size;
    vec2 away = uv - clamp(uv, _SafeArea.xy, _SafeArea.zw);

    vec2 reflected = uv - 2.0 * away;
    vec4 border = texture(_BlurTexture, middle + max(enlarged.x, enlarged.y) * (reflected - middle));
    border.rgb = mix(border.rgb, vec3(dot(border.rgb, vec3(0.299, 0.587, 0.114))), _GrayStrength);
    border.rgb /= 1.0 + 2.0 * dot(border.rgb, vec3(0.299, 0.587, 0.114));  // nothing shines out there
    vec2 outwards = abs(away) / max(room, 0.001);
    float tint = mix(0.3, 1.0, smoothstep(0.0, 0.8, max(outwards.x, outwards.y)));
    border.rgb = mix(border.rgb, _Color.rgb, _Color.a * tint);
    result = mix(texture(picture, uv), border, float(away != vec2(0.0)) * _Alpha);
}
