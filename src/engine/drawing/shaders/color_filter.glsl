// Mixes the channels of a whole picture anew, for players who see colours differently.
#pragma blend replace

uniform mat4 _Correction;

vec4 shade()
{
    vec4 color = texture(_MainTex, v_uv.xy);
    return vec4(clamp((_Correction * color).rgb, 0.0, 1.0), color.a);
}
