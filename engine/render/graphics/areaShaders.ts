// Shaders that look at the surroundings of each pixel.

const header = `#version 300 es
precision highp float;
in highp vec2 vSource;
uniform sampler2D uPicture;
uniform vec2 uStep;
out vec4 outColor;
`;

/** Spreads each pixel along `uStep`, the way to the next pixel in one direction. */
export const blurShader = `${header}
uniform float uSigma;
void main() {
	vec4 sum = texture(uPicture, vSource);
	float total = 1.0;
	for (int i = 1; i <= 8; i++) {
		float weight = exp(-0.5 * float(i * i) / (uSigma * uSigma));
		vec2 offset = uStep * float(i);
		sum += weight * (texture(uPicture, vSource - offset) + texture(uPicture, vSource + offset));
		total += 2.0 * weight;
	}
	outColor = sum / total;
}`;

export const sharpenShader = `${header}
uniform float uAmount;
void main() {
	vec4 color = texture(uPicture, vSource);
	vec3 around = 0.25 * (
		texture(uPicture, vSource + vec2(uStep.x, 0.0)).rgb +
		texture(uPicture, vSource - vec2(uStep.x, 0.0)).rgb +
		texture(uPicture, vSource + vec2(0.0, uStep.y)).rgb +
		texture(uPicture, vSource - vec2(0.0, uStep.y)).rgb);
	outColor = vec4(clamp(color.rgb + uAmount * (color.rgb - around), 0.0, color.a), color.a);
}`;
