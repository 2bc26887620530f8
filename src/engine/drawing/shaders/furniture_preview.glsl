// Furniture that is tried out in its room, lit up by _Factor from 0 to 1.
uniform float _Factor;

vec4 shade()
{
    vec4 color = texel(v_uv.xy) * tint();
    return vec4(mix(color.rgb, vec3(color.a), 0.35 * _Factor), color.a);
}
