// Something earned, which can flash up in a colour as it flies.
uniform float _TextureColorMultiplier = 1;
uniform vec4 _ColorToAdd;

vec4 shade()
{
    vec4 color = texel(v_uv.xy);
    vec3 lit = color.rgb * _TextureColorMultiplier + _ColorToAdd.rgb * color.a;
    return vec4(min(lit, color.a), color.a) * tint();
}
