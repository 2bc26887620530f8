// What the vertex stage hands to the fragment stage.
PASSED vec4 v_uv;
PASSED vec4 v_color;                // the vertex colour, untouched: on some graphics it is data
PASSED vec4 v_extra;                // free for an effect's prepare()
flat PASSED vec4 v_tint;            // element colour times _Color
flat PASSED float v_groupAlpha;
PASSED vec4 v_clipReach;            // how far inside each edge of the clip: 0 on it, 1 where its softness ends
