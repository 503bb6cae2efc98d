/** What a value that the user can change may be. */
export interface ValueRange {
	min: number;
	max: number;
	/** Changes nothing; a reset goes back there. */
	neutral: number;
	/** 1 when absent. */
	step?: number;
	unit?: "%" | "s";
}

/** More or less of something. */
export const balance: ValueRange = { min: -50, max: 50, neutral: 0 };
/** None, or some of it. */
export const amount: ValueRange = { min: 0, max: 100, neutral: 0 };
