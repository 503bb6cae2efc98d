import type { Picture } from "../../media/media.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import type { CropFields } from "../../protocol/stack.ts";
import { isHdr, ToneMapper } from "../highDynamicRange.ts";
import type { Size } from "../placement.ts";
import { isWide, type YuvColors, yuvColors } from "../yuvColors.ts";
import { fillTexture } from "./fillTexture.ts";
import { createTexture } from "./target.ts";

/** How a picture's colours are stored, and so how a shader reads them. */
export type PixelLayout = "rgba" | "i420" | "nv12";

const layouts: Partial<Record<VideoPixelFormat, "i420" | "nv12">> = {
	I420: "i420",
	NV12: "nv12",
};

/** A picture on the graphics side, ready to be drawn. */
export interface Drawable {
	layout: PixelLayout;
	textures: WebGLTexture[];
	/** Of pictures stored as luma and colour differences. */
	colors?: YuvColors;
	/** To show the stored pixels, top row first, turn them clockwise, then mirror them. */
	rotation: number;
	flipped: boolean;
	/** Size as shown. */
	width: number;
	height: number;
	/** Grows with each new picture. */
	version: number;
	/** When a film's picture begins, in seconds of its source. */
	timeSec?: number;
}

/** The newest picture of one clip or overlay. */
export class PictureTexture implements Drawable {
	layout: PixelLayout = "rgba";
	textures: WebGLTexture[] = [];
	colors?: YuvColors;
	rotation = 0;
	flipped = false;
	width = 0;
	height = 0;
	version = 0;
	timeSec = 0;
	private shape = "";
	private bytes = new Uint8Array();
	private isSmooth = true;
	private stored = { width: 0, height: 0 };
	private shown = "";
	private toneMapper?: ToneMapper;

	/**
	 * `copyPlanes`: without a graphics card, handing a video picture to WebGL as it is
	 * takes several times as long as copying its planes.
	 */
	constructor(
		private readonly gl: WebGL2RenderingContext,
		private readonly copyPlanes: boolean,
	) {}

	async update(picture: Picture, path: string): Promise<void> {
		const shown = `${picture.timeSec} ${path}`;
		if (shown === this.shown) return;
		const { image } = picture;
		const layout =
			this.copyPlanes &&
			"format" in image &&
			image.format &&
			!isWide(image.colorSpace)
				? layouts[image.format]
				: undefined;
		if (isHdr(image)) this.updateBright(image as VideoFrame);
		else if (layout) await this.updatePlanes(image as VideoFrame, layout);
		else this.updateWhole(image);
		this.shown = shown;
		this.version++;
		this.timeSec = picture.timeSec;
		this.rotation = picture.rotation;
		this.flipped = picture.flipped;
		this.width = picture.width;
		this.height = picture.height;
	}

	/** Whether a part of the picture has as many pixels as the place where it is shown. */
	isExactAt(place: Size, part: CropFields): boolean {
		const { width, height } = this.stored;
		const [across, down] =
			this.rotation % 180 === 0 ? [width, height] : [height, width];
		const tooWide = place.width - across * (part.cropRight - part.cropLeft);
		const tooHigh = place.height - down * (part.cropBottom - part.cropTop);
		return Math.abs(tooWide) < 0.01 && Math.abs(tooHigh) < 0.01;
	}

