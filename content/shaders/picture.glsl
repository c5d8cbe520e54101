//! name UI/Default
//! after interface.glsl
//! keywords BARE
vec4 Paint(vec4 color) { return color; }
