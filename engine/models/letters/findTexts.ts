import type { MaskPicture } from "../../mask/maskPicture.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import { loadRuntime, type Models, type OnLoading } from "../models.ts";
import { colorPlanes } from "../pictures/colorPlanes.ts";
import { lettersOnAnyGround } from "./lettersOnAnyGround.ts";
import { lettersOnPlainGround } from "./lettersOnPlainGround.ts";
import {
	isInside,
	linesOf,
	middleOf,
	type Place,
	type TextLine,
} from "./textLines.ts";

/** A line of text, with its place in fractions of the picture. */
export interface FoundText {
	/** The corners of its box in their order. */
	corners: readonly Place[];
	/** What its letters cover, where they can be told from the ground. */
	letters?: Letters;
}

interface Letters {
	mask: MaskPicture;
	/** Puts the mask's pixels into their place, in fractions of the picture. */
	place: [a: number, b: number, c: number, d: number, e: number, f: number];
}

/** The picture's longer side as the model sees it: small signs need that much … */
const nearSide = 1280;
/** … and of large titles it sees only letters unless it stands back. */
const farSide = 480;
/** So high are titles from afar at least, in pixels, and so much longer than high. */
const leastTitleHeight = 36;
const leastTitleLength = 1.5;
/** Lines that are as high, by the picture's longer side, are seen from afar, too. */
const seenFromAfar = 0.08;
/** Lines that are lower than this share of a title, and parts that are shorter, are others. */
const sameHeight = 0.6;
/** Of what is larger than this share of the picture, only what is so much longer than high is a line: the model also takes eyes, buttons and patterns for letters. */
const largeLineShare = 0.04;
const leastLength = 2;
/** What stands upright is often a row of windows or frames: a line there is so much longer than wide. */
const leastStandingLength = 3;
/** Short words and numbers are told by their clear letters. */
const leastClearLength = 1.3;
const sameLength = 0.9;
/** Letters are told from the ground at this size, with so much around them. */
const seenLineHeight = 56;
const aroundLine = 0.2;
/** On plain ground they are followed so much further, by the line's height. */
const aroundStrokes = 0.6;
/** Small ones are enlarged for it, so many times at most. */
const mostEnlarged = 3;
/** So many of the picture's pixels around letters are mixed with them. */
const softEdge = 1;

type Seen = ImageBitmap | OffscreenCanvas;

/** `pictures` are many of a film in one: what moves is blurred, and only what lies over it is clear. */
export type TextSource = "photo" | "film" | "pictures";

/** Then letters need not differ by more from what is behind them. */
const contrastOnBlurred = 25;

/**
 * All lines of text in a picture, however they are turned. Those of photos mostly stand on signs
 * and clothes; those of films were put over them, and their ground changes.
 */
export async function findTexts(
	picture: ImageBitmap,
	models: Models,
	onLoading?: OnLoading,
	source: TextSource = "film",
): Promise<FoundText[]> {
	const isPhoto = source === "photo";
	const [model] = await models.open(["onnxTexts"], onLoading);
	const { Tensor } = await loadRuntime();
	const linesFrom = async (seen: Seen, side: number) => {
		const scale = side / Math.max(seen.width, seen.height);
		const size = {
			width: Math.max(1, Math.round(seen.width * scale)),
			height: Math.max(1, Math.round(seen.height * scale)),
		};
		const planes = colorPlanes(seen, size, side);
		const { inputNames, outputNames } = model;
		const answers = await model.run({
			[inputNames[0] as string]: new Tensor("float32", planes, [
				...[1, 3, side, side],
			]),
		});
		const shares = answers[outputNames[0] as string]?.data as Float32Array;
		return linesOf(shares, size, side);
	};
	const linesIn = async (seen: Seen) => {
		const fromAfar = await linesFrom(seen, farSide);
		const titles = fromAfar.filter(
			({ length, height }) =>
				height * farSide > leastTitleHeight &&
				length > height * leastTitleLength,
		);
		// Up close, a row of figures looks like letters.
		const isLine = (line: TextLine) =>
			!isPhoto ||
			line.height < seenFromAfar ||
			fromAfar.some(
				(other) =>
					isInside(middleOf(other.corners), line) ||
					isInside(middleOf(line.corners), other),
			);
		const near = await linesFrom(seen, nearSide);
		return withTitles(near.filter(isLine), titles);
	};
	const lines = await linesIn(picture);
	const found = lines.flatMap((line) => {
		const { length, height, corners } = line;
		// From near and from afar the same word may be found twice.
		const isPart = lines.some(
			(other) =>
				other.length > length &&
				height > other.height * sameHeight &&
				isInside(middleOf(corners), other),
		);
		if (isPart) return [];
		const isLong = height < largeLineShare || length > height * leastLength;
		if (!isLong && length < height * leastClearLength) return [];
		const letters = lettersOf(picture, corners, source);
		return isLong || letters ? { corners, letters } : [];
	});
	return isPhoto ? [...found, ...(await standingTexts(found))] : found;

	/** The texts that run up or down. */
	async function standingTexts(known: readonly FoundText[]) {
		const turned = onItsSide(picture);
		const lines = [
			...(await linesFrom(turned, farSide)),
			...(await linesFrom(turned, nearSide)),
		].map(turnedBack);
		lines.sort((one, other) => other.length - one.length);
		const standing: FoundText[] = [];
		for (const line of lines) {
			const { corners, length, height } = line;
			const isKnown = [...known, ...standing].some(
				(other) =>
					isInside(middleOf(corners), other) ||
					isInside(middleOf(other.corners), line),
			);
			if (isKnown || length < height * leastStandingLength) continue;
			// Without clear letters it may as well be a fence.
			const letters = lettersOf(picture, corners, source);
			if (letters) standing.push({ corners, letters });
		}
		return standing;
	}
}

