// Keeps the picture inside _SafeArea (lower left and upper right corner, in fractions of the screen) and fills what
// lies outside from the blurred one: greyed, tinted by _Color's own alpha, and let in by _Alpha.
uniform sampler2D _BlurTexture;
uniform vec4 _SafeArea;
uniform vec4 _Color;
uniform float _GrayStrength;
uniform float _Alpha;

void main() {
    vec2 inside = step(_SafeArea.xy, uv) * step(uv, _SafeArea.zw);
    vec4 border = texture(_BlurTexture, uv);
    border.rgb = mix(border.rgb, vec3(dot(border.rgb, vec3(0.299, 0.587, 0.114))), _GrayStrength);
    border.rgb = mix(border.rgb, _Color.rgb, _Color.a);
    result = mix(texture(picture, uv), border, (1.0 - inside.x * inside.y) * _Alpha);
}
