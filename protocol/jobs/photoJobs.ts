import type { JobKind } from "./jobKind.ts";

/** The ways of a camera over a photo. */
export const cameraWays = [
	...(["up_down", "down_up", "left_to_right", "right_to_left"] as const),
	...(["zoom_in", "zoom_out", "shake_side", "shake_up"] as const),
	...(["circle", "circle_in", "circle_out"] as const),
];

/** What is done for photos. */
export const photoJobs = {
	/** Films a photo as if its subject stood before the rest. */
	"/image/parallax": {
		by: ["server"],
		files: { image: "photo" },
		options: { motion_type: { oneOf: cameraWays } },
		result: "mp4",
		price: { each: 1 },
		lane: "quick",
		keptDays: 7,
	},
} as const satisfies Record<string, JobKind>;
