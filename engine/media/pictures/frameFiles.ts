import { pngPart } from "../../photo/file/photoFile.ts";

/** One picture of a moving one, as a file of its own that every browser reads. */
export interface Frame {
	file: Blob;
	/** Its place on the whole picture. */
	left: number;
	top: number;
	width: number;
	height: number;
	durationSec: number;
	/** What it shows through of the pictures before it: all, or nothing. */
	isBlended: boolean;
	/** What becomes of its place after it. */
	leaves: "itself" | "nothing" | "before";
}

type Bytes = Uint8Array<ArrayBuffer>;

/** The pictures of a moving GIF, PNG or WebP, as far as it has arrived; of others none. */
export function framesOf(file: Bytes, type: string): Frame[] {
	const split = {
		"image/gif": ofGif,
		"image/png": ofPng,
		"image/webp": ofWebP,
	};
	const frames: Frame[] = [];
	try {
		for (const frame of split[type as keyof typeof split]?.(file) ?? [])
			frames.push(frame);
	} catch (error) {
		if (!(error instanceof RangeError)) throw error;
		// It was cut short.
	}
	return frames;
}

const leaves = ["itself", "nothing", "before"] as const;

function* ofGif(file: Bytes): Generator<Frame> {
	const view = new DataView(file.buffer);
	const colorsAfter = (flags: number) =>
		flags & 0x80 ? 3 << ((flags & 7) + 1) : 0;
	let at = 13 + colorsAfter(view.getUint8(10));
	const head = file.subarray(0, at);
	let control: Bytes | undefined;
	const skipBlocks = () => {
		while (view.getUint8(at)) at += 1 + view.getUint8(at);
		at++;
	};
	for (;;) {
		const start = at;
		const kind = view.getUint8(at);
		if (kind === 0x21) {
			const isControl = view.getUint8(at + 1) === 0xf9;
			at += 2;
			skipBlocks();
			if (isControl) control = file.subarray(start, at);
			continue;
		}
		if (kind !== 0x2c) return;
		const [left, top, width, height] = [1, 3, 5, 7].map((field) =>
			view.getUint16(start + field, true),
		) as [number, number, number, number];
		at += 11 + colorsAfter(view.getUint8(start + 9));
		skipBlocks();
		const alone = [head.slice(), file.slice(start, at)] as const;
		// It fills its own file.
		alone[0].set(file.subarray(start + 5, start + 9), 6);
		alone[1].fill(0, 1, 5);
		const flags = control?.[3] ?? 0;
		yield {
			file: new Blob([alone[0], control ?? "", alone[1], ";"]),
			left,
			top,
			width,
			height,
			durationSec: ((control?.[4] ?? 0) + 256 * (control?.[5] ?? 0)) / 100,
			isBlended: true,
			leaves: leaves[((flags >> 2) & 7) - 1] ?? "itself",
		};
		control = undefined;
	}
}

function* ofPng(file: Bytes): Generator<Frame> {
	const view = new DataView(file.buffer);
	const head: Bytes[] = [file.subarray(0, 8)];
	let control: DataView | undefined;
	let pixels: Bytes[] = [];
	const frame = (): Frame[] => {
		if (!control || !pixels.length) return [];
		const [width, height, left, top] = [4, 8, 12, 16].map((field) =>
			(control as DataView).getUint32(field),
		) as [number, number, number, number];
		const [signature, first, ...others] = head as [Bytes, Bytes, ...Bytes[]];
		const size = first.slice(8, -4);
		size.set(new Uint8Array(control.buffer, control.byteOffset + 4, 8));
		const parts = pixels.map((part) => pngPart("IDAT", part));
		const all = [signature, pngPart("IHDR", size), ...others, ...parts];
		return [
			{
				file: new Blob([...all, pngPart("IEND", new Uint8Array())]),
				left,
				top,
				width,
				height,
				durationSec: control.getUint16(20) / (control.getUint16(22) || 100),
				isBlended: control.getUint8(25) === 1,
				leaves: leaves[control.getUint8(24)] ?? "itself",
			},
		];
	};
	for (let at = 8; ; ) {
		const end = at + 12 + view.getUint32(at);
		const name = String.fromCharCode(...file.subarray(at + 4, at + 8));
		view.getUint8(end - 1);
		const content = file.subarray(at + 8, end - 4);
		if (name === "fcTL" || name === "IEND") {
			yield* frame();
			if (name === "IEND") return;
			control = new DataView(file.buffer, at + 8);
			pixels = [];
		} else if (name === "IDAT") pixels.push(content);
		else if (name === "fdAT") pixels.push(content.subarray(4));
		else if (!control && name !== "acTL") head.push(file.subarray(at, end));
		at = end;
	}
}

function* ofWebP(file: Bytes): Generator<Frame> {
	const view = new DataView(file.buffer);
	const three = (at: number) =>
		view.getUint16(at, true) + (view.getUint8(at + 2) << 16);
	const isSeeThrough = 0x10;
	for (let at = 12; at < file.length; ) {
		const name = String.fromCharCode(...file.subarray(at, at + 4));
		const size = view.getUint32(at + 4, true);
		const start = at + 8;
		at = start + size + (size % 2);
		if (name !== "ANMF") continue;
		view.getUint8(at - 1);
		const head = new DataView(new ArrayBuffer(30));
		const write = (text: string, to: number) =>
			new TextEncoder().encodeInto(text, new Uint8Array(head.buffer, to));
		write("RIFF", 0);
		head.setUint32(4, 22 + size - 16, true);
		write("WEBPVP8X", 8);
		head.setUint32(16, 10, true);
		head.setUint8(20, isSeeThrough);
		new Uint8Array(head.buffer, 24).set(file.subarray(start + 6, start + 12));
		const flags = view.getUint8(start + 15);
		yield {
			file: new Blob([head.buffer, file.subarray(start + 16, start + size)]),
			left: 2 * three(start),
			top: 2 * three(start + 3),
			width: 1 + three(start + 6),
			height: 1 + three(start + 9),
			durationSec: three(start + 12) / 1000,
			isBlended: (flags & 2) === 0,
			leaves: flags & 1 ? "nothing" : "itself",
		};
	}
}
