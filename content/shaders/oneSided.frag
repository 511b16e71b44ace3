// One side of a card: it isn't seen from behind, where it would be mirrored.
void main() {
    if (dFdx(uv.x) < 0.0) discard;
    result = texture(picture, uv) * colour;
}
