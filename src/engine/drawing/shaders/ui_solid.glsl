// A silhouette: the colour alone, in the shape of the texture.

vec4 shade()
{
    return texture(_MainTex, v_uv.xy).a * tint();
}
