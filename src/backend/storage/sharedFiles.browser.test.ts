import { afterEach, beforeEach, expect, test, vi } from "vitest";
import {
	localFileExists,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { deleteLocalFolder } from "../../platform/files/localFolders.ts";
import {
	downloadAppFileToLocal,
	openStorageFile,
	readAppFileString,
} from "./storageFiles.ts";

const shipped = "packages/gui_editor/assets/test/night sky.cube";
const served = "assets/models/test/face.onnx";

/** The server's side of one request. */
interface Request {
	address: string;
	signal: AbortSignal;
	send(text: string): void;
	end(): void;
	breakOff(): void;
}

/** Answers by hand. */
let requests: Request[];
let isMissing = false;

beforeEach(() => {
	requests = [];
	isMissing = false;
	vi.spyOn(window, "fetch").mockImplementation(async (input, options) => {
		const address = String(input);
		if (address === "/asset-index.json")
			return Response.json({ [shipped]: [10, "v1"] });
		if (isMissing) return new Response("", { status: 404 });
		const signal = options?.signal as AbortSignal;
		const body = new ReadableStream({
			start(controller) {
				signal.addEventListener("abort", () => controller.error(signal.reason));
				requests.push({
					address,
					signal,
					send: (text) => controller.enqueue(new TextEncoder().encode(text)),
					end: () => controller.close(),
					breakOff: () => controller.error(new TypeError("network error")),
				});
			},
		});
		return new Response(body, { headers: { "content-length": "10" } });
	});
});

afterEach(async () => {
	vi.restoreAllMocks();
	await deleteLocalFolder("assets/models/test");
	await caches.delete("app-files");
});

async function nextRequest(number = 1): Promise<Request> {
	await expect.poll(() => requests.length).toBe(number);
	return requests[number - 1] as Request;
}

test.each([
	["shipped", shipped, "/packages/gui_editor/assets/test/night%20sky.cube?v1"],
	["served", served, "/assets/models/test/face.onnx"],
])(
	"a %s file is loaded once, tells how far it is, and stays",
	async (_kind, path, address) => {
		const shares: number[] = [];
		const onProgress = (share: number) => shares.push(share);
		const first = downloadAppFileToLocal(path, { onProgress });
		const second = openStorageFile(path);
		const request = await nextRequest();
		request.send("01234");
		await expect.poll(() => shares).toEqual([0.5]);
		request.send("56789");
		request.end();
		expect(await first).toBe(true);
		expect(await (await second).text()).toBe("0123456789");
		expect(shares).toEqual([0.5, 1]);

		expect(await readAppFileString(path)).toBe("0123456789");
		expect(requests.map(({ address }) => address)).toEqual([address]);
	},
);

test.each([shipped, served])(
	"%s: who cancels leaves no half file, and others still get theirs",
	async (path) => {
		const [one, other] = [new AbortController(), new AbortController()];
		const first = downloadAppFileToLocal(path, one);
		const second = downloadAppFileToLocal(path, other);
		const request = await nextRequest();
		request.send("01234");
		one.abort();
		expect(await first).toBe(false);
		expect(request.signal.aborted).toBe(false);
		other.abort();
		expect(await second).toBe(false);
		expect(request.signal.aborted).toBe(true);
		expect(localFileExists(path)).toBe(false);

		const again = downloadAppFileToLocal(path);
		const next = await nextRequest(2);
		next.send("whole");
		next.end();
		expect(await again).toBe(true);
		expect(await readAppFileString(path)).toBe("whole");
	},
);

test.each([shipped, served])(
	"%s: a broken connection is tried again from the start",
	async (path) => {
		const file = readAppFileString(path);
		const request = await nextRequest();
		request.send("01234");
		await new Promise((resolve) => setTimeout(resolve, 50));
		request.breakOff();
		const next = await nextRequest(2);
		next.send("whole");
		next.end();
		expect(await file).toBe("whole");
	},
);

test("a file that the server lacks is missing, and an old copy serves on", async () => {
	isMissing = true;
	expect(await downloadAppFileToLocal(served)).toBe(false);
	await expect(openStorageFile(served)).rejects.toThrow("File not found");
	const page = "remote_ui/test.json";
	await writeLocalFile(page, "old");
	const now = Date.now();
	vi.spyOn(Date, "now").mockReturnValue(now + 2 * 3600_000);
	expect(await readAppFileString(page)).toBe("old");
	await deleteLocalFolder("remote_ui");
});
