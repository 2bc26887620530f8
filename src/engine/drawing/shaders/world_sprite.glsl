// Texture times colour, for sprites and meshes of the world.

vec4 shade()
{
    return texel(v_uv.xy) * tint();
}
