// A piece of a photograph. Red and alpha of the vertex colour are its brightness and alpha; green and blue rise to 1 at
// the photograph's outer corner, which is rounded. As _SepiaCutoff runs from 0 to 1, colour spreads from the middle of the
// square that _SepiaOrigin and _SepiaSize describe, and the seams between the pieces vanish.
#include "sepia"

uniform float _PieceSize = 1;
uniform vec2 _SepiaOrigin;
uniform float _SepiaSize = 1;
uniform float _SepiaCutoff;
uniform float _SepiaSoftness = 0.1;

float withinCorner()
{
    vec2 beyond = max(1.0 - (1.0 - v_color.gb) * 16.0, 0.0);
    float radius = length(beyond);
    float pixel = max(fwidth(radius), 1e-4);
    return min(beyond.x, beyond.y) > 0.0 ? clamp((1.0 - radius) / pixel + 0.5, 0.0, 1.0) : 1.0;
}

float onSeam()
{
    vec2 pieces = v_uv.xy / _PieceSize;
    vec2 pixels = abs(pieces - round(pieces)) / max(fwidth(pieces), 1e-6);
    return 1.0 - clamp(min(pixels.x, pixels.y), 0.0, 1.0);
}

vec4 shade()
{
    float reach = length((v_uv.xy - _SepiaOrigin) / _SepiaSize - 0.5) * sqrt(2.0);
    float softness = max(_SepiaSoftness, 1e-3);
    float front = _SepiaCutoff * (1.0 + softness);

    vec4 color = texel(v_uv.xy);
    vec4 old = sepia(color) * vec4(vec3(1.0 - 0.2 * onSeam()), 1);
    color = mix(color, old, smoothstep(front - softness, front, reach));
    return color * premultiply(v_color.rrra * v_tint) * withinCorner();
}
