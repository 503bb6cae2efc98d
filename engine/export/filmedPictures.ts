import { usualStep } from "../media/film/pictureTimes.ts";
import type { MediaPool } from "../media/mediaPool.ts";
import type { EngineProject } from "../project/engineProject.ts";
import type { WantedPicture } from "../render/framePlan.ts";
import { clipDuration, type Speed, sourceOffsetAt } from "../render/timeMap.ts";
import { evenTimes } from "./evenTimes.ts";

/** A film that the project shows: a clip of the main track, or a video over it. */
interface ShownFilm {
	key: string;
	path: string;
	/** On the timeline. */
	startSec: number;
	playedSec: number;
	/** The part of its source that is shown. */
	fromSec: number;
	toSec: number;
	speed: Speed;
	isMain: boolean;
}

interface FilmedTimes {
	/** When its pictures begin … */
	times: Float64Array;
	/** … and when they would have begun in step. */
	even: Float64Array;
	/** How long most of them last. */
	stepSec: number;
}

/**
 * For each film by its key: the number of the first saved picture that shows it, and when
 * the filmed picture begins that this one and each after it takes.
 */
export type PictureChoice = ReadonlyMap<
	string,
	{ first: number; sourceSec: Float64Array }
>;

/** The picture that the saved one with this number shall show. */
export function chosenPicture(
	wanted: WantedPicture,
	index: number,
	choice: PictureChoice,
): WantedPicture {
	const film = choice.get(wanted.key);
	const sourceSec = film?.sourceSec[index - film.first];
	return sourceSec === undefined ? wanted : { ...wanted, sourceSec };
}

/** A rate that is so much lower than the one asked for may take its place. */
const nearRate = 0.05;
/** The same for a higher one, or one that shows pictures several times or leaves some out. */
const nextToRate = 0.005;
/** So many pictures that stand twice or are left out nobody sees. */
const unseenFaults = 0.5;
/** Nobody wants to see a picture of which no more than this part lies before a cut. */
const leastShareBeforeCut = 0.25;
/** Cuts that were made in one film and left together, rounded. */
const sameMoment = 0.002;

/**
 * Chooses which filmed pictures are saved. Films and the saved one seldom change their
 * pictures at the same moments, and phones film each picture a little early or late:
 * whoever takes just what is to be seen at a moment gets some twice and others never.
 */
export class FilmedPictures {
	private constructor(
		private readonly films: readonly ShownFilm[],
		private readonly filmed: ReadonlyMap<string, FilmedTimes>,
	) {}

	static async of(
		project: Pick<EngineProject, "edl" | "tracks">,
		pool: Pick<MediaPool, "open">,
	): Promise<FilmedPictures> {
		const films = shownFilms(project);
		const filmed = new Map<string, FilmedTimes>();
		for (const path of new Set(films.map((film) => film.path))) {
			const parts = films.filter((film) => film.path === path);
			const media = await pool.open(path).catch(() => undefined);
			const times = await media
				?.pictureTimes?.(
					Math.min(...parts.map(({ fromSec }) => fromSec)),
					Math.max(...parts.map(({ toSec }) => toSec)),
				)
				// Whoever needs its pictures tells what is wrong with them.
				.catch(() => undefined);
			if (!times || times.length < 2) continue;
			const even = evenTimes(times);
			filmed.set(path, { times, even, stepSec: usualStep(even) });
		}
		return new FilmedPictures(films, filmed);
	}

	/**
	 * The rate to save with: the one asked for, or one beside it that is the film's own. At
	 * 30 pictures a second, a film with 29.97 would stop for a moment twice a minute.
	 */
	rateNear(fps: number): number {
		const main = this.films.flatMap((film) => {
			const filmed = this.filmed.get(film.path);
			if (!film.isMain || !filmed || film.speed.speedSegments) return [];
			const seconds = film.toSec - film.fromSec;
			return { rate: seconds / film.playedSec / filmed.stepSec, film };
		});
		const faultsAt = (saved: number) =>
			main.reduce(
				(sum, { rate, film }) =>
					sum + film.playedSec * Math.abs(saved - inStepWith(rate, saved)),
				0,
			);
		const own = main.flatMap(({ rate }) => {
			const near = inStepWith(rate, fps);
			const allowed = near === rate && rate < fps ? nearRate : nextToRate;
			const isNear = Math.abs(near / fps - 1) <= allowed;
			return isNear ? [...usualRatesNear(near), near] : [];
		});
		const found = [fps, ...own].map((rate) => ({
			rate,
			faults: faultsAt(rate),
		}));
		const best = found.reduce((a, b) => (b.faults < a.faults ? b : a));
		const usual = found.find(({ faults }) => faults < unseenFaults);
		return (usual ?? best).rate;
	}

