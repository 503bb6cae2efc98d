const share = { min: 0, max: 100, neutral: 100, unit: "%" } as const;
const volume = { min: 0, max: 200, neutral: 100, unit: "%" } as const;
const fade = { min: 0, max: 5, neutral: 0, step: 0.1, unit: "s" } as const;

/**
 * Numbers of a timeline item that change its picture. A line here is enough for items to have
 * one, for projects to store it, for sliders and keyframes to change it, and for the tracks of
 * the item to bring it to the engine.
 */
export const pictureValues = {
	opacity: {
		range: share,
		/** Elsewhere it holds throughout. */
		keyframesOn: ["videoClips", "videoOverlayClips"],
	},
} as const;

/** The same for its sound; clips of the main track bring the engine their volume alone. */
export const soundValues = {
	audioVolume: {
		range: volume,
		keyframesOn: ["audioClips", "videoOverlayClips"],
	},
	audioFadeInSec: { range: fade, keyframesOn: [] },
	audioFadeOutSec: { range: fade, keyframesOn: [] },
} as const;

export type PictureValues = Record<keyof typeof pictureValues, number>;
export type SoundValues = Record<keyof typeof soundValues, number>;

/** The values of a kind that something has; those that it lacks change nothing. */
export function valuesOf<Name extends string>(
	kind: Readonly<Record<Name, { range: { neutral: number } }>>,
	given: { readonly [Each in NoInfer<Name>]?: number } = {},
): Record<Name, number> {
	const values = {} as Record<Name, number>;
	for (const name in kind)
		values[name] = given[name] ?? kind[name].range.neutral;
	return values;
}
