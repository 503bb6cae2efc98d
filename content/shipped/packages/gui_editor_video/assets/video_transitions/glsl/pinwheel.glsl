// “pinwheel” by Mr Speaker (MIT), from gl-transitions.
#define eased (progress * progress * (3.0 - 2.0 * progress))

const float speed = 2.0;

vec4 transition(vec2 uv) {

  vec2 p = uv.xy / vec2(1.0).xy;

  float circPos = atan(p.y - 0.5, p.x - 0.5) + eased * speed;
  float modPos = mod(circPos, 3.1415 / 4.);
  float signed = sign(eased - modPos);

  return mix(getToColor(p), getFromColor(p), step(signed, 0.5));

}
