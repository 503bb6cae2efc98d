const mostWaiting = 5000;

interface Network {
	running: number;
	waiting: (() => void)[];
}

/** Whoever asks a thousand times at once waits for themselves, and keeps nobody else waiting. */
export class FairTurns {
	readonly #networks = new Map<string, Network>();

	/** So many requests of one network are answered at once. */
	constructor(private readonly mostAtOnce = 8) {}

	/** Answers when it is this caller's turn; false when too many wait already. */
	async run(name: string, answer: () => Promise<void>): Promise<boolean> {
		const network = this.#networks.get(name) ?? { running: 0, waiting: [] };
		this.#networks.set(name, network);
		if (network.running < this.mostAtOnce) network.running++;
		else if (network.waiting.length < mostWaiting)
			await new Promise<void>((begin) => network.waiting.push(begin));
		else return false;
		try {
			await answer();
			return true;
		} finally {
			const next = network.waiting.shift();
			if (next) next();
			else if (--network.running === 0) this.#networks.delete(name);
		}
	}
}
