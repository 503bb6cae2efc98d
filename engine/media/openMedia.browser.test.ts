/*
 * Runs openMedia in a browser on stored fixtures, on films that makeVideo builds and on bytes put
 * together by hand. The tests go the way of a caller: open a blob, take a reader from
 * `pictures()`, ask it for moments with `frameAt`, and close what was handed out. What comes back
 * is judged by pixels, times or numbers painted into the film. Others spoil, cut or empty the
 * bytes and expect a telling error, or good pictures from what is left. One swaps
 * `Blob.prototype.stream` for a counting double, which has to be put back afterwards.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import type { MediaInfo } from "../protocol/mediaInfo.ts";
import { requirePicture } from "./film/requirePicture.ts";
import { openMedia } from "./openMedia.ts";
import { makeVideo, numberIn } from "./testVideo.ts";

/**
 * Maps paths such as "./fixtures/turned.mp4" to URLs. Only the addresses are loaded eagerly; the
 * bytes come when a test fetches them.
 */
const fixtures = import.meta.glob<string>("./fixtures/*", {
	query: "?url",
	import: "default",
	eager: true,
});

async function fixture(name: string): Promise<Blob> {
	// The cast hides a name that isn't among the fixtures: the types won't catch a misspelt one.
	return (await fetch(fixtures[`./fixtures/${name}`] as string)).blob();
}

/** Real files as phones, messengers and programs make them. */
const opened: Record<string, Partial<MediaInfo>> = {
	"turned.mp4": { width: 36, height: 64, duration: 1, fps: 10 },
	"tenBit.mp4": { width: 64, height: 36, bitDepth: 10 },
	"widePixels.mp4": { width: 85, height: 36 },
	"editList.mp4": { duration: 0.6 },
	"cutOnPhone.mp4": { duration: 0.5, fps: 10 },
	"variableRate.mp4": { isVFR: true, hasAudio: false },
	"cutShort.mp4": { width: 64, height: 36, fps: 10 },
	"cutOff.m2ts": { width: 128, height: 72, fps: 10 },
	"animated.gif": { kind: "image", duration: 0.4, width: 32 },
	"turned.jpg": { kind: "image", width: 36, height: 64, duration: 0 },
	"turned.tif": { kind: "image", width: 36, height: 64, duration: 0 },
};

test.for(Object.entries(opened))("opens %s", async ([name, info]) => {
	const media = await openMedia(await fixture(name));
	// Only the listed fields are compared. A duration may be off by less than 0.005 s, but 0 is
	// falsy, so the stills keep their exact 0.
	expect(media.info).toMatchObject({
		...info,
		...(info.duration && { duration: expect.closeTo(info.duration, 2) }),
	});
	const { duration, width, height } = media.info;
	const pictures = media.pictures();
	// The last moment is where the film is already over, and must still give a picture. For stills
	// all three are 0.
	for (const time of [0, duration / 2, duration]) {
		const picture = await pictures?.frameAt(time);
		// Pictures must report the same size as `info`, also where a phone stored them lying on
		// their side.
		expect(picture).toMatchObject({ width, height });
		picture?.close();
	}
	pictures?.close();
	media.close();
});

test("a TIFF stands upright", async () => {
	const media = await openMedia(await fixture("turned.tif"));
	const picture = await media.pictures()?.frameAt(0);
	const canvas = new OffscreenCanvas(36, 64).getContext("2d");
	canvas?.drawImage(picture?.image as ImageBitmap, 0, 0);
	// The first of a pixel's four values is its red.
	const redAt = (x: number, y: number) =>
		canvas?.getImageData(x, y, 1, 1).data[0];
	// Red belongs in the top right corner only. The image is drawn without any turning here, so it
	// must already be upright itself.
	expect([redAt(30, 5), redAt(5, 5), redAt(30, 60)]).toEqual([255, 0, 0]);
	picture?.close();
	media.close();
});

