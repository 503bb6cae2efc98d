import { boxBlur } from "../../../mask/boxBlur.ts";
import { readColors } from "../../../mask/colors.ts";
import { drawMask, openMask, readMask } from "../../../mask/maskPicture.ts";
import { readableCanvas } from "../../../media/readableCanvas.ts";
import { redrawPart } from "../../../render/graphics/redrawPart.ts";
import type { OpenFile } from "../../../render/openFile.ts";
import { type Size, sizeWithin } from "../../../render/placement.ts";
import { readBeside } from "../../file/readPhoto.ts";
import { addGrain, grainOf } from "../grain.ts";
import type { Retoucher } from "../retoucher.ts";
import { beforeSky, beforeSkyShader } from "./beforeSky.ts";
import { eveningShader } from "./evening.ts";

/** Another sky, whose light falls on everything below. */
export interface Sky {
	/** A file with what the photo's own sky covers. */
	mask: string;
	/** A picture of the other one, which ends at the horizon. */
	path: string;
	/** From 0 to 1: how much of its light falls on the ground. */
	light?: number;
}

/** A sky has no more detail than this. */
const longestSide = 2048;
/** Colours and light are measured this small. */
const measuredSide = 256;
/** Skies are so bright at dusk: by day, the ground is lit well under any of them. */
const duskLight = 0.08;
/**
 * So much of a sky's colour is in the light below it: in the evening all light comes through it,
 * but by day white sunlight outshines a blue sky.
 */
const colorShare = { warm: 0.6, blue: 0.12 };
/** The lower the sun, the redder and the less is its light: so much less. */
const lowSun = 1;
/** What the sun of the day shone on takes on this colour then: walls are no longer white. */
const sunColor = [1.4, 0.9, 0.62];
const [darkest, brightest] = [0.1, 1.4];
/** Where the ground can't get as bright as the sky asks for, the sky does so much of the rest. */
const skyShare = 0.5;
/** In the dark, eyes see no colours: so much of them is left. */
const nightColors = 0.5;
/** A photo whose colours differ less from grey has none. */
const greyColorfulness = 0.012;
/** So far below the horizon, by the photo's longer side, its air lies over things. */
const airReach = 0.03;
const airShare = 0.3;
/** So far below it, ground and water still have an evening sky's colours. */
const glowReach = 0.13;
/** So much of a photo's sky lies above its horizon: the rest are gaps between trees. */
const aboveHorizon = 0.995;

const shader = `${beforeSkyShader}${eveningShader}
uniform sampler2D uSky, uAir, uFar;
uniform vec3 uGain, uWarmSun, uBelow;
uniform float uColors, uLamps, uEvening;
vec4 redraw(vec2 place) {
	vec4 ground = thingAt(place);
	vec4 sky = texture(uSky, place);
	vec3 own = ground.a > 0.0 ? ground.rgb / ground.a : vec3(0.0);
	// Light adds up as it is, not as photos note it down.
	vec3 light = pow(own, vec3(2.2));
	light = mix(vec3(dot(light, vec3(0.21, 0.72, 0.07))), light, uColors);
	light *= mix(vec3(1.0), uWarmSun, smoothstep(0.05, 0.5, dot(light, vec3(0.21, 0.72, 0.07))));
	light *= uGain;
	vec3 evening = inEvening(light, uBelow, pow(sky.rgb, vec3(2.2)), texture(uFar, place).a);
	vec3 lit = pow(mix(light, evening, uEvening), vec3(1.0 / 2.2));
	// Lamps shine by themselves.
	lit = mix(lit, own, smoothstep(0.7, 1.0, max(own.r, own.g)) * uLamps);
	lit = mix(lit, sky.rgb, texture(uAir, place).a * ${airShare});
	float whole = photoAt(place).a;
	return vec4(min(lit, 1.0) * ground.a + sky.rgb * (whole - ground.a), whole);
}`;

