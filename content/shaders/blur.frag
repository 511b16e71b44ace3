// One step of a blur: the mean of four samples, each _BlurOffset pixels away on both axes.
uniform float _BlurOffset;

void main() {
    vec2 reach = pictureSize.xy * _BlurOffset;
    result = 0.25 * (texture(picture, uv + reach) + texture(picture, uv - reach) +
                     texture(picture, uv + vec2(reach.x, -reach.y)) + texture(picture, uv + vec2(-reach.x, reach.y)));
}
