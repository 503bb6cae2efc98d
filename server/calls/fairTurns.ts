import { isIPv6 } from "node:net";

/** So many calls of one network are answered at once. */
const mostAtOnce = 8;
const mostWaiting = 5000;

interface Network {
	running: number;
	waiting: (() => void)[];
}

/** Whoever asks a thousand times at once waits for themselves, and keeps nobody else waiting. */
export class FairTurns {
	readonly #networks = new Map<string, Network>();

	/** Answers when it is this caller's turn; false when too many wait already. */
	async run(address: string, answer: () => Promise<void>): Promise<boolean> {
		const name = networkOf(address);
		const network = this.#networks.get(name) ?? { running: 0, waiting: [] };
		this.#networks.set(name, network);
		if (network.running < mostAtOnce) network.running++;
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

/** Whoever has one IPv6 address has a whole network of them: its first half. */
function networkOf(address: string): string {
	// So some proxies write the older ones.
	const older = /^::ffff:([\d.]+)$/i.exec(address)?.[1];
	if (older || !isIPv6(address)) return older ?? address;
	const [start = "", end] = address.split("::");
	const groups = start.split(":");
	const missing = end === undefined ? 0 : 8 - groups.length;
	return [...groups, ...Array(missing).fill("0")].slice(0, 4).join(":");
}
