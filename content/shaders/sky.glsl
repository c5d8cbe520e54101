//! name World/Sky
#ifdef VERTEX
out float vClear;
void main() {
  vec2 at = vec2((gl_VertexID & 1) * 4 - 1, (gl_VertexID & 2) * 2 - 1);
  vClear = (at.y * 0.5 + 0.5 - Zenith.w) / (0.96 - Zenith.w); gl_Position = vec4(at, 1.0, 1.0);
}
#else
in float vClear; out vec4 Result;
void main() { Result = vec4(mix(Haze.rgb, Zenith.rgb, clamp(vClear, 0.0, 1.0)), 1.0); }
#endif
