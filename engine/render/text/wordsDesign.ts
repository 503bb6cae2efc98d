import type { PenStroke } from "./penStrokes.ts";
import type { Saying } from "./voice.ts";

/**
 * How a vector animation shows words. It stands beside the usual text of a text layer, as
 * `look`, so that other players still show the words, though plain and still.
 *
 * Lengths are parts of the font size, times are seconds, and angles degrees.
 */
export interface WordsDesign {
	/** From back to front. */
	paints: readonly Paint[];
	moves?: readonly Move[];
	/** What goes on for as long as the words are seen. */
	alive?: readonly Life[];
	capitals?: boolean;
	/** Between letters, in scripts whose letters stand alone. */
	spacing?: number;
	/** Lines begin at the same side instead of standing in the middle. */
	align?: "start";
	/** Size of the user's second and further lines; 1 unless given. */
	rest?: number;
	/** A long sentence gets a title and such lines by itself. */
	findsTitle?: boolean;
	/** What else is different about these lines. */
	restType?: LineType;
	/** Words are seen only within their line, and so come out of nothing. */
	isMasked?: boolean;
	/** How the word that is being said stands out from the others. */
	said?: { scale?: number; y?: number; turn?: number; length: number };
	/** Only the word that is being said is seen, as large as it can be. */
	isWordByWord?: boolean;
}

interface LineType {
	/** A font of ours beside the one that the other lines have. */
	font?: string;
	isThin?: boolean;
	capitals?: boolean;
	spacing?: number;
	/** More room above them. */
	above?: number;
}

/** "#rrggbb", or two of them for a run from top to bottom. */
type Color = string | readonly [string, string];

export interface Paint {
	color: Color;
	/** Words take these colours in turn instead. */
	colors?: readonly string[];
	/** The user's second and further lines have a colour of their own. */
	restColor?: string;
	opacity?: number;
	/** Letters as lines of this width. */
	outline?: number;
	/** Softened by this much, as shadows and lights are. */
	blur?: number;
	x?: number;
	y?: number;
	/** A plate behind each word, each line or all of them instead of the letters. */
	plate?: Plate;
	/** A sign in a corner of all words, such as an opening quotation mark. */
	sign?: { text: string; size: number; end?: boolean };
	/** Comes into sight from where the words begin to where they end, in its time or with the voice. */
	reveal?: { at: number; length: number } | "voice";
	/** Only for words that are still to be said, are being said, or have been. */
	saying?: readonly Saying[];
	/** Comes and goes at once. */
	seen?: readonly (readonly [from: number, to: number])[];
}

export interface Plate {
	behind: "word" | "line" | "all";
	/** Room around the words; below zero for a part of their height only. */
	room: readonly [side: number, above: number, below: number];
	round?: number;
	/** Grows from where the words begin. */
	grow?: { at: number; each?: number; length: number };
	tilt?: number;
	/** Comes over from the word that was said before. */
	glideSec?: number;
	/** Only a strip of this width, at the side where lines begin. */
	strip?: number;
	/** A line drawn by hand in its place; `outline` tells how thick. */
	pen?: PenStroke;
}

export type Part = "letter" | "word" | "line" | "all";

export type Ease = "out" | "inOut" | "back" | "elastic" | "bounce" | "none";

/** Letters, words or lines come one after the other from somewhere to their place. */
export interface Move {
	by: Part;
	at?: number;
	/** How long one of them takes. */
	length: number;
	/** Each word comes when it is said. */
	isWithVoice?: boolean;
	/** From one to the next; with many of them less, so that all are there within `within`. */
	each?: number;
	within?: number;
	ease?: Ease;
	order?: "last" | "middle" | "mixed";
	x?: number;
	y?: number;
	/** Every second one comes from the other side. */
	alternate?: boolean;
	scale?: number;
	scaleX?: number;
	scaleY?: number;
	turn?: number;
	skew?: number;
	opacity?: number;
}

/** A movement without an end. */
export interface Life {
	kind: "wave" | "shake" | "flicker" | "beat" | "swing";
	by: Part;
	size: number;
	/** Seconds for once around. */
	period: number;
	/** How much later each next one is, as part of the period. */
	shift?: number;
	at?: number;
}