	/** Whether pixels run into each other where they don't fit those of the canvas. */
	setSmooth(isSmooth: boolean): void {
		if (isSmooth === this.isSmooth || this.layout === "rgba") return;
		const { gl } = this;
		const filter = isSmooth ? gl.LINEAR : gl.NEAREST;
		gl.activeTexture(gl.TEXTURE0);
		for (const texture of this.textures) {
			gl.bindTexture(gl.TEXTURE_2D, texture);
			gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, filter);
			gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MAG_FILTER, filter);
		}
		this.isSmooth = isSmooth;
	}

	private updateWhole(image: Picture["image"]): void {
		const { gl } = this;
		this.reshape("rgba", "rgba", 1);
		gl.activeTexture(gl.TEXTURE0);
		gl.bindTexture(gl.TEXTURE_2D, this.textures[0] as WebGLTexture);
		const isPhoto = image instanceof ImageBitmap;
		fillTexture(gl, isPhoto ? withinTexture(gl, image) : image);
		// Photos are mostly far larger than their place on the canvas.
		if (isPhoto) makeSmallerCopies(gl);
	}

	private updateBright(frame: VideoFrame): void {
		const { displayWidth, displayHeight } = frame;
		const shape = `bright ${displayWidth} ${displayHeight}`;
		const isNew = this.reshape("rgba", shape, 1);
		this.toneMapper ??= new ToneMapper(this.gl);
		this.toneMapper.map(frame, this.textures[0] as WebGLTexture, isNew);
	}

	private async updatePlanes(
		frame: VideoFrame,
		layout: "i420" | "nv12",
	): Promise<void> {
		const { gl } = this;
		const size = frame.allocationSize();
		if (this.bytes.length < size) this.bytes = new Uint8Array(size);
		const planes = await frame.copyTo(this.bytes);
		const { width, height } = frame.visibleRect as DOMRectReadOnly;
		this.stored = { width, height };
		const halfWidth = Math.ceil(width / 2);
		const halfHeight = Math.ceil(height / 2);
		const isNew = this.reshape(
			layout,
			`${layout} ${width} ${height}`,
			planes.length,
		);
		gl.activeTexture(gl.TEXTURE0);
		gl.pixelStorei(gl.UNPACK_ALIGNMENT, 1);
		for (const [i, plane] of planes.entries()) {
			const channels = i > 0 && layout === "nv12" ? 2 : 1;
			const planeWidth = i > 0 ? halfWidth : width;
			const planeHeight = i > 0 ? halfHeight : height;
			gl.bindTexture(gl.TEXTURE_2D, this.textures[i] as WebGLTexture);
			if (isNew)
				gl.texStorage2D(
					gl.TEXTURE_2D,
					1,
					channels === 2 ? gl.RG8 : gl.R8,
					planeWidth,
					planeHeight,
				);
			gl.pixelStorei(gl.UNPACK_ROW_LENGTH, plane.stride / channels);
			gl.texSubImage2D(
				gl.TEXTURE_2D,
				0,
				0,
				0,
				planeWidth,
				planeHeight,
				channels === 2 ? gl.RG : gl.RED,
				gl.UNSIGNED_BYTE,
				this.bytes,
				plane.offset,
			);
		}
		gl.pixelStorei(gl.UNPACK_ROW_LENGTH, 0);
		this.colors = yuvColors(frame.colorSpace, height);
	}

	/** Makes new textures when the kind or the size of the pictures changes. */
	private reshape(layout: PixelLayout, shape: string, count: number): boolean {
		if (shape === this.shape) return false;
		this.delete();
		this.layout = layout;
		this.shape = shape;
		this.textures = Array.from({ length: count }, () => createTexture(this.gl));
		return true;
	}

	delete(): void {
		for (const texture of this.textures) this.gl.deleteTexture(texture);
		this.textures = [];
		this.toneMapper?.delete();
		this.toneMapper = undefined;
		this.isSmooth = true;
		this.shape = "";
		this.shown = "";
	}
}

/** Old graphics cards take no long pictures. */
function withinTexture(gl: WebGL2RenderingContext, image: ImageBitmap) {
	const { width, height } = image;
	const scale = gl.getParameter(gl.MAX_TEXTURE_SIZE) / Math.max(width, height);
	if (scale >= 1) return image;
	const { canvas, context } = readableCanvas({
		width: Math.max(1, Math.floor(width * scale)),
		height: Math.max(1, Math.floor(height * scale)),
	});
	context.drawImage(image, 0, 0, canvas.width, canvas.height);
	return canvas;
}

/** Keeps the bound texture smooth where it is drawn much smaller than it is. */
function makeSmallerCopies(gl: WebGL2RenderingContext): void {
	gl.generateMipmap(gl.TEXTURE_2D);
	gl.texParameteri(
		gl.TEXTURE_2D,
		gl.TEXTURE_MIN_FILTER,
		gl.LINEAR_MIPMAP_LINEAR,
	);
}
