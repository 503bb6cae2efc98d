const shown = new Map<string, number>();

/** A button says what its work costs, until what this returns is called. */
export function noteShownPrice(work: string, price: number): () => void {
	shown.set(work, price);
	return () => shown.delete(work);
}

/** Whether the user has that price before their eyes: nobody is asked what they have just tapped. */
export const isShownPrice = (work: string, price: number) =>
	(shown.get(work) ?? 0) >= price;
