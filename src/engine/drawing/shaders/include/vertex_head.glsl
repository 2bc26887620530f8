layout(location = 0) in vec3 a_position;
layout(location = 1) in vec4 a_color;
layout(location = 2) in vec4 a_uv0;
layout(location = 3) in vec4 a_uv1;
layout(location = 4) in vec4 a_uv2;
layout(location = 5) in float a_element;    // -1 outside of a canvas

#define PASSED out
#include "passed"
