/*
 * Runs a PictureEncoder over a film of 120 pictures while the browser's encoder or decoder is
 * replaced by one that closes after 40 calls. The result is then decoded with the real decoder,
 * and the number read from each picture shows whether any was lost, repeated or out of order.
 */
import { expect, test } from "vitest";
import { makeVideo, numberIn } from "../media/testVideo.ts";
import { testClip, testProject } from "../render/testProject.ts";
import type { EncodedPicture } from "./frameEncoder.ts";
import { PictureEncoder } from "./pictureEncoder.ts";

/** The browser's decoder or encoder, which a phone takes away after so many pictures. */
function briefly<Codec extends typeof VideoDecoder | typeof VideoEncoder>(
	codec: Codec,
	count: number,
	taken: () => DOMException,
): Codec {
	const call = codec === VideoDecoder ? "decode" : "encode";
	return new Proxy(codec, {
		construct(codec, [init]) {
			const made = Reflect.construct(codec, [init]);
			const work = made[call].bind(made);
			// Counted for each codec made, so a replacement is taken away as well.
			let left = count;
			const take = () => {
				// Its owner may have closed it before the timer fires, and closing twice throws.
				if (made.state === "closed") return;
				made.close();
				// close() alone doesn't call the error callback.
				init.error(taken());
			};
			made[call] = (...args: unknown[]) => {
				work(...args);
				if (--left === 0) setTimeout(take);
			};
			return made;
		},
	});
}

test.each([
	["encoder", "QuotaExceededError"],
	["decoder", "EncodingError"],
])(
	"goes on each time when the phone takes its %s away (%s)",
	async (kind, name) => {
		const film = await makeVideo({ seconds: 4, keyFrameEverySec: 0.5 });
		const codecs = { VideoDecoder, VideoEncoder };
		let times = 0;
		const taken = () => {
			times++;
			return new DOMException("It is needed elsewhere.", name);
		};
		const brief = {
			decoder: { VideoDecoder: briefly(VideoDecoder, 40, taken) },
			encoder: { VideoEncoder: briefly(VideoEncoder, 40, taken) },
		};
		const pictures: EncodedPicture[] = [];
		try {
			// FrameEncoder looks VideoEncoder up when it is constructed, so the swap has to come
			// first.
			Object.assign(globalThis, brief[kind as keyof typeof brief]);
			const clips = [testClip("a", { trimEndSec: 4 })];
			const size = { width: 320, height: 180, bitrate: 1e6 };
			const encoder = new PictureEncoder(
				{
					project: testProject({ edl: { clips } }),
					format: { ...size, fps: 30, frames: 120 },
					choice: new Map(),
				},
				{ ...size, codec: "avc1.42e01e", avc: { format: "avc" } },
				{
					open: async () => film,
					create: () => Promise.reject(new Error("Nothing is written.")),
				},
				() => {},
				(picture) => pictures.push(picture),
			);
			await encoder.encode(0, 120);
			await encoder.flush();
		} finally {
			// Also after a failure: the check below needs the real decoder.
			Object.assign(globalThis, codecs);
		}
		// A single loss would not show that a replacement can be lost too.
		expect(times).toBeGreaterThan(1);

		const shown: number[] = [];
		const decoder = new VideoDecoder({
			output: (frame) => {
				shown.push(numberIn(frame));
				frame.close();
			},
			error: (error) => expect.fail(error.message),
		});
		// Pictures from later encoders are decoded with the first one's description as well, so it
		// has to fit them all.
		decoder.configure(pictures[0]?.decoderConfig as VideoDecoderConfig);
		for (const { data, isKey, timeSec } of pictures)
			decoder.decode(
				new EncodedVideoChunk({
					type: isKey ? "key" : "delta",
					timestamp: timeSec * 1e6,
					data,
				}),
			);
		await decoder.flush();
		decoder.close();
		expect(shown).toEqual(Array.from({ length: 120 }, (_, number) => number));
	},
);
