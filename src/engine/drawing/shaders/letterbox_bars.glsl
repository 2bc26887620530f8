// The bars beside the game: a ground with a drifting pattern in ink, and a shade along the edge of the content.
uniform sampler2D _Ramp;                    // the columns are ground, ink and shade, from the bottom of the window up
uniform sampler2D _Mask;                    // its alpha is the pattern
uniform vec2 _Box = vec2(0.5, 0.5);         // the content's left and right edge, in shares of the window's width
uniform vec2 _Band = vec2(0.05, 0.55);      // how far the shade reaches, in the same shares, and how strong it begins
uniform vec2 _Phase;
uniform float _Dim;
uniform vec4 _DimColor = vec4(0, 0, 0, 1);

vec3 ramp(float column)
{
    return texture(_Ramp, vec2((column + 0.5) / 3.0, v_extra.y)).rgb;
}

vec4 shade()
{
    vec3 color = mix(ramp(0.0), ramp(1.0), texture(_Mask, v_uv.xy + _Phase).a);
    float outside = max(_Box.x - v_extra.x, v_extra.x - _Box.y);
    color = mix(color, ramp(2.0), _Band.y * (1.0 - smoothstep(0.0, _Band.x, outside)));
    return vec4(mix(color, _DimColor.rgb, _Dim), 1) * tint();
}

#pragma vertex
void prepare()
{
    v_extra.xy = gl_Position.xy * 0.5 + 0.5;
}
