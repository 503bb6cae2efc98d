/** A look that a tool of the photo editor offers as a tile. */
interface PresetEntry<Retouch = unknown> {
	/** In English; `content/shipped/assets/names` has the other languages. */
	name: string;
	/** What a model is asked for, in English. */
	prompt: string;
	/** What the phone's own engine is told, where that does it. */
	retouch?: Retouch;
}

/** By their titles, the sections of a catalog, and in each its looks by their ids. */
export type PresetTable<Retouch = unknown> = Readonly<
	Record<string, Readonly<Record<string, PresetEntry<Retouch>>>>
>;
