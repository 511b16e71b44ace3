// Covers what lies outside _SafeArea (lower left and upper right corner, in fractions of the screen) with a night sky
// that is ruled like a timetable. _PixelRate is how large a pixel of the design is.
uniform vec4 _SafeArea;
uniform vec4 _Upper;
uniform vec4 _Lower;
uniform vec4 _Ink;
uniform float _PixelRate;

void main() {
    vec2 inside = step(_SafeArea.xy, uv) * step(uv, _SafeArea.zw);
    float row = fract(gl_FragCoord.y / (54.0 * max(_PixelRate, 0.1)));
    vec3 sky = mix(mix(_Lower.rgb, _Upper.rgb, uv.y), _Ink.rgb, step(0.97, row));
    result = vec4(sky, 1.0) * (1.0 - inside.x * inside.y);
}
