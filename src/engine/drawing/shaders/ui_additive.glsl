// Light that is added to what is there.
#pragma blend add

vec4 shade()
{
    return texel(v_uv.xy) * tint();
}
