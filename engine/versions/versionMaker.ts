import { Quality } from "mediabunny";
import { openMedia } from "../media/openMedia.ts";
import { turnedBitmap } from "../models/faces/turnedPictures.ts";
import { readUpright } from "../photo/file/readPhoto.ts";
import type { EngineFiles } from "../protocol/files.ts";
import { findCameraPath } from "../steady/cameraPath.ts";
import {
	type CameraPath,
	type Steadying,
	steadyViews,
	viewAt,
} from "../steady/steadyViews.ts";
import type { Remote } from "../worker/calls.ts";
import { changedPicture, losesColors } from "./changedPicture.ts";
import { filmPhoto } from "./filmPhoto.ts";
import { Restyler } from "./restyle.ts";
import { rewriteFilm } from "./rewriteFilm.ts";
import { drawWithin, type Surroundings, sizeWithin } from "./surroundings.ts";

/** What the page does for whoever makes a version. */
export interface PictureChanger {
	/** Gets a picture, upright and whole, and gives back what is shown in its place. */
	change(picture: ImageBitmap, sourceSec: number): Promise<ImageBitmap>;
}

/** Times of a film are rounded when they are stored. */
const roundingSec = 0.001;

/** Makes other versions of a clip's video; a file appears only when it is whole. */
export class VersionMaker {
	private playing?: Restyler;

	constructor(
		private readonly files: EngineFiles,
		private readonly page: Remote<PictureChanger>,
	) {}

	/** How the camera moved in a part of a film (see `findCameraPath`). */
	async cameraPath(
		path: string,
		range: readonly [fromSec: number, toSec: number],
		onProgress: (timeSec: number) => void,
	): Promise<CameraPath> {
		return findCameraPath(await this.files.open(path), range, onProgress);
	}

	/** Where to divide a film for several threads, so that each one can begin at once. */
	async divide(path: string, parts: number): Promise<number[]> {
		const media = await openMedia(await this.files.open(path));
		const times: number[] = [];
		for (let part = 1; part < parts; part++) {
			const wanted = (part * media.info.duration) / parts;
			const time = await media.nextKeyTime(wanted);
			if (time && time > (times.at(-1) ?? 0)) times.push(time);
		}
		media.close();
		return times;
	}

	/** Leaves of a film's sound what voices say; false when it has no sound. */
	async deNoise(
		from: string,
		to: string,
		onProgress: (share: number) => void,
	): Promise<boolean> {
		const media = await openMedia(await this.files.open(from));
		media.close();
		if (!media.info.hasAudio) return false;
		const { NoiseFilter, noiseFilterRate } = await import("./noiseFilter.ts");
		await rewriteFilm(this.files, from, to, onProgress, {
			audio: async (track) => {
				const filter = await NoiseFilter.load(await track.computeDuration());
				return {
					codec: "aac",
					quality: new Quality({ bitrate: 128_000 }),
					numberOfChannels: Math.min(2, await track.getNumberOfChannels()),
					sampleRate: noiseFilterRate,
					process: (sample) => filter.filter(sample),
				};
			},
		});
		return true;
	}

	/**
	 * Writes a part of a film as a film of its own. Nothing is encoded again: what the first
	 * picture is built on comes along, unseen.
	 */
	cutOut(
		from: string,
		to: string,
		part: readonly [fromSec: number, toSec: number],
	): Promise<void> {
		return rewriteFilm(this.files, from, to, () => {}, { part });
	}

	/** Writes a film's sound, or that of a part, as a file of its own. */
	takeSound(
		from: string,
		to: string,
		part?: readonly [fromSec: number, toSec: number],
	): Promise<void> {
		const changes = { part, isSoundOnly: true };
		return rewriteFilm(this.files, from, to, () => {}, changes);
	}

	/** Draws a film, or a part of it, into the middle of what lies around it. Its sound stays. */
	async surround(
		from: string,
		to: string,
		around: Surroundings,
		part: readonly [fromSec: number, toSec: number] | undefined,
		steadying: Steadying | undefined,
		onProgress: (share: number) => void,
	): Promise<void> {
		const media = await openMedia(await this.files.open(from));
		media.close();
		const size = sizeWithin(media.info, around);
		const steady = steadying && steadyViews(steadying);
		const beginSec = part?.[0] ?? 0;
		await rewriteFilm(this.files, from, to, onProgress, {
			part,
			video: {
				processedWidth: size.width,
				processedHeight: size.height,
				process: (sample) =>
					changedPicture(
						sample,
						(picture) => drawWithin(picture, around, size),
						steady && viewAt(steady, beginSec + sample.timestamp),
					),
			},
		});
	}

	/** Writes a film that shows nothing but a photo. */
	async filmPhoto(from: string, to: string, seconds: number): Promise<void> {
		const photo = await readUpright(await this.files.open(from));
		await filmPhoto(this.files, photo, to, seconds);
	}

	/**
	 * Draws a film, or a part of it, anew with a shader (see `render/studies.ts`). Its sound
	 * stays as it was. A film that is shown turned is drawn so: styles know up and down.
	 */
	async restyle(
		from: string,
		to: string,
		shader: string,
		part: readonly [fromSec: number, toSec: number] | undefined,
		steadying: Steadying | undefined,
		onProgress: (share: number) => void,
		turns = 0,
	): Promise<void> {
		const steady = steadying && steadyViews(steadying);
		// How a film is kept steady is known for its pictures as they lie.
		const restyler = new Restyler(
			shader,
			steady,
			part?.[0],
			steady ? 0 : turns,
		);
		try {
			await rewriteFilm(this.files, from, to, onProgress, {
				part,
				video: (seconds) => ({
					process: (sample) => restyler.redraw(sample, seconds),
				}),
			});
		} finally {
			restyler.close();
		}
	}

	/** The same for a photo. */
	async restylePicture(
		picture: ImageBitmap,
		shader: string,
		turns = 0,
	): Promise<ImageBitmap> {
		const restyler = new Restyler(shader);
		try {
			const shown = turnedBitmap(picture, turns);
			return turnedBitmap(await restyler.redrawPicture(shown), (4 - turns) % 4);
		} finally {
			restyler.close();
		}
	}

	/** The same for pictures that are seen one after the other, while a film plays. */
	async restylePlaying(
		picture: ImageBitmap,
		shader: string,
		timeSec: number,
	): Promise<ImageBitmap> {
		this.playing ??= new Restyler(shader);
		this.playing.shader = shader;
		try {
			return await this.playing.redrawPicture(picture, timeSec);
		} finally {
			picture.close();
		}
	}

	/**
	 * Has the page change the pictures between two times; the others stay as they are. With
	 * `steadying`, all of them are as the steady film shows them.
	 */
	changePictures(
		from: string,
		to: string,
		[startSec, endSec]: readonly [startSec: number, endSec: number],
		steadying: Steadying | undefined,
		onProgress: (share: number) => void,
	): Promise<void> {
		const steady = steadying && steadyViews(steadying);
		const asItIs = (picture: ImageBitmap) => picture;
		return rewriteFilm(this.files, from, to, onProgress, {
			video: {
				process: (sample) => {
					const { timestamp, duration } = sample;
					const isMeant =
						timestamp + duration > startSec + roundingSec &&
						timestamp < endSec - roundingSec;
					// The others must look the same.
					if (!isMeant && !steady && !losesColors(sample)) return sample;
					const change = (picture: ImageBitmap) =>
						this.page.change(picture, timestamp);
					const view = steady && viewAt(steady, timestamp);
					return changedPicture(sample, isMeant ? change : asItIs, view);
				},
			},
		});
	}
}
