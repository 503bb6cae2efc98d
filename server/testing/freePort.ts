import { once } from "node:events";
import { type AddressInfo, createServer } from "node:net";

/** One that nobody listens to now. */
export async function freePort(): Promise<number> {
	const free = createServer().listen(0, "127.0.0.1");
	await once(free, "listening");
	const { port } = free.address() as AddressInfo;
	free.close();
	return port;
}
