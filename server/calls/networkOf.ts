import { isIPv6 } from "node:net";

/**
 * Whom limits are for. Whoever has one IPv6 address has a whole network of them, which its
 * first half names.
 */
export function networkOf(address: string): string {
	// So some proxies write the older ones.
	const older = /^::ffff:([\d.]+)$/i.exec(address)?.[1];
	if (older || !isIPv6(address)) return older ?? address;
	const [start = "", end] = address.toLowerCase().split("::");
	const groups = start ? start.split(":") : [];
	const missing = end === undefined ? 0 : 8 - groups.length;
	const network = [...groups, ...Array(missing).fill("0")]
		.slice(0, 4)
		.map((group) => Number.parseInt(group, 16).toString(16));
	return `${network.join(":")}::`;
}
