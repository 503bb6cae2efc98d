import type { Picture } from "../../engine/media/media.ts";
import { planFrame } from "../../engine/render/plan/planFrame.ts";
import { Renderer } from "../../engine/render/renderer.ts";
import { type Look, lookProject } from "./lookProject.ts";

export interface Drawing {
	look: Look;
	/** Addresses of the pictures that it is shown on, the second one for transitions. */
	pictures: readonly string[];
	width: number;
	height: number;
	/** When to look, in seconds. */
	times: readonly number[];
	type: "image/webp" | "image/png";
	quality?: number;
}

let renderer: Renderer | undefined;
const images = new Map<string, Promise<ImageBitmap>>();

/** Draws moments of a look with the engine itself; the pictures come in base64. */
export async function drawLook(drawing: Drawing): Promise<string[]> {
	const { look, width, height, times, type, quality } = drawing;
	renderer ??= new Renderer(
		new OffscreenCanvas(width, height),
		() => Promise.reject(new Error("Looks need no files")),
		() => {},
	);
	renderer.setSize(width, height);
	const pictures = new Map<string, Picture>();
	const names = drawing.pictures.map(
		(address) => `${address} ${width} × ${height}`,
	);
	for (const [i, name] of names.entries())
		pictures.set(
			name,
			pictureOf(
				await cropped(drawing.pictures[i] as string, width, height, name),
			),
		);
	const project = lookProject(look, { width, height }, names);
	const drawn: string[] = [];
	for (const time of times) {
		await renderer.draw(planFrame(project, time), pictures);
		const blob = await renderer.canvas.convertToBlob({ type, quality });
		const bytes = Array.from(new Uint8Array(await blob.arrayBuffer()));
		drawn.push(btoa(bytes.map((byte) => String.fromCharCode(byte)).join("")));
	}
	return drawn;
}

/** The middle of a picture in the size of the canvas. */
function cropped(
	address: string,
	width: number,
	height: number,
	name: string,
): Promise<ImageBitmap> {
	let image = images.get(name);
	if (!image) {
		image = load(address, width, height);
		images.set(name, image);
	}
	return image;
}

async function load(
	address: string,
	width: number,
	height: number,
): Promise<ImageBitmap> {
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.imageSmoothingQuality = "high";
	const response = await fetch(address);
	const whole = await createImageBitmap(await response.blob());
	const scale = Math.max(width / whole.width, height / whole.height);
	const [across, along] = [whole.width * scale, whole.height * scale];
	const corner = [(width - across) / 2, (height - along) / 2] as const;
	context.drawImage(whole, ...corner, across, along);
	return createImageBitmap(canvas);
}

const pictureOf = (image: ImageBitmap): Picture => ({
	...{ image, rotation: 0, flipped: false, timeSec: 0, close() {} },
	width: image.width,
	height: image.height,
});
