import type { Picture } from "../../media/media.ts";
import { fillingPicture } from "../fillingPicture.ts";
import type { FramePlan, Pass } from "../framePlan.ts";
import type { Matrix } from "../matrix.ts";
import { viewOf } from "../overlays.ts";
import { type Area, overlayBounds, type Size } from "../placement.ts";
import type { Stage } from "../stage.ts";
import { hasOutputColors, isWide, yuvColors } from "../yuvColors.ts";
import { ColorTable } from "./colorTable.ts";
import { hideFaces } from "./hideFaces.ts";
import { i420Size, layOver, layOverBlack, writeI420 } from "./i420.ts";
import type { PixelReader } from "./pixelReader.ts";
import { seenThrough } from "./seenThrough.ts";

/** In microseconds. */
interface FrameTiming {
	timestamp: number;
	duration: number;
}

type Capture = (timing: FrameTiming) => Promise<VideoFrame>;

/**
 * Makes pictures for an encoder where no graphics card helps. Most moments show one
 * video that fills the canvas, its colours changed, with some things on top: then only
 * those are drawn, and laid over the decoded picture. That takes a fraction of the time
 * of drawing the whole, and looks the same. So do the colours of clips that had to be drawn.
 */
export class SoftwareFilm {
	private capturing?: Capture;
	private readonly freePlanes: Uint8Array[] = [];
	/** The overlays as last drawn. */
	private onTop?: { look: string; area: Area; pixels?: Promise<Uint32Array> };
	private colors?: {
		passes: readonly Pass[];
		space: string;
		table?: ColorTable;
	};

	constructor(
		private readonly stage: Stage,
		private readonly reader: PixelReader,
	) {}

	async draw(
		plan: FramePlan,
		pictures: ReadonlyMap<string, Picture>,
		size: Size,
	): Promise<void> {
		// Overlays that were drawn but never read may be drawn over now.
		if (!this.onTop?.pixels) this.onTop = undefined;
		const filling = fillingPicture(plan, pictures, size);
		const isReadable =
			filling?.format === "I420" && !isWide(filling.colorSpace);
		const picture = isReadable ? filling : undefined;
		const table = this.colorTable(plan, picture?.colorSpace, size);
		const isLaidOver = table && (picture || plan.passes.length > 0);
		const keepsColors =
			picture && !plan.passes.length && hasOutputColors(picture);
		let planes = this.takePlanes(size);
		let filled: Promise<unknown> | undefined;
		if (isLaidOver && picture) {
			await picture.copyTo(planes);
			const faceBlur = plan.clips[0]?.look.faceBlur;
			if (faceBlur) hideFaces(planes, size.width, size.height, faceBlur);
			const view = viewOfFilling(plan, pictures);
			if (view) {
				const seen = this.takePlanes(size);
				seenThrough(view, planes, seen, size.width, size.height);
				this.freePlanes.push(planes);
				planes = seen;
			}
		} else {
			await this.stage.takePictures(plan, pictures);
			const surface = this.reader.surface(size.width, size.height);
			if (isLaidOver) this.stage.drawClips(plan, surface);
			else this.stage.draw(plan, surface);
			filled = this.readInto(planes, size, isLaidOver ? table : undefined);
			// Its failure counts when the picture is asked for.
			filled.catch(() => {});
		}
		if (isLaidOver) await this.drawOnTop(plan, pictures, size);
		const onTop = isLaidOver ? this.onTop : undefined;
		this.capturing = async (timing) => {
			if (onTop) onTop.pixels ??= this.reader.read(onTop.area).then(copyOf);
			await filled;
			const { width, height } = size;
			if (isLaidOver && picture && !keepsColors)
				table.apply(planes, width, height);
			if (onTop?.pixels)
				layOver(planes, width, height, await onTop.pixels, onTop.area);
			const frame = frameOf(planes, size, timing);
			this.freePlanes.push(planes);
			return frame;
		};
	}

	/** The picture drawn last. */
	capture(timing: FrameTiming): Promise<VideoFrame> {
		if (!this.capturing) throw new Error("Nothing has been drawn yet.");
		return this.capturing(timing);
	}

	/** Overlays that look as before are neither drawn nor read again. */
	private async drawOnTop(
		plan: FramePlan,
		pictures: ReadonlyMap<string, Picture>,
		size: Size,
	): Promise<void> {
		const area = overlayBounds(plan.overlays, size);
		if (!area) {
			this.onTop = undefined;
			return;
		}
		const overlays = new Map(pictures);
		for (const { content } of plan.clips) overlays.delete(content.key);
		await this.stage.takePictures(plan, overlays);
		const surface = this.reader.surface(size.width, size.height);
		const look = this.stage.drawOverlays(plan, surface, this.onTop?.look);
		if (look !== this.onTop?.look) this.onTop = { look, area };
	}

	/** What is on the reader's surface now; what is see-through there stays black. */
	private async readInto(
		planes: Uint8Array,
		size: Size,
		table: ColorTable | undefined,
	): Promise<void> {
		const { width, height } = size;
		const pixels = await this.reader.read({ left: 0, top: 0, ...size });
		writeI420(pixels, width, height, planes);
		if (!table) return;
		table.apply(planes, width, height);
		layOverBlack(planes, width, height, pixels);
	}

	/**
	 * What the plan's passes do to the picture's colours; undefined when they do more than
	 * that, or change from picture to picture: a table is worth its making only for many.
	 */
	private colorTable(
		{ passes }: FramePlan,
		colorSpace: Parameters<typeof yuvColors>[0] = outputColors,
		{ height }: Size,
	): ColorTable | undefined {
		const isPossible = passes.every(
			(pass) =>
				pass.kind === "lut" ||
				(pass.kind === "adjust" && !pass.values.blur && !pass.values.sharpness),
		);
		if (!isPossible) return undefined;
		const space = `${colorSpace.matrix} ${colorSpace.fullRange} ${height}`;
		if (this.colors?.space !== space || !areSame(passes, this.colors.passes)) {
			this.colors = { passes, space };
			return undefined;
		}
		this.colors.table ??= new ColorTable(passes, yuvColors(colorSpace, height));
		return this.colors.table;
	}

	private takePlanes({ width, height }: Size): Uint8Array {
		const planes = this.freePlanes.pop();
		const length = i420Size(width, height);
		return planes?.length === length ? planes : new Uint8Array(length);
	}
}

/** How a steady film is seen that fills the canvas. */
function viewOfFilling(
	{ clips: [clip] }: FramePlan,
	pictures: ReadonlyMap<string, Picture>,
): Matrix | undefined {
	const picture = clip && pictures.get(clip.content.key);
	return picture && viewOf(clip.content, picture);
}

function areSame(a: readonly Pass[], b: readonly Pass[]): boolean {
	return (
		a.length === b.length &&
		a.every((pass, i) => {
			const other = b[i] as Pass;
			return pass.kind === "lut" && other.kind === "lut"
				? pass.data === other.data && pass.intensity === other.intensity
				: pass.kind === other.kind &&
						JSON.stringify(pass) === JSON.stringify(other);
		})
	);
}

const outputColors = {
	primaries: "bt709",
	transfer: "bt709",
	matrix: "bt709",
	fullRange: false,
} as const;

const copyOf = (pixels: Uint32Array) => pixels.slice();

const frameOf = (
	planes: Uint8Array,
	{ width, height }: Size,
	timing: FrameTiming,
) =>
	new VideoFrame(planes, {
		format: "I420",
		codedWidth: width,
		codedHeight: height,
		colorSpace: outputColors,
		...timing,
	});
