//! name UIColorRamp
//! after interface.glsl
//! keywords USE_RGB_MAPPING
//! value _UseRGBMapping 0
//! texture _ColorRampTex
vec4 Ramp(float value, float row) { return texture(_ColorRampTex, vec2((value * 255.0 + 0.5) / 256.0, row)); }
vec4 Paint(vec4 color) {
  vec3 c = color.rgb / max(color.a, 0.001);
#ifdef USE_RGB_MAPPING
  vec4 mapped = vec4(min(Ramp(c.r, 1.0 / 6.0).rgb + Ramp(c.g, 0.5).rgb + Ramp(c.b, 5.0 / 6.0).rgb, 1.0), 1.0);
#else
  vec4 mapped = Ramp(dot(c, vec3(0.299, 0.587, 0.114)), 0.5);
#endif
  return vec4(mapped.rgb, 1.0) * mapped.a * color.a;
}
