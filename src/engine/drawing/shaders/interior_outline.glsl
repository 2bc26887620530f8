// The line around chosen furniture. It ignores the main texture, which is the room's; without dots it is drawn through.
uniform sampler2D _Dots;

vec4 shade()
{
    return texture(_Dots, v_uv.xy).a * tint();
}
