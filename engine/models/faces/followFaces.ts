import type { InferenceSession } from "onnxruntime-web/wasm";
import { openMedia } from "../../media/openMedia.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import { drawSmall, giveBack } from "../drawSmall.ts";
import { drawArea } from "../modelPicture.ts";
import type { Models } from "../models.ts";
import { type DetectedFace, detectFaces, mergeFaces } from "./detectFaces.ts";
import { FaceFollower, type Scene } from "./faceFollower.ts";
import { meshOf } from "./faceMesh.ts";
import type { FollowedFaces, Span } from "./faceTrails.ts";
import { Likeness } from "./likeness.ts";

/** Longer pictures are made smaller: faces that are lost by that are not to be recognised. */
const longestSide = 768;
/** So often the film is looked at; more often while a face moves quickly, less while all are still. */
const stepSec = 1 / 12;
/** Looks from afar for new faces: how long the model sees the picture, and how often. */
const searches = [
	{ side: 256, everySec: 0.4 },
	{ side: 448, everySec: 1 },
	{ side: 704, everySec: 2.4 },
];
const reportMs = 700;

/**
 * Follows all faces through a part of a film, and tells again and again what is known so
 * far.
 */
export async function followFaces(
	film: Blob,
	[fromSec, toSec]: Span,
	models: Models,
	onFollowed: (faces: FollowedFaces) => void,
): Promise<FollowedFaces> {
	const [detector, mesh] = await models.open(["onnxBlazeFace", "onnxFaceMesh"]);
	const media = await openMedia(film, true);
	const pictures = media.pictures();
	if (!pictures) throw new Error("There are no pictures to look at.");
	const follower = new FaceFollower();
	const cuts = new CutFinder();
	// The first picture's large faces are told at once, the others one picture later.
	const searchedSec = searches.map(({ everySec }, at) =>
		at ? fromSec - everySec + 0.01 : Number.NEGATIVE_INFINITY,
	);
	let size = { width: 1, height: 1 };
	let shownSec = Number.NEGATIVE_INFINITY;
	let reported = 0;
	const known = (untilSec: number): FollowedFaces => ({
		spans: [[fromSec, untilSec]],
		trails: follower.trails(size, [fromSec, untilSec]),
	});
	try {
		for (let sec = fromSec; sec < toSec; ) {
			const picture = await pictures.frameAt(sec);
			if (picture.timeSec === shownSec) follower.stay(sec);
			else {
				const canvas = await drawSmall(picture, longestSide);
				size = canvas;
				const isCut = cuts.isCut(canvas);
				const sides = searches.flatMap(({ side, everySec }, at) => {
					const isDue = sec - (searchedSec[at] as number) > everySec - 0.001;
					if (!isDue && !isCut) return [];
					searchedSec[at] = sec;
					return side;
				});
				const timeSec = Math.max(fromSec, picture.timeSec);
				const scene = new FilmScene(timeSec, canvas, sides, detector, mesh);
				await follower.next(scene, isCut);
			}
			shownSec = picture.timeSec;
			picture.close();
			const { pace } = follower;
			sec += stepSec * (pace > 0.25 ? 0.5 : pace < 0.05 ? 2 : 1);
			if (performance.now() - reported > reportMs) {
				onFollowed(known(Math.min(shownSec, toSec)));
				reported = performance.now();
			}
		}
		return known(toSec);
	} finally {
		follower.close();
		pictures.close();
		media.close();
	}
}

class FilmScene implements Scene {
	constructor(
		readonly timeSec: number,
		private readonly picture: OffscreenCanvas,
		private readonly sides: readonly number[],
		private readonly detector: InferenceSession,
		private readonly mesh: InferenceSession,
	) {}

	async findFaces(): Promise<DetectedFace[]> {
		const { detector, picture, sides } = this;
		const { width, height } = picture;
		const whole = { centre: { x: width / 2, y: height / 2 }, width, height };
		const faces: DetectedFace[] = [];
		for (const side of sides)
			faces.push(...(await detectFaces(detector, picture, whole, side, 0.5)));
		return mergeFaces(faces);
	}

	findFacesNear({ centre, width }: DetectedFace): Promise<DetectedFace[]> {
		const side = 2.6 * width;
		const area = { centre, width: side, height: side };
		return detectFaces(this.detector, this.picture, area, 96, 0.35);
	}

	async isFace(face: DetectedFace): Promise<boolean> {
		if (face.certainty < 0.5) return false;
		const { certainty } = await meshOf(this.mesh, this.picture, face);
		return certainty > 0.6;
	}

	likenessOf(face: DetectedFace) {
		const likeness = new Likeness(this.picture, face);
		return (scene: Scene, last: DetectedFace) =>
			likeness.find((scene as FilmScene).picture, last);
	}

	close(): void {
		giveBack(this.picture);
	}
}

/** Notices when a film goes on with another picture altogether. */
class CutFinder {
	static readonly #size = { width: 32, height: 18 };
	readonly #context = readableCanvas(CutFinder.#size, "low").context;
	#last?: Uint8ClampedArray;

	isCut(picture: OffscreenCanvas): boolean {
		const { width, height } = picture;
		const centre = { x: width / 2, y: height / 2 };
		const { data } = drawArea(this.#context, picture, {
			centre,
			width,
			height,
		});
		const last = this.#last;
		this.#last = data;
		if (!last) return false;
		let difference = 0;
		for (let at = 0; at < data.length; at++)
			difference += Math.abs((data[at] as number) - (last[at] as number));
		// A fourth of the values are opacities, which never change.
		return difference / (data.length * 0.75) > mostChange;
	}
}

/** Of 255 levels, so much a picture changes from one moment to the next without a cut. */
const mostChange = 25;