/** The picture turned by a quarter, clockwise: the model reads no text that runs up or down. */
function onItsSide(picture: ImageBitmap): OffscreenCanvas {
	const { width, height } = picture;
	const { canvas, context } = readableCanvas({ width: height, height: width });
	context.translate(height, 0);
	context.rotate(Math.PI / 2);
	context.drawImage(picture, 0, 0);
	return canvas;
}

const turnedBack = (line: TextLine): TextLine => ({
	...line,
	corners: line.corners.map(({ x, y }) => ({ x: y, y: 1 - x })),
});

function lettersOf(
	picture: ImageBitmap,
	corners: readonly Place[],
	source: TextSource,
): Letters | undefined {
	const ground = {
		liesOver: source !== "photo",
		leastContrast: source === "pictures" ? contrastOnBlurred : undefined,
	};
	return (
		(source === "photo"
			? lookAt(picture, corners, aroundStrokes, lettersOnPlainGround)
			: undefined) ??
		lookAt(picture, corners, aroundLine, (...line) =>
			lettersOnAnyGround(...line, ground),
		)
	);
}

/** Looks at a line as if it lay level. */
function lookAt(
	picture: ImageBitmap,
	[from, to, , below]: readonly Place[],
	aroundShare: number,
	find: typeof lettersOnPlainGround,
): Letters | undefined {
	if (!from || !to || !below) return undefined;
	const { width, height } = picture;
	const way = (to: Place) =>
		Math.hypot((to.x - from.x) * width, (to.y - from.y) * height);
	const scale = Math.min(mostEnlarged, seenLineHeight / way(below));
	const lineHeight = Math.max(1, Math.round(way(below) * scale));
	const length = Math.max(1, Math.round(way(to) * scale));
	const around = Math.ceil(lineHeight * aroundShare);
	const along = [(to.x - from.x) / length, (to.y - from.y) / length] as const;
	const aside = [
		(below.x - from.x) / lineHeight,
		(below.y - from.y) / lineHeight,
	] as const;
	const place: Letters["place"] = [
		...along,
		...aside,
		from.x - around * (along[0] + aside[0]),
		from.y - around * (along[1] + aside[1]),
	];
	const size = {
		width: length + 2 * around,
		height: lineHeight + 2 * around,
	};
	const { context } = readableCanvas(size);
	context.imageSmoothingQuality = "high";
	context.setTransform(new DOMMatrix(place).inverse());
	context.drawImage(picture, 0, 0, 1, 1);
	const { data } = context.getImageData(0, 0, size.width, size.height);
	const alpha = find(
		{ ...size, data },
		around,
		Math.max(2, Math.ceil(softEdge * scale)),
	);
	return alpha && { mask: { ...size, alpha }, place };
}

/** Puts titles in the place of what was seen of their letters. */
function withTitles(
	lines: readonly TextLine[],
	titles: readonly TextLine[],
): TextLine[] {
	let all = [...lines];
	for (const title of titles) {
		const parts = all.filter(({ corners }) =>
			isInside(middleOf(corners), title),
		);
		// From afar, several small lines may look like one.
		if (parts.some(({ height }) => height < title.height * sameHeight))
			continue;
		// The nearer look is the finer one.
		if (parts.some(({ length }) => length > title.length * sameLength))
			continue;
		all = [...all.filter((line) => !parts.includes(line)), title];
	}
	return all;
}
