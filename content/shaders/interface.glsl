// Pictures and glyphs lie in two textures, so text never splits a call. Each shader of the interface says only how it paints.
#ifdef VERTEX
in vec2 Position, Uv; in vec4 Color; in float Mark;                 // Mark: 0 for pictures; else where the letter ends in its distance field
uniform vec2 Screen;
out vec2 vUv, vAt; out vec4 vColor; out float vEdge;
void main() {
  vUv = Uv; vAt = Position; vColor = vec4(Color.rgb * Color.a, Color.a); vEdge = Mark;
  gl_Position = vec4(Position / Screen * 2.0 - 1.0, 0.0, 1.0);
}
#else
in vec2 vUv, vAt; in vec4 vColor; in float vEdge;
uniform highp sampler2D Picture, Glyphs;
uniform vec4 Clip;                                                  // the mask on the screen: low, high
uniform vec2 Softness;
out vec4 Result;
vec4 Paint(vec4 color);                                             // both are multiplied by their alpha
void main() {
  vec4 picture = texture(Picture, vUv);
  float field = texture(Glyphs, vUv).r, blur = clamp(fwidth(field) * 0.7, 0.001, max(vEdge, 0.001));  // nothing where the field ends
  vec4 color = vColor * (vEdge > 0.0 ? vec4(smoothstep(vEdge - blur, vEdge + blur, field)) : picture);
  vec2 inside = clamp(min(vAt - Clip.xy, Clip.zw - vAt) / max(Softness, vec2(0.001)), 0.0, 1.0);
  Result = Paint(color) * inside.x * inside.y;
}
#endif
