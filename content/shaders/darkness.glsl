//! name World/Darkness
//! queue 2600
//! value _Light 0.1
#ifdef VERTEX
in vec3 Position; in vec4 Color; in vec2 Uv; in float Mark;
out vec4 vColor; out vec2 vUv;
void main() {
  int corner = gl_VertexID & 3;
  vColor = vec4(Color.rgb, 1.0) * Color.a; vUv = vec2(corner > 1, corner == 1 || corner == 2) * 2.0 - 1.0;
  gl_Position = ViewProjection * vec4(Position, 1.0);
  gl_Position.z = -gl_Position.w;                                     // over all that stands in it
}
#else
in vec4 vColor; in vec2 vUv; out vec4 Result;
void main() { Result = vColor * smoothstep(_Light, _Light * 1.25, length(vUv)); }   // but for a round light in its middle
#endif
