// What was drawn into _RenderTex, seen through _FrontTex and over _MainTex.
uniform sampler2D _MainTex;
uniform sampler2D _FrontTex;
uniform sampler2D _RenderTex;

void main() {
    vec4 behind = texture(_MainTex, uv), drawn = texture(_RenderTex, uv), front = texture(_FrontTex, uv);
    vec4 both = drawn + behind * (1.0 - drawn.a);
    result = (front + both * (1.0 - front.a)) * colour;
}
