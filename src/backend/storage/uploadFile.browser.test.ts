/*
 * Uploads a film of two and a half parts to a faked server that already holds the first one. The
 * faked XMLHttpRequest breaks on its first send, so uploadFile has to ask for addresses again and
 * go on from there.
 */
import { afterEach, expect, test, vi } from "vitest";
import { partSize } from "../../../protocol/uploads.ts";
import { signIn } from "./memoryCloud.testing.ts";
import { uploadFile } from "./uploadFile.ts";

afterEach(() => {
	vi.restoreAllMocks();
	vi.unstubAllGlobals();
});

test("an upload goes on where it stopped, and tells how much is there", async () => {
	signIn("ann");
	/** What the server has of the film, by the numbers of its parts. */
	const arrived = new Map([["1", partSize]]);
	const film = new Blob([new Uint8Array(2.5 * partSize)]);
	vi.spyOn(window, "fetch").mockImplementation(async (address) => {
		if (String(address).endsWith("finish")) return Response.json({});
		// Worked out anew at each request, so a retry gets addresses just for the parts that have
		// not arrived.
		const missing = ["1", "2", "3"].filter((number) => !arrived.has(number));
		const urls = missing.map((number) => [number, `/part/${number}`]);
		return Response.json({ urls: Object.fromEntries(urls) });
	});
	let isFirst = true;
	vi.stubGlobal(
		"XMLHttpRequest",
		class {
			status = 0;
			upload: { onprogress?: (event: { loaded: number }) => void } = {};
			onloadend = () => {};
			#number = "";
			open(_method: string, address: string) {
				this.#number = address.slice(-1);
			}
			abort() {}
			send(part: Blob) {
				this.upload.onprogress?.({ loaded: part.size / 2 });
				// The connection breaks once.
				if (!isFirst) {
					this.upload.onprogress?.({ loaded: part.size });
					arrived.set(this.#number, part.size);
					this.status = 204;
				}
				isFirst = false;
				this.onloadend();
			}
		},
	);
	const shares: number[] = [];
	const signal = new AbortController().signal;
	await uploadFile("remote/a", film, signal, (share) => shares.push(share));
	// Part 1 counts as sent from the start: half of part 2 makes 1.5 / 2.5 = 0.6, told again by
	// the retry, then 2 / 2.5 = 0.8, 2.25 / 2.5 = 0.9 and 1.
	expect(shares).toEqual([0.6, 0.6, 0.8, 0.9, 1]);
	expect([...arrived.values()]).toEqual([partSize, partSize, partSize / 2]);
});