test("begins anywhere in a film whose first packet explains the others", async () => {
	const media = await openMedia(await fixture("oldEncoder.mp4"));
	// Going backwards with a new reader each time, none can lean on what an earlier one has read
	// from the start.
	for (const time of [0.9, 0.5, 0.2]) {
		const pictures = media.pictures();
		const picture = await pictures?.frameAt(time);
		expect(picture?.timeSec).toBeCloseTo(time, 2);
		picture?.close();
		pictures?.close();
	}
	media.close();
});

test.for(["moving.gif", "moving.png", "moving.webp"])(
	"%s plays at its own speed, begins anew and stays see-through",
	async (name) => {
		const media = await openMedia(await fixture(name));
		expect(media.info.duration).toBeCloseTo(0.4, 2);
		const pictures = media.pictures();
		const opacityAt = async (timeSec: number) => {
			const picture = await pictures?.frameAt(timeSec);
			// A new canvas is fully transparent, so the opacity read below comes from this picture
			// alone.
			const context = new OffscreenCanvas(16, 16).getContext("2d");
			context?.drawImage(picture?.image as ImageBitmap, 0, 0);
			picture?.close();
			return context?.getImageData(8, 8, 1, 1).data[3];
		};
		// Nothing for a fifth of a second, then a green one.
		for (const round of [0, 0.4, 4]) {
			// The rounds are the first, second and eleventh time through: 4.1 s is ten plays of
			// 0.4 s and 0.1 s more. Both moments lie in the middle of a picture, where rounding
			// can't tip them into the next. From the second round on, the green must be gone
			// again.
			expect(await opacityAt(round + 0.1)).toBe(0);
			expect(await opacityAt(round + 0.3)).toBe(255);
		}
		pictures?.close();
		media.close();
	},
);

test.for(["gif", "png", "webp"])(
	"shows each picture of a moving %s as the browser's own decoder does",
	async (kind) => {
		const file = await fixture(`wandering.${kind}`);
		const decoder = new ImageDecoder({
			data: await file.arrayBuffer(),
			type: `image/${kind}`,
		});
		const media = await openMedia(file);
		const pictures = media.pictures();
		const context = new OffscreenCanvas(32, 24).getContext("2d");
		// Both decoders draw on the same canvas, so it is cleared first. Without an image it stays
		// blank, which then differs from what the browser shows.
		const pixelsOf = (image?: CanvasImageSource) => {
			context?.clearRect(0, 0, 32, 24);
			if (image) context?.drawImage(image, 0, 0);
			return context?.getImageData(0, 0, 32, 24).data;
		};
		// Also back to one before.
		for (const frameIndex of [0, 1, 3, 2]) {
			// Aims at the middle of pictures that last a tenth of a second: number 3 is asked for
			// at 0.35 s. Jumping from 1 to 3 shows whether 2 was still drawn beneath, as later
			// pictures may cover only a part.
			const picture = await pictures?.frameAt(frameIndex / 10 + 0.05);
			const { image } = await decoder.decode({ frameIndex });
			expect(pixelsOf(picture?.image)).toEqual(pixelsOf(image));
			picture?.close();
			image.close();
		}
		media.close();
		decoder.close();
	},
);

test.for([
	["oldPhone.mp4", "codec", "MPEG-4 Part 2"],
	["noIndex.mp4", "incomplete", "incomplete"],
	["photo.heic", "unsupported", "HEIC"],
] as const)("refuses %s and says why", async ([name, problem, word]) => {
	// `problem` is what code can act on, the message is for people; of that only one word has to
	// occur.
	await expect(openMedia(await fixture(name))).rejects.toMatchObject({
		problem,
		message: expect.stringContaining(word),
	});
});

test("opens the photos of phones, also where the browser can't read them", async () => {
	const media = await openMedia(await fixture("green.heic"));
	expect(media.info).toMatchObject({ width: 64, height: 48 });
	const picture = await media.pictures()?.frameAt(0);
	const canvas = new OffscreenCanvas(64, 48);
	const context = canvas.getContext("2d");
	context?.drawImage(picture?.image as ImageBitmap, 0, 0);
	// The zeros stand in when there is no canvas; green then fails the check below.
	const [red = 0, green = 0] = context?.getImageData(8, 8, 1, 1).data ?? [];
	// Ranges instead of exact values, as lossy compression shifts colours a little.
	expect([red < 80, green > 180]).toEqual([true, true]);
	picture?.close();
	media.close();
});

