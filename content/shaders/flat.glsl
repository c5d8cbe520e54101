//! name World/Flat
//! queue 2500
//! keywords ONLY_HIDDEN ON_GROUND
//! texture _MainTex
#ifdef VERTEX
in vec3 Position; in vec4 Color; in vec2 Uv; in float Mark;           // Mark: 1 = without a picture
out vec4 vColor; out vec3 vHaze, vUv; out vec2 vPlace;
void main() {
  float haze = HazeAt(Position - Eye.xyz);
  vColor = vec4(Color.rgb * (1.0 - haze), 1.0) * Color.a; vHaze = Haze.rgb * haze * Color.a; vUv = vec3(Uv, Mark); vPlace = Position.xz;
  gl_Position = Project(Position);
#ifdef ONLY_HIDDEN
  float share = 0.06;                                                 // neither the hole's own rim nor small things hide it
#else
  float share = 0.1 / distance(Eye.xyz, Position);                    // or the ground's relief would cut what lies on it
#endif
  vec4 nearer = Project(mix(Position, Eye.xyz, share));
  gl_Position.z = nearer.z / nearer.w * gl_Position.w;
}
#else
in vec4 vColor; in vec3 vHaze, vUv; in vec2 vPlace; out vec4 Result;
void main() {
#ifdef ON_GROUND                                                       // not over a hole
  for (int i = 0; i < OpeningCount; ++i) if (distance(vPlace, Openings[i].xy) < Openings[i].z) discard;
#endif
  float away = length(vUv.xy);
  vec4 picture = texture(_MainTex, vUv.xy), plain = vec4(clamp((1.0 - away) / fwidth(away), 0.0, 1.0));
  vec4 c = vUv.z > 0.5 ? plain : picture;
  Result = c * vColor + vec4(vHaze * c.a, 0.0);
#ifdef ON_GROUND                                                       // with a dark rim: no ground looks like it
  Result.rgb = mix(Result.rgb, vec3(0.165, 0.086, 0.412) * Result.a, smoothstep(0.68, 0.74, away));
#endif
}
#endif
