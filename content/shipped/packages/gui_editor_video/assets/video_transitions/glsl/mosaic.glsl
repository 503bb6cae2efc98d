// “mosaic_transition” by YueDev (MIT), from gl-transitions.
#define eased (progress * progress * (3.0 - 2.0 * progress))

const float mosaicNum = 16.0;

vec2 getMosaicUV(vec2 uv) {
  float mosaicWidth = 2.0 / mosaicNum * min(eased, 1.0 - eased);
  float mX = floor(uv.x / mosaicWidth) + 0.5;
  float mY = floor(uv.y / mosaicWidth) + 0.5;
  return vec2(mX * mosaicWidth, mY * mosaicWidth);
}

vec4 transition (vec2 uv) {
  vec2 mosaicUV = min(eased, 1.0 - eased) == 0.0 ? uv : getMosaicUV(uv);
  return mix(getFromColor(mosaicUV), getToColor(mosaicUV), eased * eased);
}
