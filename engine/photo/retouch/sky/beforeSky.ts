import { boxBlur } from "../../../mask/boxBlur.ts";
import { type Colors, drawColors, readColors } from "../../../mask/colors.ts";
import { drawMask, readMask } from "../../../mask/maskPicture.ts";
import { spreadColors } from "../../../mask/spreadColors.ts";
import { type Size, sizeWithin } from "../../../render/placement.ts";

/** Cables and twigs are looked for this large; colours change slowly enough to be known smaller. */
const [fine, coarse] = [512, 320];
/** So far from the sky, in pixels of the larger size, things mix with it. */
const mixing = 2;
/** Things are wide where their inside is no farther than that, in pixels of the smaller size. */
const insidePixels = 3;
/** How much thin things count for their colour, which are nowhere sure. */
const thinWeight = 3;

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
	const wide = boxBlur(sure, width, height, insidePixels);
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

type Channel = "red" | "green" | "blue";

const mapColors = (
	colors: Colors,
	change: (values: Float32Array, channel: Channel) => Float32Array,
): Colors => ({
	...colors,
	red: change(colors.red, "red"),
	green: change(colors.green, "green"),
	blue: change(colors.blue, "blue"),
});

/** The colours of all things, however thin: those that are least like the sky count most. */
function thinColors(
	colors: Colors,
	shares: Float32Array,
	behind: Colors,
): Colors {
	const { width, height } = colors;
	const weights = new Float32Array(behind.red.length);
	const sums = mapColors(behind, () => weights.slice());
	for (let y = 0, at = 0; y < height; y++) {
		const row = Math.floor((y * behind.height) / height) * behind.width;
		for (let x = 0; x < width; x++, at++) {
			const share = shares[at] as number;
			if (!share) continue;
			const to = row + Math.floor((x * behind.width) / width);
			const red = colors.red[at] as number;
			const green = colors.green[at] as number;
			const blue = colors.blue[at] as number;
			const away = Math.sqrt(
				(red - (behind.red[to] as number)) ** 2 +
					(green - (behind.green[to] as number)) ** 2 +
					(blue - (behind.blue[to] as number)) ** 2,
			);
			const weight = thinWeight * share * away;
			(weights[to] as number) += weight;
			(sums.red[to] as number) += weight * red;
			(sums.green[to] as number) += weight * green;
			(sums.blue[to] as number) += weight * blue;
		}
	}
	const means = mapColors(sums, (values) =>
		values.map((sum, at) => sum / ((weights[at] as number) + 1e-6)),
	);
	return spreadColors(means, weights);
}

/** The colours of thin things run into those behind: only how light they are is their own. */
function withoutHue(things: Colors, behind: Colors): Colors {
	const [own, hue] = [hueOf(things), hueOf(behind)];
	const product = (a: Colors, b: Colors, at: number) =>
		(a.red[at] as number) * (b.red[at] as number) +
		(a.green[at] as number) * (b.green[at] as number) +
		(a.blue[at] as number) * (b.blue[at] as number);
	const spilt = own.red.map((_, at) => {
		const share = product(own, hue, at) / (product(hue, hue, at) + 1e-3);
		return Math.min(1, Math.max(0, share));
	});
	return mapColors(things, (values, channel) =>
		values.map(
			(value, at) =>
				value - (spilt[at] as number) * (hue[channel][at] as number),
		),
	);
}

function hueOf(colors: Colors): Colors {
	const { red, green, blue } = colors;
	const grey = red.map(
		(value, at) =>
			0.21 * value + 0.72 * (green[at] as number) + 0.07 * (blue[at] as number),
	);
	return mapColors(colors, (values) =>
		values.map((value, at) => value - (grey[at] as number)),
	);
}

const mixColors = (first: Colors, second: Colors, shares: Float32Array) =>
	mapColors(first, (values, channel) =>
		values.map(
			(value, at) =>
				value +
				(shares[at] as number) * ((second[channel][at] as number) - value),
		),
	);
