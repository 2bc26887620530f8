// Brightness in brown, for things that the player does not own.
#include "sepia"

vec4 shade()
{
    return sepia(texel(v_uv.xy) * tint());
}