export const sky: Retoucher<Sky> = async (
	photo,
	{ mask: maskPath, path, light = 1 },
	openFile,
	isWide,
) => {
	const mask = await openMask(maskPath, openFile);
	const { ground, horizon, uAir, uFar } = groundOf(mask, photo);
	const uSky = await skyOver(photo, path, horizon, openFile, isWide);
	const size = sizeWithin(photo, measuredSide);
	const covers = readMask(mask, size).alpha;
	const before = lightIn(photo, size, covers);
	const after = lightIn(uSky, size, covers);
	const glow = lightIn(uSky, size, rowsAt(horizon, size));
	const wanted = dayIn(after) / dayIn(before);
	const brighter = Math.min(brightest, Math.max(darkest, wanted));
	const isGrey = colorsIn(photo) < greyColorfulness;
	exposeSky(uSky, Math.min(1, brighter / wanted) ** skyShare, isGrey);
	// Over a large photo it is stretched, and would show coarser grain.
	addGrain(uSky, (grainOf(photo, mask) * uSky.width) / photo.width);
	const tint = isGrey ? [1, 1, 1] : tintBetween(before, after);
	const night = Math.max(0, 1 - brighter);
	const [red, , blue] = tint as Light;
	const low = Math.min(1, blue / red) ** lowSun;
	const { width, height } = photo;
	return redrawPart(photo, {
		part: { left: 0, top: 0, width, height },
		shader,
		layers: { ...beforeSky(photo, ground), uSky, uAir, uFar },
		values: {
			uGain: tint.map((color) => (color * brighter * low) ** light),
			uWarmSun: sunColor.map((color) => color ** (2 * light * (1 - low))),
			uColors: [1 - light * (1 - nightColors) * night],
			uEvening: [light * eveningIn(glow)],
			uBelow: isGrey ? [1, 1, 1] : glow.map((color) => color / greyOf(glow)),
			uLamps: [1 - dayIn(before)],
		},
	});
};

type Light = [red: number, green: number, blue: number];

/** How much light of each colour comes from what a mask covers, on average. */
function lightIn(
	picture: ImageBitmap | OffscreenCanvas,
	size: Size,
	covers: Uint8Array,
): Light {
	const { context } = readableCanvas(size);
	context.drawImage(picture, 0, 0, size.width, size.height);
	const { data } = context.getImageData(0, 0, size.width, size.height);
	const light: Light = [0, 0, 0];
	let weight = 1e-6;
	for (const [at, cover] of covers.entries()) {
		weight += cover;
		for (let color = 0; color < 3; color++)
			(light[color] as number) +=
				cover * ((data[at * 4 + color] as number) / 255) ** 2.2;
	}
	return light.map((sum) => Math.max(0.002, sum / weight)) as Light;
}

const greyOf = ([red, green, blue]: Light) =>
	0.21 * red + 0.72 * green + 0.07 * blue;

/** From 0 at night to 1 on a bright day. */
const dayIn = (light: Light) => greyOf(light) / (greyOf(light) + duskLight);

/** From 0 by day to 1 when a sky glows at its horizon. */
const eveningIn = ([red, , blue]: Light) =>
	Math.min(1, Math.max(0, red / blue - 1));

/** Covers what lies around the horizon. */
function rowsAt(horizon: number, { width, height }: Size): Uint8Array {
	const covers = new Uint8Array(width * height);
	const row = (place: number) => Math.round(place * height) * width;
	return covers.fill(
		255,
		row(Math.max(0, horizon - glowReach)),
		row(horizon + glowReach),
	);
}

/** The colour that the ground takes on when the light of one sky takes the place of another's. */
function tintBetween(before: Light, after: Light): Light {
	const [old, other] = [colorBelow(before), colorBelow(after)];
	const tint = other.map((light, at) => light / (old[at] as number)) as Light;
	const scale = 1 / greyOf(tint);
	return tint.map((color) => color * scale) as Light;
}

function colorBelow(sky: Light): Light {
	const [red, , blue] = sky;
	const warmth = red ** 2 / (red ** 2 + blue ** 2);
	const share = colorShare.blue + warmth * (colorShare.warm - colorShare.blue);
	return sky.map((light) => (light / greyOf(sky)) ** share) as Light;
}

/** How far a photo's colours are from grey, on average. */
function colorsIn(photo: ImageBitmap): number {
	const { red, green, blue } = readColors(
		photo,
		sizeWithin(photo, measuredSide),
	);
	const sum = red.reduce((all, each, at) => {
		const others = [green[at] as number, blue[at] as number];
		return all + Math.max(each, ...others) - Math.min(each, ...others);
	}, 0);
	return sum / red.length;
}

