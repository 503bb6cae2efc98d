import { boxBlur } from "../../mask/boxBlur.ts";
import { type Colors, drawColors, readColors } from "../../mask/colors.ts";
import { drawMask, readMask } from "../../mask/maskPicture.ts";
import { spreadColors } from "../../mask/spreadColors.ts";
import { type Size, sizeWithin } from "../../render/placement.ts";

/** Cables and twigs are looked for this large; colours change slowly enough to be known smaller. */
const [fine, coarse] = [512, 320];
/** So far from the sky, in pixels of the larger size, things mix with it. */
const mixing = 2;
/** Things are wide where their inside is no farther than that, in pixels of the smaller size. */
const inside = 3;
/** How much thin things count for their colour, which are nowhere sure. */
const thin = 3;

/**
 * What stands before a photo's sky, without the sky's own light: pixels at its edges, and those of
 * a cable or a twig, are a mixture of both.
 */
export const beforeSkyShader = `
uniform sampler2D uGround, uThings, uBehind, uMixing;
const vec3 grey = vec3(0.21, 0.72, 0.07);
vec3 hueOf(vec3 color) { return color - dot(color, grey); }
vec4 thingAt(vec2 place) {
	vec4 color = photoAt(place);
	vec3 seen = color.a > 0.0 ? color.rgb / color.a : vec3(0.0);
	vec3 thing = texture(uThings, place).rgb;
	vec3 behind = texture(uBehind, place).rgb;
	float mixing = texture(uMixing, place).a;
	vec3 way = behind - thing;
	float contrast = dot(way, way) + 0.002;
	float sky = clamp(dot(seen - thing, way) / contrast, 0.0, 1.0);
	vec3 rest = seen - thing - sky * way;
	// What is no mixture of the two is another part of the thing.
	float isMixed = 1.0 - smoothstep(0.02, 0.12, dot(rest, rest) / contrast);
	float isTold = mixing * isMixed * smoothstep(0.01, 0.04, contrast);
	float share = texture(uGround, place).a;
	share = mix(share, 1.0 - smoothstep(0.05, 0.95, sky), isTold);
	vec3 own = clamp(thing + share * (seen - mix(behind, thing, share)), 0.0, 1.0);
	// Cameras let colours run over edges.
	vec3 hue = hueOf(behind);
	float spilt = dot(hueOf(own), hue) - max(0.0, dot(hueOf(thing), hue));
	own -= mixing * clamp(spilt / (dot(hue, hue) + 0.001), 0.0, 1.0) * hue;
	return vec4(clamp(own, 0.0, 1.0), 1.0) * share * color.a;
}
`;

type Layers = Record<
	"uGround" | "uThings" | "uBehind" | "uMixing",
	OffscreenCanvas
>;

/** One sky after the other is tried on the same photo. */
const known = new WeakMap<OffscreenCanvas, Layers>();

/** What the shader has to know of a photo. `ground` covers all that is no sky. */
export function beforeSky(photo: ImageBitmap, ground: OffscreenCanvas): Layers {
	const before = known.get(ground);
	if (before) return before;
	const layers = layersOf(photo, ground);
	known.set(ground, layers);
	return layers;
}

function layersOf(photo: ImageBitmap, ground: OffscreenCanvas): Layers {
	const size = sizeWithin(ground, fine);
	const shares = sharesOf(ground, size);
	const small = sizeWithin(ground, coarse);
	const { width, height } = small;
	const colors = readColors(photo, small);
	const around = boxBlur(sharesOf(ground, small), width, height, 1);
	const behind = spreadColors(
		colors,
		around.map((share) => Math.max(0, 1 - 4 * share) + 1e-3 * (1 - share)),
	);
	const sure = around.map((share) => Math.max(0, 4 * share - 3));
	const wide = boxBlur(sure, width, height, inside);
	const things = mixColors(
		withoutHue(thinColors(readColors(photo, size), shares, behind), behind),
		spreadColors(colors, sure),
		wide.map((share) => Math.min(1, 10 * share)),
	);
	const near = boxBlur(shares, size.width, size.height, mixing);
	const mixes = (share: number) => Math.min(1, 4 * (1 - share), 8 * share);
	return {
		uGround: ground,
		uThings: drawColors(things),
		uBehind: drawColors(behind),
		uMixing: drawMask({
			...size,
			alpha: Uint8Array.from(near, (share) => 255 * mixes(share)),
		}),
	};
}

const sharesOf = (mask: OffscreenCanvas, size: Size) =>
	Float32Array.from(readMask(mask, size).alpha, (value) => value / 255);

type Color = [red: number, green: number, blue: number];

const colorAt = ({ red, green, blue }: Colors, at: number): Color => [
	red[at] as number,
	green[at] as number,
	blue[at] as number,
];

const mapColors = (
	{ width, height }: Size,
	colorOf: (at: number) => Color,
): Colors => {
	const [red, green, blue] = [0, 1, 2].map(
		() => new Float32Array(width * height),
	) as [Float32Array, Float32Array, Float32Array];
	for (let at = 0; at < red.length; at++)
		[red[at], green[at], blue[at]] = colorOf(at);
	return { width, height, red, green, blue };
};

/** The colours of all things, however thin: those that are least like the sky count most. */
function thinColors(
	colors: Colors,
	shares: Float32Array,
	behind: Colors,
): Colors {
	const { width, height } = colors;
	const weights = new Float32Array(behind.red.length);
	const sums = mapColors(behind, () => [0, 0, 0]);
	for (let y = 0, at = 0; y < height; y++) {
		const row = Math.floor((y * behind.height) / height) * behind.width;
		for (let x = 0; x < width; x++, at++) {
			const share = shares[at] as number;
			if (!share) continue;
			const to = row + Math.floor((x * behind.width) / width);
			const red = colors.red[at] as number;
			const green = colors.green[at] as number;
			const blue = colors.blue[at] as number;
			const away = Math.hypot(
				red - (behind.red[to] as number),
				green - (behind.green[to] as number),
				blue - (behind.blue[to] as number),
			);
			const weight = thin * share * away;
			(weights[to] as number) += weight;
			(sums.red[to] as number) += weight * red;
			(sums.green[to] as number) += weight * green;
			(sums.blue[to] as number) += weight * blue;
		}
	}
	const means = mapColors(behind, (at) => {
		const weight = (weights[at] as number) + 1e-6;
		return colorAt(sums, at).map((sum) => sum / weight) as Color;
	});
	return spreadColors(means, weights);
}

/** The colours of thin things run into those behind: only how light they are is their own. */
const withoutHue = (things: Colors, behind: Colors): Colors =>
	mapColors(things, (at) => {
		const own = colorAt(things, at);
		const hue = hueOf(colorAt(behind, at));
		const [red, green, blue] = hueOf(own);
		const along = red * hue[0] + green * hue[1] + blue * hue[2];
		const length = hue[0] ** 2 + hue[1] ** 2 + hue[2] ** 2 + 1e-3;
		const spilt = Math.min(1, Math.max(0, along / length));
		return own.map(
			(value, part) => value - spilt * (hue[part] as number),
		) as Color;
	});

function hueOf([red, green, blue]: Color): Color {
	const grey = 0.21 * red + 0.72 * green + 0.07 * blue;
	return [red - grey, green - grey, blue - grey];
}

const mixColors = (first: Colors, second: Colors, shares: Float32Array) =>
	mapColors(first, (at) => {
		const other = colorAt(second, at);
		return colorAt(first, at).map(
			(value, part) =>
				value + (shares[at] as number) * ((other[part] as number) - value),
		) as Color;
	});
