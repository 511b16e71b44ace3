// A side of a block, in ink: one flat colour and a line along its edges, as broad from wherever it is seen.
void main() {
    const float light[4] = float[](1.0, 0.8, 0.62, 0.42);
    int side = clamp(int(uv.x / 2.0), 0, 3);
    vec2 place = vec2(uv.x - 2.0 * float(side) - 0.5, uv.y);
    vec2 inside = min(place, 1.0 - place) / max(fwidth(uv), vec2(1e-6));
    float ink = 1.0 - smoothstep(0.7, 1.9, min(inside.x, inside.y));
    result = vec4(mix(colour.rgb * light[side], vec3(0.04, 0.05, 0.1) * colour.a, ink), colour.a);
}
