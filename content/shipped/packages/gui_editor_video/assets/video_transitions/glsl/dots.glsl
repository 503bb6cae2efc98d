// “PolkaDotsCurtain” by bobylito (MIT), from gl-transitions.
#define eased (progress * progress * (3.0 - 2.0 * progress))

const float SQRT_2 = 1.414213562373;
const float dots = 20.0;
const vec2 center = vec2(0.0, 0.0);

vec4 transition(vec2 uv) {
  bool nextImage = distance(fract(uv * dots), vec2(0.5, 0.5)) < ( eased / distance(uv, center));
  return nextImage ? getToColor(uv) : getFromColor(uv);
}
