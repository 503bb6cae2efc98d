import { boxBlur } from "../../../../mask/boxBlur.ts";
import { redrawPart } from "../../../../render/graphics/redrawPart.ts";
import type { Area, Size } from "../../../../render/placement.ts";
import { labAt, labColors } from "../../labColors.ts";
import { skinOf } from "../mesh/faceColors.ts";
import { type FaceFrame, outline } from "../mesh/faceFrame.ts";
import { areaAround } from "../mesh/softLayer.ts";
import { facePixels } from "./facePixels.ts";
import { skinShape } from "./skinShape.ts";

/** A face is looked at this many pixels wide: spots are seen, pores are not. */
const faceWidth = 192;
/** Spots are smaller than this, in widths of the face; what is larger is its shape. */
const spotSize = 0.04;
/** Differences of light and of colour below these are no edges. */
const edges = [0.045, 0.014, 0.014] as const;

const shader = `${labColors}
uniform sampler2D uLight, uHue;
uniform float uAmount;
vec4 redraw(vec2 place) {
	vec4 color = photoAt(place);
	vec2 light = texture(uLight, place).xy;
	vec2 hue = texture(uHue, place).xy;
	if (color.a <= 0.0 || light.y <= 0.0) return color;
	vec3 lab = toLab(color.rgb / color.a) + uAmount * vec3(light.x, hue);
	return vec4(fromLab(lab) * color.a, color.a);
}`;

/**
 * Takes spots and blotches out of a face's skin. Pores and fine hair stay, because all of a
 * place moves by the same way.
 */
export async function evenSkin(
	photo: ImageBitmap,
	frame: FaceFrame,
	amount: number,
): Promise<ImageBitmap> {
	const part = areaAround(frame.points(outline), frame.width * 0.12, photo);
	const { width, height, light, hue } = knownWays(photo, frame, part);
	return redrawPart(photo, {
		part,
		shader,
		layers: {
			uLight: { width, height, numbers: light },
			uHue: { width, height, numbers: hue },
		},
		values: { uAmount: [amount] },
	});
}

type Channels = [
	lights: Float32Array,
	reds: Float32Array,
	yellows: Float32Array,
];

type Ways = ReturnType<typeof waysOf>;

/** Of the last face in each photo: a moving finger only wants more or less of them. */
const known = new WeakMap<ImageBitmap, { place: string; ways: Ways }>();

function knownWays(photo: ImageBitmap, frame: FaceFrame, part: Area): Ways {
	const place = Object.values(part).join();
	const last = known.get(photo);
	if (last?.place === place) return last.ways;
	const ways = waysOf(photo, frame, part);
	known.set(photo, { place, ways });
	return ways;
}

/** For each place its way to even skin: of its light, with how much it is skin, and of its hue. */
function waysOf(photo: ImageBitmap, frame: FaceFrame, part: Area) {
	const { data, width, height, scale } = facePixels(
		photo,
		frame,
		part,
		faceWidth,
	);
	const count = width * height;
	const channels = [0, 1, 2].map(() => new Float32Array(count)) as Channels;
	const [lights, reds, yellows] = channels;
	for (let at = 0; at < count; at++) {
		const color = labAt(data, at);
		lights[at] = color[0];
		reds[at] = color[1];
		yellows[at] = color[2];
	}
	const radius = Math.max(1, Math.round(frame.width * scale * spotSize));
	const clear = withoutSpots(
		channels,
		{ width, height },
		Math.max(1, Math.round(radius * 0.4)),
	);
	const even = clear.map((values, index) =>
		evened(values, width, height, radius, edges[index] as number),
	) as Channels;
	const skin = skinAt(
		frame,
		part,
		{ width, height },
		even,
		skinOf(frame, photo),
	);
	const calm = calmed(even, skin, { width, height }, frame.width * scale);
	// What is as small as a pixel is pores or grain, which nobody wants to miss.
	const ways = calm.map((values, index) =>
		boxBlur(
			values.map((value, at) => value - (channels[index]?.[at] as number)),
			width,
			height,
			1,
		),
	);
	const way = (index: number, at: number) =>
		(skin[at] as number) * (ways[index]?.[at] as number);
	const light = new Float32Array(count * 2);
	const hue = new Float32Array(count * 2);
	for (let at = 0; at < count; at++) {
		const lift = way(0, at);
		// Shine is part of a face; what is darker than its surroundings is not.
		light[at * 2] = lift > 0 ? lift : lift * 0.6;
		light[at * 2 + 1] = skin[at] as number;
		hue[at * 2] = way(1, at);
		hue[at * 2 + 1] = way(2, at);
	}
	return { width, height, light, hue };
}

