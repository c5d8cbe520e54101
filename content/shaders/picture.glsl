//! name UI/Default
//! after interface.glsl
vec4 Paint(vec4 color) { return color; }
