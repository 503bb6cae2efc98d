import type { JobKind } from "./jobKind.ts";

/** The ways of a camera over a photo. */
export const cameraWays = [
	"up_down",
	"down_up",
	"left_to_right",
	"right_to_left",
	"zoom_in",
	"zoom_out",
	"shake_side",
	"shake_up",
	"circle",
	"circle_in",
	"circle_out",
] as const;

/** A part of a photo that a model paints anew. What comes back fits over what was sent. */
const repainting = {
	by: ["service"],
	result: "png",
	price: { each: 2 },
	lane: "elsewhere",
} as const;

/** What it shall show, in plain words. */
const inWords = { prompt: { longestText: 1000 } } as const;

/** The mask is opaque where the model may paint; all else comes back see-through. */
const masked = { image: "photo", mask: "photo" } as const;

/** What is done for photos. */
export const photoJobs = {
	/** Films a photo as if its subject stood before the rest. */
	"/image/parallax": {
		by: ["phone", "server"],
		files: { image: "photo" },
		options: { motion_type: { oneOf: cameraWays } },
		result: "mp4",
		price: { each: 1 },
		lane: "quick",
	},
	/** Whatever the user asks for, where they have painted. */
	"/image/editPaint": { ...repainting, files: masked, options: inWords },
	"/image/dress": { ...repainting, files: masked, options: inWords },
	"/image/hairVariant": { ...repainting, files: masked, options: inWords },
	"/image/beardPaint": { ...repainting, files: masked, options: inWords },
	/** Has somebody smile, or look otherwise than they did. */
	"/image/emotions": { ...repainting, files: masked, options: inWords },
	"/image/glass": { ...repainting, files: masked, options: inWords },
	/**
	 * Gives somebody the face of another photo. Several people stand beside each other in equal
	 * squares, and their new faces just so.
	 */
	"/image/faceSwap": {
		...repainting,
		files: { ...masked, face: "photo" },
		options: { people: { least: 1, most: 100, isOptional: true } },
	},
	/** The whole photo, otherwise in one thing. */
	"/image/edit": {
		...repainting,
		files: { image: "photo" },
		options: inWords,
	},
	/** Gives the colours of a photo that has none. */
	"/image/colorize": {
		...repainting,
		files: { image: "photo" },
		options: {},
	},
	/** Other pictures of the same thing, in an archive with their catalog. */
	"/image/variations": {
		...repainting,
		files: { image: "photo" },
		options: {},
		result: "zip",
		price: { each: 6 },
	},
	/** The same portrait on a better day. */
	"/image/retake": { ...repainting, files: masked, options: {} },
	/** What a photo shows beyond its sides. */
	"/image/outPaint": {
		...repainting,
		files: masked,
		options: {},
	},
	/** Another sky over the photo. */
	"/image/skyPaint": {
		by: ["phone"],
		files: { image: "photo" },
		options: inWords,
		result: "png",
		price: { each: 2 },
		lane: "quick",
	},
	/** The scan of an old print without its scratches, and with its colours. */
	"/image/restoreOld": {
		by: ["service", "server"],
		files: { image: "photo" },
		options: {},
		result: "png",
		price: { each: 1 },
		lane: "quick",
	},
	/** The photo as sharp as it should have been; a small one comes back larger. */
	"/image/enhance": {
		by: ["server"],
		files: { image: "photo" },
		options: {},
		result: "png",
		price: { each: 1 },
		lane: "quick",
	},
} as const satisfies Record<string, JobKind>;
