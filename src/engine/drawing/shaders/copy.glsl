// Replaces what is there by the texture, as it is.
#pragma blend replace

vec4 shade()
{
    return texture(_MainTex, v_uv.xy);
}
