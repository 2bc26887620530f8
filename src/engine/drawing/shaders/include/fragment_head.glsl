#define PASSED in
#include "passed"

uniform sampler2D _MainTex;
uniform vec4 _TextureSampleAdd;     // (1, 1, 1, 0) makes an alpha-only texture white

vec4 premultiply(vec4 color)
{
    return vec4(color.rgb * color.a, color.a);
}

// The main texture, premultiplied.
vec4 texel(vec2 uv)
{
    vec4 color = texture(_MainTex, uv);
#ifdef PREMULTIPLIED
    return color + _TextureSampleAdd * color.a;
#else
    return premultiply(color + _TextureSampleAdd);
#endif
}

// Vertex colour times element colour, premultiplied.
vec4 tint()
{
    return premultiply(v_color * v_tint);
}