/** How far shadows under the eyes and shine are evened out, and how far skin takes on one hue. */
const calmLight = 0.28;
const calmHue = 0.45;
/** Skin that is redder than this is flushed, or stands in red light. */
const flushedRedness = 0.038;

/** Even skin whose light and hue also change less from one part of the face to the next. */
function calmed(
	[lights, reds, yellows]: Channels,
	skin: Float32Array,
	{ width, height }: Size,
	faceWidth: number,
): Float32Array[] {
	const radius = Math.max(1, Math.round(faceWidth * 0.1));
	const mean = (values: Float32Array) => boxBlur(values, width, height, radius);
	const ofSkin = (values: Float32Array) =>
		values.map((value, at) => value * (skin[at] as number));
	const around = mean(ofSkin(lights));
	const share = mean(skin);
	const sum = (values: Float32Array) =>
		values.reduce((sum, value) => sum + value, 0);
	const towardsOne = (values: Float32Array, most = 1) => {
		const own = sum(ofSkin(values)) / Math.max(1, sum(skin));
		const hue = Math.min(own, most + 0.5 * (own - most));
		return values.map((value) => value + calmHue * (hue - value));
	};
	return [
		lights.map((light, at) => {
			const near = share[at] as number;
			const even = near > 0.05 ? (around[at] as number) / near : light;
			return light + calmLight * (even - light);
		}),
		towardsOne(reds, flushedRedness),
		towardsOne(yellows),
	];
}

/** How much of a spot goes. */
const spotShare = 0.6;
/** Darker than their surroundings by more than this, spots are moles: they belong to a face. */
const moles = [0.1, 0.2] as const;

/** The same colours where small dark and red spots have those of the skin around them. */
function withoutSpots(
	[lights, reds, yellows]: Channels,
	size: Size,
	radius: number,
): Float32Array[] {
	const lit = most(most(lights, size, radius, 1), size, radius, -1);
	const pale = most(most(reds, size, radius, -1), size, radius, 1);
	const skin = lights.map((light, at) => {
		const darker = (lit[at] as number) - light;
		return 1 - between(darker, ...moles);
	});
	const towards = (values: Float32Array, even: Float32Array) =>
		values.map(
			(value, at) =>
				value +
				spotShare * (skin[at] as number) * ((even[at] as number) - value),
		);
	return [towards(lights, lit), towards(reds, pale), yellows];
}

/** The largest value within `radius` of each one, or with a sign of -1 the smallest. */
function most(
	values: Float32Array,
	{ width, height }: Size,
	radius: number,
	sign: 1 | -1,
): Float32Array {
	const along = (from: Float32Array, step: number, length: number) => {
		const found = from.slice();
		for (let away = -radius; away <= radius; away++) {
			// Rows and columns end where the next ones begin.
			const first = Math.max(0, -away);
			const last = Math.min(length, length - away);
			for (let line = 0; line < from.length / length; line++) {
				const start = step === 1 ? line * length : line;
				for (let place = first; place < last; place++) {
					const at = start + place * step;
					const other = from[at + away * step] as number;
					if ((other - (found[at] as number)) * sign > 0) found[at] = other;
				}
			}
		}
		return found;
	};
	return along(along(values, 1, width), width, height);
}

/** What is left of some values without small differences; edges stay where they are. */
function evened(
	values: Float32Array,
	width: number,
	height: number,
	radius: number,
	edge: number,
): Float32Array {
	const mean = (of: Float32Array) => boxBlur(of, width, height, radius);
	const means = mean(values);
	const squares = mean(values.map((value) => value * value));
	const follows = means.map((own, at) => {
		const varies = Math.max(0, (squares[at] as number) - own * own);
		return varies / (varies + edge * edge);
	});
	const rest = mean(
		means.map((own, at) => own * (1 - (follows[at] as number))),
	);
	const share = mean(follows);
	return values.map(
		(value, at) => (share[at] as number) * value + (rest[at] as number),
	);
}

/** How much each place is bare skin: in the face, like its cheeks, and no feature of it. */
function skinAt(
	frame: FaceFrame,
	part: Area,
	size: Size,
	[lights, reds, yellows]: readonly Float32Array[],
	[light, red, yellow]: readonly [number, number, number],
): Float32Array {
	return skinShape(frame, part, size).map((inside, at) => {
		const share = (lights?.[at] as number) / light;
		const far = Math.hypot(
			(reds?.[at] as number) - red,
			(yellows?.[at] as number) - yellow,
		);
		return inside * between(share, 0.5, 0.75) * (1 - between(far, 0.05, 0.09));
	});
}

const between = (value: number, from: number, to: number) =>
	Math.max(0, Math.min(1, (value - from) / (to - from)));