test("shows what has arrived of a photo that was cut short", async () => {
	const canvas = new OffscreenCanvas(64, 640);
	const context = canvas.getContext("2d");
	if (!context) throw new Error("No canvas to draw on");
	context.fillStyle = "#f00";
	context.fillRect(0, 0, 64, 640);
	const photo = await canvas.convertToBlob({ type: "image/jpeg" });
	// JPEGs are stored from top to bottom here, so the loss falls on the lowest rows, far from the
	// pixel that is read at 8, 8.
	const media = await openMedia(photo.slice(0, photo.size - 100));
	expect(media.info).toMatchObject({ width: 64, height: 640 });
	const picture = await media.pictures()?.frameAt(0);
	context.drawImage(picture?.image as ImageBitmap, 0, 0);
	const [red, green] = context.getImageData(8, 8, 1, 1).data;
	// The canvas still holds the red it was painted with, which is 255. Only the JPEG's slightly
	// changed 254 proves that the photo was drawn over it.
	expect([red, green]).toEqual([254, 0]);
	picture?.close();
	media.close();
});

test("refuses a video that promises pictures and has none", async () => {
	const video = await makeVideo({ seconds: 1, sound: false });
	const bytes = new Uint8Array(await video.arrayBuffer());
	// Latin-1 makes one character of each byte, so a place in the text is also a place in the
	// bytes.
	const pictures = new TextDecoder("latin1").decode(bytes).indexOf("mdat") + 8;
	// Everything from there to the end is overwritten. Opening must still succeed, and the damage
	// shows only when a picture is asked for.
	const media = await openMedia(new Blob([bytes.fill(0xaa, pictures)]));
	await expect(requirePicture(media)).rejects.toThrow("damaged");
	media.close();
});

test("refuses what is empty or no media", async () => {
	await expect(openMedia(new Blob())).rejects.toThrow("empty");
	await expect(openMedia(new Blob(["a letter"]))).rejects.toThrow(
		"not a video",
	);
	// Exactly the 16 bytes that openMedia looks at. "RIFF" also begins WebP files, so the name at
	// byte 8 has to decide.
	const avi = new Blob(["RIFF\0\0\n\0AVI LIST"]);
	await expect(openMedia(avi)).rejects.toThrow("cannot open AVI");
});

test("finds every picture, whatever way it is asked for", async () => {
	// Uneven gaps, so that no steady frame rate can be used to work out a picture's number.
	const times = [0, 0.03, 0.07, 0.5, 0.52, 1.4, 1.5, 1.9];
	const video = await makeVideo({ seconds: 2, times, keyFrameEverySec: 0.6 });
	const media = await openMedia(video);
	const pictures = media.pictures();
	const ask = async (time: number) => {
		const picture = await pictures?.frameAt(time);
		// The number is read before closing, as the image can't be relied on afterwards.
		const number = picture && numberIn(picture.image);
		picture?.close();
		return number;
	};
	// A picture stays until the next begins: at 1.45 s it is number 5, which began at 1.4.
	const shownAt = (time: number) => times.findLastIndex((t) => t <= time);
	const forward = [0, 0.02, 0.03, 0.2, 0.5, 0.51, 0.52, 1, 1.45, 1.9, 1.99];
	const scattered = [1.45, 0.06, 1.95, 0.51, 0.4, 0.03, 1.4];
	for (const time of [...forward, ...scattered])
		expect(await ask(time), `at ${time} s`).toBe(shownAt(time));
	// Many at once are answered in order.
	expect(await Promise.all(scattered.map(ask))).toEqual(scattered.map(shownAt));
	pictures?.close();
	media.close();
});

