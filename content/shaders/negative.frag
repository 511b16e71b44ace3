// _Distortion: 0 as it is; 1 a negative that wavers
uniform float _Distortion;

void main() {
    vec2 stray = vec2(sin(uv.y * 60.0 + time * 40.0), 0) * 0.012 * _Distortion;
    vec4 c = texture(picture, uv + stray);
    result = vec4(mix(c.rgb, c.a - c.rgb, _Distortion), c.a) * colour;
}
