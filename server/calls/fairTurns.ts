const mostWaiting = 5000;

interface Network {
	running: number;
	waiting: (() => void)[];
}

/** Whoever asks a thousand times at once waits for themselves, and keeps nobody else waiting. */
export class FairTurns {
	readonly #networks = new Map<string, Network>();
	/** Those of them where somebody waits; whoever had no turn for the longest time comes first. */
	readonly #queue = new Set<Network>();
	#running = 0;

	/** So many requests are answered at once, of one network and in all. */
	constructor(
		private readonly mostOfOne = 8,
		private readonly mostInAll = 64,
	) {}

	/** Answers when it is this network's turn; false when too many of it wait already. */
	async run(name: string, answer: () => Promise<void>): Promise<boolean> {
		const network = this.#networks.get(name) ?? { running: 0, waiting: [] };
		if (network.waiting.length >= mostWaiting) return false;
		this.#networks.set(name, network);
		const turn = new Promise<void>((begin) => network.waiting.push(begin));
		this.#queue.add(network);
		this.#giveTurns();
		await turn;
		try {
			await answer();
			return true;
		} finally {
			this.#running--;
			network.running--;
			if (!network.running && !network.waiting.length)
				this.#networks.delete(name);
			this.#giveTurns();
		}
	}

	#giveTurns(): void {
		for (const network of this.#queue) {
			if (this.#running >= this.mostInAll) return;
			if (network.running >= this.mostOfOne) continue;
			network.waiting.shift()?.();
			network.running++;
			this.#running++;
			this.#queue.delete(network);
			// Iterated anew at the end, after all others.
			if (network.waiting.length) this.#queue.add(network);
		}
	}
}
