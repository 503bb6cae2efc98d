// “StaticFade” by Ben Lucas (MIT), from gl-transitions.
#define eased (progress * progress * (3.0 - 2.0 * progress))

const float n_noise_pixels = 200.0;
const float static_luminosity = 0.8;

float rnd (vec2 st) {
    return fract(sin(dot(st.xy,
                         vec2(10.5302340293,70.23492931)))*
        12345.5453123);
}

vec4 staticNoise (vec2 st, float offset, float luminosity) {
  float staticR = luminosity * rnd(st * vec2(offset * 2.0, offset * 3.0));
  float staticG = luminosity * rnd(st * vec2(offset * 3.0, offset * 5.0));
  float staticB = luminosity * rnd(st * vec2(offset * 5.0, offset * 7.0));
  return vec4(staticR, staticG, staticB, 1.0);
}

float staticIntensity(float t)
{
  float transitionProgress = abs(2.0*(t-0.5));
  float transformedThreshold =1.2*(1.0 - transitionProgress)-0.1;
  return min(1.0, transformedThreshold);
}

vec4 transition (vec2 uv) {

  float baseMix = step(0.5, eased);
  vec4 transitionMix = mix(
    getFromColor(uv),
    getToColor(uv),
    baseMix
  );

  vec2 uvStatic = floor(uv * n_noise_pixels)/n_noise_pixels;

  vec4 staticColor = staticNoise(uvStatic, eased, static_luminosity);

  float staticThresh = staticIntensity(eased);
  float staticMix = step(rnd(uvStatic), staticThresh);

  return mix(transitionMix, staticColor, staticMix);
}
