/** How a picture stands where it is shown: mirrored, then turned clockwise by quarters. */
export interface Standing {
	/** 0 to 3. */
	readonly turns: number;
	readonly isMirrored: boolean;
}

export const upright: Standing = { turns: 0, isMirrored: false };

export const isOnSide = ({ turns }: Standing): boolean => turns % 2 === 1;
