uniform float _UseUIAlphaClip;

out vec4 o_color;

void main()
{
    vec2 inside = clamp(min(v_clipReach.xy, v_clipReach.zw), 0.0, 1.0);
    o_color = shade() * (inside.x * inside.y);
#ifndef IGNORES_GROUPS
    o_color *= v_groupAlpha;
#endif

    // A stencil mask must leave no mark where it is clear.
    if (_UseUIAlphaClip > 0.0 && o_color.a < 0.001) discard;
}
