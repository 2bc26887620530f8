// Darkens what is there, like a coloured film laid over it.
#pragma blend multiply

vec4 shade()
{
    return texel(v_uv.xy) * tint();
}
