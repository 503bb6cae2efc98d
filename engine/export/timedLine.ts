import { WaitingLine } from "./waitingLine.ts";

/** Things that one side brings in order of their time, for another that goes on in time. */
export class TimedLine<T> {
	private readonly line = new WaitingLine<T | "end">();
	/** What comes next, once it is known. The end stays: it may be asked for again. */
	private next?: T | "end";

	constructor(private readonly timeOf: (item: T) => number) {}

	push(item: T): void {
		this.line.push(item);
	}

	end(): void {
		this.line.push("end");
	}

	/** The next one before `timeSec`, if any is left; waits until that is known. */
	async takeBefore(timeSec: number): Promise<T | undefined> {
		this.next ??= await this.line.next();
		const { next } = this;
		if (next === "end" || this.timeOf(next) >= timeSec) return undefined;
		this.next = undefined;
		return next;
	}
}