	choose(fps: number): PictureChoice {
		const choice = new Map<
			string,
			{ first: number; sourceSec: Float64Array }
		>();
		let before: (ShownFilm & { shift: number }) | undefined;
		for (const film of this.films) {
			const filmed = this.filmed.get(film.path);
			if (!filmed) continue;
			const first = Math.max(0, Math.ceil(film.startSec * fps - 0.5));
			const end = Math.ceil((film.startSec + film.playedSec) * fps - 0.5);
			const middleOf = (index: number) =>
				film.fromSec +
				sourceOffsetAt(film.speed, (index + 0.5) / fps - film.startSec);
			const shift: number =
				before && goesOn(before, film)
					? before.shift
					: intoStep(filmed.even, middleOf(first), middleOf(first + 1));
			before = { ...film, shift };
			choice.set(film.key, {
				first,
				sourceSec: choosePictures(filmed, film, shift, {
					count: Math.max(0, end - first),
					middleOf: (index) => middleOf(first + index),
				}),
			});
		}
		return choice;
	}
}

function shownFilms({
	edl,
	tracks,
}: Pick<EngineProject, "edl" | "tracks">): ShownFilm[] {
	const main = edl.clips
		.filter((clip) => !clip.isImage)
		.map((clip) => ({
			key: clip.clipId,
			path: clip.path,
			startSec: clip.offsetSec,
			playedSec: clipDuration(clip),
			fromSec: clip.trimStartSec,
			toSec: clip.trimEndSec,
			speed: clip,
			isMain: true,
		}));
	const over = tracks.flatMap((track) => {
		if (track.type !== "video_overlay") return [];
		const playedSec = track.endSec - track.startSec;
		const fromSec = track.overlayTrimStartSec;
		return {
			key: track.trackId,
			path: track.mediaOverlayPath,
			startSec: track.startSec,
			playedSec,
			fromSec,
			toSec: fromSec + sourceOffsetAt(track, playedSec),
			speed: track,
			isMain: false,
		};
	});
	return [...main, ...over].filter((film) => film.toSec > film.fromSec);
}

/** Whether a clip was split there, and nobody shall see where. */
const goesOn = (before: ShownFilm, film: ShownFilm) =>
	before.path === film.path &&
	Math.abs(before.toSec - film.fromSec) < sameMoment &&
	before.speed.speedFactor === film.speed.speedFactor;

/** Whole ones, and those of television in colour. */
function usualRatesNear(rate: number): number[] {
	const whole = Math.round(rate);
	return [whole, (whole * 1000) / 1001];
}

/** The rate nearest to `saved` at which a film shows all its pictures equally often. */
function inStepWith(rate: number, saved: number): number {
	return rate > saved
		? rate / Math.round(rate / saved)
		: rate * Math.round(saved / rate);
}

/**
 * How much later to look, so that the saved pictures lie amidst the filmed ones and stay
 * there, from where the first two of them look.
 */
function intoStep(even: Float64Array, first: number, second: number): number {
	const at = lastFrom(even, first);
	const begin = even[at] as number;
	const filmedStep = (even[at + 1] ?? Number.POSITIVE_INFINITY) - begin;
	const step = Math.min(filmedStep, second - first);
	// Right between two pictures, the one that is seen first is meant.
	const past = (((first - begin - step / 50) % step) + step) % step;
	return step / 2 - past - step / 50;
}

function choosePictures(
	{ times, even, stepSec }: FilmedTimes,
	{ toSec }: ShownFilm,
	shift: number,
	{ count, middleOf }: { count: number; middleOf(index: number): number },
): Float64Array {
	const timeOf = (index: number) => times[index] as number;
	let latest = lastFrom(times, toSec);
	if (toSec - timeOf(latest) < leastShareBeforeCut * stepSec)
		latest = Math.max(0, latest - 1);
	return Float64Array.from({ length: count }, (_, index) =>
		timeOf(Math.min(lastFrom(even, middleOf(index) + shift), latest)),
	);
}

/** The last picture that has begun at a time, or the first one. */
function lastFrom(times: Float64Array, timeSec: number): number {
	let low = 0;
	let high = times.length - 1;
	while (low < high) {
		const middle = (low + high + 1) >> 1;
		if ((times[middle] as number) <= timeSec) low = middle;
		else high = middle - 1;
	}
	return low;
}
