// “WaterDrop” by Paweł Płóciennik (MIT), from gl-transitions.
#define eased (progress * progress * (3.0 - 2.0 * progress))

const float amplitude = 30.0;
const float speed = 30.0;

vec4 transition(vec2 p) {
  vec2 dir = p - vec2(.5);
  float dist = length(dir);

  if (dist > eased) {
    return mix(getFromColor( p), getToColor( p), eased);
  } else {
    vec2 offset = dir * sin(dist * amplitude - eased * speed);
    return mix(getFromColor( p + offset), getToColor( p), eased);
  }
}
