// “crosswarp” by Eke Péter <peterekepeter@gmail.com> (MIT), from gl-transitions.
#define eased (progress * progress * (3.0 - 2.0 * progress))

vec4 transition(vec2 p) {
  float x = eased;
  x=smoothstep(.0,1.0,(x*2.0+p.x-1.0));
  return mix(getFromColor((p-.5)*(1.-x)+.5), getToColor((p-.5)*x+.5), x);
}
