// Prints pure red as _Red, and mixtures with it accordingly. Greys, black and white stay as they are.
uniform vec4 _Red;

void main() {
    vec4 c = texture(picture, uv) * colour;
    float red = max(0.0, c.r - max(c.g, c.b));
    result = vec4(c.rgb + red * (_Red.rgb - vec3(1.0, 0.0, 0.0)), c.a);
}
