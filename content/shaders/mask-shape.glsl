//! name MaskShape
//! after interface.glsl
vec4 Paint(vec4 color) { return vec4(color.a); }
