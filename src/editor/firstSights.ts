/** Shows something that was just picked, with the browser's own means. */
export interface FirstSight {
	readonly element: HTMLElement;
	end(): void;
}

/** Until the engine has looked into the file; by the folder of the project that is being made. */
export const firstSights = new Map<string, FirstSight>();