test("quick jumps never show each other's pictures", async () => {
	const video = await makeVideo({ seconds: 4, sound: false });
	const media = await openMedia(video);
	const pictures = media.pictures();
	for (let jump = 1; jump < 60; jump++) {
		// Steps through 74, 28, 102, 56, 10 and so on: 59 different even numbers out of the 120
		// pictures, by leaps far forwards or back.
		const number = (jump * 74) % 120;
		const picture = await pictures?.frameAt(number / 30);
		expect(picture?.timeSec).toBeCloseTo(number / 30, 3);
		// The time alone could be right while the pixels belong to another jump.
		expect(picture && numberIn(picture.image)).toBe(number);
		picture?.close();
	}
	pictures?.close();
	media.close();
});

test("reads on behind a damaged stretch", async () => {
	const video = await makeVideo({ seconds: 3, sound: false });
	const bytes = new Uint8Array(await video.arrayBuffer());
	// With bytes spread evenly over the three seconds, this spoils about 1.2 to 1.8 s: 1.6 lies
	// within, 2.5 well behind.
	bytes.fill(0xaa, bytes.length * 0.4, bytes.length * 0.6);
	const damaged = await openMedia(new Blob([bytes]));
	const pictures = damaged.pictures();
	const ask = async (time: number) => {
		const picture = await pictures?.frameAt(time);
		const number = picture && numberIn(picture.image);
		picture?.close();
		return number;
	};
	await expect(ask(1.6)).rejects.toThrow();
	expect(await ask(2.5)).toBe(75);
	// Reading ahead meets the damage while nobody waits for a picture.
	for (const end of [24, 27, 30, 33, 36]) {
		// Stops at different distances before the damage, from 0.8 to 1.2 s. Pictures that fail on
		// the way don't matter, only that 2.5 s can be read afterwards.
		for (let number = 0; number < end; number++)
			await ask(number / 30).catch(() => {});
		expect(await ask(2.5), `after picture ${end}`).toBe(75);
	}
	pictures?.close();
	damaged.close();
});

test("a film keeps none of its bytes ready while nobody reads it", async () => {
	// Blobs whose stream was begun and has neither ended nor been cancelled.
	const ready = new Set<Blob>();
	// Taken before the spy replaces it, or the double would call itself.
	const { stream } = Blob.prototype;
	const streams = vi
		.spyOn(Blob.prototype, "stream")
		.mockImplementation(function (this: Blob) {
			const bytes = stream.call(this).getReader();
			ready.add(this);
			return new ReadableStream({
				pull: async (place) => {
					// Hands on one chunk for each pull, so the double reads no faster than its
					// reader wants.
					const { done, value } = await bytes.read();
					if (!done) return place.enqueue(value);
					ready.delete(this);
					place.close();
				},
				cancel: () => {
					ready.delete(this);
					return bytes.cancel();
				},
			});
		});
	// Runs even when an expectation fails; otherwise later tests would get the double too.
	onTestFinished(() => streams.mockRestore());
	// Small files are read to their end at once: something that players skip makes this one large.
	const rest = new Uint8Array(2 ** 23);
	// An MP4 box begins with its length, header included, highest byte first, and then its
	// four-letter name.
	new DataView(rest.buffer).setUint32(0, rest.length);
	rest.set(new TextEncoder().encode("free"), 4);
	const large = new File([await makeVideo({ seconds: 2 }), rest], "large.mp4");
	const media = await openMedia(large);
	// Polled, since streams may be let go a little after the promise has settled.
	await expect.poll(() => ready.size).toBe(0);
	const pictures = media.pictures();
	// Closes the picture only: the reader stays open and keeps its stream.
	(await pictures?.frameAt(1))?.close();
	expect(ready.size).toBeGreaterThan(0);
	pictures?.close();
	await expect.poll(() => ready.size).toBe(0);
	for await (const sample of media.sound(0)) {
		sample.close();
		expect(ready.size).toBeGreaterThan(0);
		// Leaving the loop ends the generator, which must let go of the stream without any call to
		// close.
		break;
	}
	await expect.poll(() => ready.size).toBe(0);
	media.close();
});
