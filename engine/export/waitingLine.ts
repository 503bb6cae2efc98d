/** Things that one side brings and the other waits for, first come, first served. */
export class WaitingLine<T> {
	private readonly items: T[] = [];
	private readonly waiting: ((item: T) => void)[] = [];

	get isEmpty(): boolean {
		return this.items.length === 0;
	}

	push(item: T): void {
		const first = this.waiting.shift();
		if (first) first(item);
		else this.items.push(item);
	}

	async next(): Promise<T> {
		if (this.items.length) return this.items.shift() as T;
		return new Promise((resolve) => this.waiting.push(resolve));
	}
}
