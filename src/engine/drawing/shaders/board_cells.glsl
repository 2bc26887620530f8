// The cells of a board. Red and green of the vertex colour number the cell; _ParamTex holds its colour in row 0, and in
// row 1 how far its glyph lies from the mesh's uv.
#define IGNORES_GROUPS

uniform float _Alpha = 1;

vec4 shade()
{
    return premultiply(v_color * v_tint) * (texture(_MainTex, v_uv.xy).a * _Alpha);
}

#pragma vertex
uniform sampler2D _ParamTex;
uniform float _HideX;
uniform vec2 _XOffset = vec2(91, 18);   // in 255ths: the glyph that _HideX hides

void prepare()
{
    int cell = int(round(a_color.r * 255.0)) + 256 * int(round(a_color.g * 255.0));
    vec2 offset = texelFetch(_ParamTex, ivec2(cell, 1), 0).rg;
    v_color = texelFetch(_ParamTex, ivec2(cell, 0), 0);
    v_uv.xy += offset;
    if (_HideX > 0.5 && distance(offset * 255.0, _XOffset) < 0.5) v_color.a = 0.0;
}
