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
