// Fades a picture to one flat colour, and keeps its shape.
uniform float _ColorFactor;
uniform vec4 _EffectColor = vec4(1);

vec4 shade()
{
    vec4 color = texel(v_uv.xy) * tint();
    return vec4(mix(color.rgb, _EffectColor.rgb * color.a, _ColorFactor), color.a);
}
