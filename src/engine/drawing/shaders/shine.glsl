// A band of light that crosses a picture while _EffectFactor runs from 0 to 1. At both ends it is out of sight.
uniform float _EffectFactor;
uniform float _Brightness = 1;
uniform float _Width = 0.25;                // in shares of the way across
uniform float _Softness = 0.5;

vec4 shade()
{
    vec4 color = texel(v_uv.xy) * tint();
    float middle = mix(-0.5 * _Width, 1.0 + 0.5 * _Width, _EffectFactor);
    float away = abs(v_extra.x - middle) / (0.5 * _Width);
    float light = 1.0 - smoothstep(1.0 - max(_Softness, fwidth(away)), 1.0, away);
    return vec4(mix(color.rgb, vec3(color.a), clamp(light * _Brightness, 0.0, 1.0)), color.a);
}

#pragma vertex
uniform vec3 _Way = vec3(1, 0, 0);          // its dot product with a local point (x, y, 1) is how far across that lies

void prepare()
{
    v_extra.x = dot(_Way, vec3(a_position.xy, 1));
}
