import {
	drawMask,
	type MaskPicture,
	readMask,
} from "../../../engine/mask/maskPicture.ts";
import { readableCanvas } from "../../../engine/media/readableCanvas.ts";
import { type Size, sizeWithin } from "../../../engine/render/placement.ts";
import { Notifier, ValueNotifier } from "../../platform/notifier.ts";
import type { Look } from "./lookInto.ts";

/** A place on the picture, in fractions of its width and height. */
export interface Place {
	x: number;
	y: number;
}

/** One thing that the user did to the mask. */
type Stroke =
	| { kind: "brush" | "unbrush" | "lasso"; places: Place[]; width: number }
	| { kind: "add" | "subtract"; picture: MaskPicture }
	| { kind: "all" }
	| { kind: "reset" };

/** What a hand has added to a mask, and the steps so far. */
interface Painted {
	steps: readonly unknown[];
	count: number;
	picture: MaskPicture;
}

/** More than that nobody sees, not even at the photo's full size. */
const longestSide = 2048;
/** Two masks that share so much are the same. */
const sameAgain = 0.9;
/** Others look at what was painted at this size. */
const readSide = 1024;
/** Whether a stroke has done anything is looked up at this size. */
const comparedSide = 512;

/**
 * The part of a picture that the user has painted, circled or tapped. What lies over the
 * picture is the mask itself, so that a tool gets just what its user sees.
 */
export class Mask {
	/** Covers the picture where the mask does. */
	readonly canvas = document.createElement("canvas");
	readonly isEmpty = new ValueNotifier(true);
	readonly canUndo = new ValueNotifier(false);
	readonly canRedo = new ValueNotifier(false);
	/** Tells of every finished change. */
	readonly finished = new Notifier();

	/** What is selected before the user has done anything. */
	#offered?: MaskPicture;
	#strokes: Stroke[] = [];
	#count = 0;
	#running?: Stroke;
	/** What was left of the last strokes that were refined. */
	#refined?: Extract<Stroke, { kind: "add" | "subtract" }>;
	/** The mask without the running stroke. */
	readonly #before = new OffscreenCanvas(1, 1);
	readonly #context: CanvasRenderingContext2D;

	constructor(
		{ width, height }: Size,
		/** With it, a tap selects what lies there. */
		readonly look?: Look,
	) {
		const scale = Math.min(1, longestSide / Math.max(width, height));
		this.canvas.width = Math.max(1, Math.round(width * scale));
		this.canvas.height = Math.max(1, Math.round(height * scale));
		this.#context = contextOf(this.canvas);
		this.#before.width = this.canvas.width;
		this.#before.height = this.canvas.height;
	}

	/** The finger is down; `width` is that of the line, by the width of the picture. */
	begin(kind: "brush" | "unbrush" | "lasso", place: Place, width: number) {
		this.cancel();
		this.#keepBefore();
		const stroke: Stroke = { kind, places: [place], width };
		this.#running = stroke;
		this.#paint(stroke);
	}

	extend(place: Place): void {
		const stroke = this.#running;
		if (!stroke || !("places" in stroke)) return;
		stroke.places.push(place);
		if (stroke.kind === "lasso") {
			this.#restore();
			this.#paint(stroke);
		} else this.#paint(stroke, stroke.places.length - 1);
	}

	/** The finger is up. A stroke that has changed nothing is forgotten. */
	end(): void {
		const stroke = this.#running;
		this.#running = undefined;
		if (stroke) this.#finish(stroke);
	}

