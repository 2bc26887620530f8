// A hidden thing that glints. As _ShinePower rises to 0.3, the light grows and moves across the whole texture.
uniform float _ShinePower;

vec4 shade()
{
    vec4 color = texel(v_uv.xy) * tint();
    float glint = 1.0 - smoothstep(0.0, 0.3, abs(0.5 * (v_uv.x + v_uv.y) - _ShinePower / 0.3));
    return vec4(mix(color.rgb, vec3(color.a), _ShinePower * (1.0 + 2.0 * glint)), color.a);
}
