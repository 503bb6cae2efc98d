import type { photos } from "./photos.mjs";

/** Canvases, by the formats that people share. */
export const formats = {
	tall: [1080, 1920],
	portrait: [1080, 1350],
	square: [1080, 1080],
	wide: [1920, 1080],
} as const;

/** Two beats of the film: from the first to the last moment. */
type Beats = readonly [from: number, to: number];

/** Fractions of the canvas: the middle and the width; then degrees. */
type Place = readonly [x: number, y: number, width: number, degrees?: number];

/** Words that others replace. */
interface Words {
	say: string;
	/** An animated text. */
	look: string;
	beats: Beats;
	at: Place;
}

interface Sticker {
	name: string;
	beats: Beats;
	at: Place;
	comes?: string;
}

/** Another place to fill, over the film. */
interface Inset {
	photo: Photo;
	beats: Beats;
	at: Place;
	/** Width by height; that of a print unless given. */
	shape?: number;
	comes?: string;
	/** Without the white edge of a print. */
	bare?: boolean;
}

export interface Look {
	name: string;
	percent?: number;
	/** All of the film unless given. */
	beats?: Beats;
}

/** Width by height of a photo on paper. */
export const printShape = 0.85;

/** What lies under prints and titles. */
export const papers = { cream: "#f3e9d8", ink: "#17130f" };

type Photo = keyof typeof photos;

/** A template as it is written down. All times are beats of its song. */
export interface TemplateScript {
	/** Never changes: likes belong to it. */
	id: string;
	name: string;
	/** No longer offered; it stays for those who have kept it. */
	isRetired?: true;
	/** A song of `content/music/songs`, and the bar with which the film begins. */
	song: readonly [id: string, bar: number];
	format?: keyof typeof formats;
	/**
	 * The places in their order, each "PHOTO BEATS MOVE" and, where it isn't cut, the transition
	 * into the next one: "peaks 4 in whip". The photo is only that of the preview; the name of
	 * a paper makes it no place, but a ground for what lies on it.
	 */
	shots: readonly string[];
	/** Videos race through the first half of each shot, and linger in the second. */
	isRamped?: boolean;
	/** How a shot comes in after a cut. */
	hit?: string;
	words?: readonly Words[];
	stickers?: readonly Sticker[];
	insets?: readonly Inset[];
	filters?: readonly Look[];
	effects?: readonly Look[];
	/** The beat that shows it best, for its still picture. */
	cover: number;
}
