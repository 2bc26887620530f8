// Texture times colour, over what is there.

vec4 shade()
{
    return texel(v_uv.xy) * tint();
}
