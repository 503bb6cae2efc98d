/** A word that was heard, with the signs around it. */
export interface Word {
	text: string;
	startSec: number;
	endSec: number;
}