/** Lets less light of a sky into the camera, and colours only if the photo has any. */
function exposeSky(sky: OffscreenCanvas, gain: number, isGrey: boolean): void {
	const context = sky.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.save();
	context.resetTransform();
	const cover = (color: string, mode: GlobalCompositeOperation) => {
		context.globalCompositeOperation = mode;
		context.fillStyle = color;
		context.fillRect(0, 0, sky.width, sky.height);
	};
	if (isGrey) cover("#888", "saturation");
	const level = Math.round(255 * gain ** (1 / 2.2));
	if (level < 255) cover(`rgb(${level} ${level} ${level})`, "multiply");
	context.restore();
}

/** The other sky where it stands over the photo: its horizon lies on the photo's. */
async function skyOver(
	photo: Size,
	path: string,
	horizon: number,
	openFile: OpenFile,
	isWide: boolean,
): Promise<OffscreenCanvas> {
	const picture = await readBeside(await openFile(path), isWide);
	const size = sizeWithin(photo, longestSide);
	const { canvas, context } = readableCanvas(size, "high");
	const down = horizon * size.height;
	const scale = Math.max(size.width / picture.width, down / picture.height);
	const [width, height] = [picture.width * scale, picture.height * scale];
	const left = (size.width - width) / 2;
	context.drawImage(picture, left, down - height, width, height);
	// Below, it is seen through gaps only.
	context.translate(0, 2 * down);
	context.scale(1, -1);
	context.drawImage(picture, left, down - height, width, height);
	picture.close();
	return canvas;
}

interface Ground {
	/** All that is no sky. */
	ground: OffscreenCanvas;
	/** How low the sky reaches, as a fraction of the photo's height. */
	horizon: number;
	/** Where the air before far things is seen. */
	uAir: OffscreenCanvas;
	/** The farthest ground, which lies below open sky. */
	uFar: OffscreenCanvas;
}

/** The same mask serves one sky after the other. */
const known = new WeakMap<OffscreenCanvas, Ground>();

function groundOf(mask: OffscreenCanvas, photo: Size): Ground {
	const before = known.get(mask);
	if (before) return before;
	const { canvas, context } = readableCanvas(mask);
	context.fillRect(0, 0, mask.width, mask.height);
	context.globalCompositeOperation = "destination-out";
	context.drawImage(mask, 0, 0);
	const size = sizeWithin(photo, measuredSide);
	const { alpha } = readMask(mask, size);
	const all = alpha.reduce((sum, cover) => sum + cover, 0);
	let above = 0;
	let row = 0;
	while (row < size.height && above < aboveHorizon * all) {
		const line = alpha.subarray(row * size.width, (row + 1) * size.width);
		above += line.reduce((sum, cover) => sum + cover, 0);
		row++;
	}
	const ground = {
		ground: canvas,
		horizon: row / size.height,
		uAir: drawMask({
			...size,
			alpha: Uint8Array.from(besideSky(alpha, size, row, airReach)),
		}),
		uFar: drawMask({ ...size, alpha: farBelow(alpha, size, row) }),
	};
	known.set(mask, ground);
	return ground;
}

/** How near the sky's lowest part is. */
function besideSky(
	alpha: Uint8Array,
	{ width, height }: Size,
	horizon: number,
	part: number,
): Float32Array {
	const reach = Math.max(1, Math.round(measuredSide * part));
	// What stands out above the horizon, such as heads and trees, is near.
	const high = Math.max(0, horizon - 2 * reach) * width;
	const low = Float32Array.from(alpha).fill(0, 0, high);
	return boxBlur(boxBlur(low, width, height, reach), width, height, reach);
}

function farBelow(alpha: Uint8Array, size: Size, horizon: number) {
	const reach = measuredSide * glowReach;
	return Uint8Array.from(
		besideSky(alpha, size, horizon, glowReach),
		(near, at) => {
			const above = Math.max(0, horizon - Math.floor(at / size.width));
			return Math.min(255, 2 * near) * Math.max(0, 1 - above / reach);
		},
	);
}
