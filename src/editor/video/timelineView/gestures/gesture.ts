/** Where a finger is in the timeline's view, and when. */
export interface Finger {
	x: number;
	y: number;
	time: number;
}

/** What one or two fingers are doing. */
export interface Gesture {
	move(finger: Finger, other?: Finger): void;
	end(finger: Finger): void;
}
