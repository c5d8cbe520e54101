//! name Quenzo/UI/Additive
//! after interface.glsl
//! value _Alpha 0
vec4 Paint(vec4 color) { return vec4(color.rgb * _Alpha, 0.0); }    // adds its light to what is there