	/** A second finger came: it is no stroke but a pinch. */
	cancel(): void {
		if (this.#running) this.#restore();
		this.#running = undefined;
	}

	/** Begins with what a tool has found by itself: that is no step of the user's. */
	offer(picture: MaskPicture): void {
		this.#offered = picture;
		this.#show(this.#count);
	}

	/** Takes a ready mask in, or out of this one. */
	add(picture: MaskPicture): void {
		this.#do({ kind: "add", picture });
	}

	subtract(picture: MaskPicture): void {
		this.#do({ kind: "subtract", picture });
	}

	/** The whole picture. */
	addAll(): void {
		this.#do({ kind: "all" });
	}

	reset(): void {
		this.#do({ kind: "reset" });
	}

	/** Begins anew, without a way back: what was selected has had its use. */
	forget(): void {
		this.#running = undefined;
		this.#offered = undefined;
		this.#strokes = [];
		this.#show(0);
	}

	undo(): void {
		if (this.canUndo.value) this.#show(this.#count - 1);
	}

	redo(): void {
		if (this.canRedo.value) this.#show(this.#count + 1);
	}

	/** What a hand has added since the last tap. */
	get painted(): Painted | undefined {
		const from = this.#firstPainted;
		const [steps, count] = [this.#strokes, this.#count];
		// What can be done again stands behind it.
		if (this.#running || from === count || count < steps.length)
			return undefined;
		this.#clear();
		for (const stroke of this.#strokes.slice(from, count)) this.#paint(stroke);
		const picture = readMask(this.canvas, sizeWithin(this.canvas, readSide));
		this.#draw(count);
		return { steps, count, picture };
	}

	/**
	 * Leaves of what was painted only what was meant, as one step. False when the user went on
	 * meanwhile, or has painted over the same once more: then all of it is meant.
	 */
	refine({ steps, count }: Painted, picture: MaskPicture): boolean {
		if (this.#running || this.#strokes !== steps || this.#count !== count)
			return false;
		const before = this.#strokes.slice(0, this.#firstPainted);
		const last = this.#refined;
		if (last && last === before.at(-1) && isWithin(picture, last.picture))
			return false;
		this.#refined = { kind: "add", picture };
		this.#strokes = [...before, this.#refined];
		this.#count = this.#strokes.length;
		this.#draw(this.#count);
		return true;
	}

	get #firstPainted(): number {
		const isPainted = ({ kind }: Stroke) =>
			kind === "brush" || kind === "lasso";
		const all = this.#strokes.slice(0, this.#count);
		return all.findLastIndex((stroke) => !isPainted(stroke)) + 1;
	}

	/** Whether a hand has a part in what is selected, and not taps alone. */
	get isPainted(): boolean {
		const all = this.#strokes.slice(0, this.#count);
		const reset = all.findLastIndex(({ kind }) => kind === "reset");
		return all
			.slice(reset + 1)
			.some((stroke) => "places" in stroke || stroke.kind === "all");
	}

	/** Whether a place is selected. */
	covers({ x, y }: Place): boolean {
		const { width, height } = this.canvas;
		const { context } = readableCanvas({ width: 1, height: 1 });
		context.drawImage(
			this.canvas,
			-Math.floor(x * width),
			-Math.floor(y * height),
		);
		return (context.getImageData(0, 0, 1, 1).data[3] as number) > 127;
	}

	#do(stroke: Stroke): void {
		this.cancel();
		this.#keepBefore();
		this.#paint(stroke);
		this.#finish(stroke);
	}

	#finish(stroke: Stroke): void {
		const now = this.#overview(this.canvas);
		const before = this.#overview(this.#before);
		if (now.every((value, at) => value === before[at])) {
			this.#restore();
			return;
		}
		this.#strokes = [...this.#strokes.slice(0, this.#count), stroke];
		this.#count++;
		this.#tell(now);
	}

	#draw(count: number): void {
		this.#clear();
		if (this.#offered) this.#paint({ kind: "add", picture: this.#offered });
		for (const stroke of this.#strokes.slice(0, count)) this.#paint(stroke);
	}

	#show(count: number): void {
		this.#count = count;
		this.#draw(count);
		this.#tell(this.#overview(this.canvas));
	}

	#tell(overview: Uint8Array): void {
		this.isEmpty.value = !overview.some((value) => value > 0);
		this.canUndo.value = this.#count > 0;
		this.canRedo.value = this.#count < this.#strokes.length;
		this.finished.notify();
	}

	#overview(picture: HTMLCanvasElement | OffscreenCanvas): Uint8Array {
		const { width, height } = picture;
		const scale = Math.min(1, comparedSide / Math.max(width, height));
		return readMask(picture, {
			width: Math.ceil(width * scale),
			height: Math.ceil(height * scale),
		}).alpha;
	}

	#keepBefore(): void {
		const context = contextOf(this.#before);
		context.globalCompositeOperation = "copy";
		context.drawImage(this.canvas, 0, 0);
	}

	#restore(): void {
		this.#clear();
		this.#context.drawImage(this.#before, 0, 0);
	}

	#clear(): void {
		const { width, height } = this.canvas;
		this.#context.globalCompositeOperation = "source-over";
		this.#context.clearRect(0, 0, width, height);
	}

	/** A line is painted piece by piece, as it came, from one of its places on. */
	#paint(stroke: Stroke, start = 0): void {
		const context = this.#context;
		const { width, height } = this.canvas;
		const takesAway = stroke.kind === "unbrush" || stroke.kind === "subtract";
		context.globalCompositeOperation = takesAway
			? "destination-out"
			: "source-over";
		context.fillStyle = `rgb(${maskColor})`;
		context.strokeStyle = context.fillStyle;
		if (stroke.kind === "reset") this.#clear();
		else if (stroke.kind === "all") context.fillRect(0, 0, width, height);
		else if ("picture" in stroke)
			context.drawImage(
				drawMask(stroke.picture, maskColor),
				0,
				0,
				width,
				height,
			);
		else {
			const points = stroke.places.map(
				({ x, y }) => [x * width, y * height] as const,
			);
			if (stroke.kind === "lasso") fillArea(context, points);
			else paintLine(context, points, start, stroke.width * width);
		}
	}
}

/** Whether one mask covers nearly all that another one of its size does. */
function isWithin({ alpha }: MaskPicture, other: MaskPicture): boolean {
	const covered = alpha.filter((share) => share > 127).length;
	const both = alpha.filter(
		(share, at) => share > 127 && (other.alpha[at] as number) > 127,
	);
	return both.length > sameAgain * covered;
}

type Points = readonly (readonly [x: number, y: number])[];

function fillArea(context: CanvasRenderingContext2D, points: Points): void {
	context.beginPath();
	for (const point of points) context.lineTo(...point);
	context.fill();
}

function paintLine(
	context: CanvasRenderingContext2D,
	points: Points,
	start: number,
	width: number,
): void {
	context.lineCap = "round";
	context.lineWidth = width;
	for (let at = start; at < points.length; at++) {
		const from = points[at - 1];
		const [x, y] = points[at] as Points[number];
		context.beginPath();
		if (from) {
			context.moveTo(...from);
			context.lineTo(x, y);
			context.stroke();
		} else {
			context.arc(x, y, width / 2, 0, 2 * Math.PI);
			context.fill();
		}
	}
}

/** Red, as it shows through on any photo. */
const maskColor = [244, 67, 54] as const;

function contextOf<Canvas extends HTMLCanvasElement | OffscreenCanvas>(
	canvas: Canvas,
) {
	const context = canvas.getContext("2d") as
		| (Canvas extends HTMLCanvasElement
				? CanvasRenderingContext2D
				: OffscreenCanvasRenderingContext2D)
		| null;
	if (!context) throw new Error("This device can't draw masks.");
	return context;
}
