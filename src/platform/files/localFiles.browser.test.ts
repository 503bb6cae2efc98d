import { afterEach, expect, test } from "vitest";
import { cdp } from "vitest/browser";
import {
	openWritable,
	writeParts,
} from "../../../engine/files/openWritable.ts";
import { removeAbandonedContents } from "./fileContents.ts";
import { usedContents } from "./fileTable.ts";

import {
	copyLocalFile,
	deleteLocalFile,
	findGoneFiles,
	importLocalFile,
	loadLocalFiles,
	localContentOf,
	localFileExists,
	localFileInfo,
	openLocalFile,
	stageLocalFile,
	updateLocalFile,
	writeLocalFile,
} from "./localFiles.ts";
import {
	copyLocalFolders,
	deleteLocalFolder,
	listLocalFiles,
	listLocalFolders,
	watchLocalFolder,
} from "./localFolders.ts";
import { listLostFiles } from "./lostFiles.ts";
import { startWriter } from "./startWriter.testing.ts";

const folder = "tests/files";
const read = async (path: string) => (await openLocalFile(path)).text();

async function storedContents(): Promise<string[]> {
	const root = await navigator.storage.getDirectory();
	const contents = await root.getDirectoryHandle("contents", {
		create: true,
	});
	const names: string[] = [];
	for await (const name of contents.keys()) names.push(name);
	return names.sort();
}

/** What other tests left behind may still go meanwhile. */
async function contentsSince(before: readonly string[]): Promise<string[]> {
	return (await storedContents()).filter((name) => !before.includes(name));
}

afterEach(() => deleteLocalFolder("tests"));

test("files are written, replaced, copied and deleted", async () => {
	const a = `${folder}/a.json`;
	await writeLocalFile(`/data/${folder}//a.json`, "one");
	expect(localFileInfo(a)?.size).toBe(3);
	await copyLocalFile(a, `${folder}/b.json`);
	await writeLocalFile(a, new Blob(["second"]).stream());
	expect(await read(a)).toBe("second");
	expect(await read(`${folder}/b.json`)).toBe("one");
	const copy = await openLocalFile(`${folder}/b.json`);
	expect([copy.name, copy.type]).toEqual(["b.json", "application/json"]);
	await deleteLocalFile(`${folder}/b.json`);
	expect(localFileExists(`${folder}/b.json`)).toBe(false);
	await expect(openLocalFile(`${folder}/b.json`)).rejects.toThrow(
		`File not found: ${folder}/b.json`,
	);
	await expect(copyLocalFile(`${folder}/b.json`, a)).rejects.toThrow(
		"File not found",
	);
	expect(await read(a)).toBe("second");
});

test("copies use no space, and the space is free once the last name is gone", async () => {
	const before = await storedContents();
	await writeLocalFile(`${folder}/video.mp4`, new Uint8Array(1000));
	await copyLocalFolders([[folder, "tests/copy"]]);
	expect(await contentsSince(before)).toHaveLength(1);
	await deleteLocalFolder(folder);
	expect((await openLocalFile("tests/copy/video.mp4")).size).toBe(1000);
	await deleteLocalFile("tests/copy/video.mp4");
	expect(await contentsSince(before)).toEqual([]);
});

test("folders list what is below them and tell of every change", async () => {
	const seen: string[] = [];
	const stop = watchLocalFolder("tests/files/", (path, exists) =>
		seen.push(`${exists ? "+" : "-"}${path.slice(folder.length)}`),
	);
	await writeLocalFile(`${folder}/b/2.txt`, "");
	await writeLocalFile(`${folder}/1.txt`, "");
	await writeLocalFile("tests/files2/3.txt", "");
	expect(listLocalFiles(folder)).toEqual([
		`${folder}/1.txt`,
		`${folder}/b/2.txt`,
	]);
	expect(listLocalFolders("tests")).toEqual([
		"tests/files/",
		"tests/files/b/",
		"tests/files2/",
	]);
	await deleteLocalFolder(`${folder}/b`);
	stop();
	await writeLocalFile(`${folder}/4.txt`, "");
	expect(seen).toEqual(["+/b/2.txt", "+/1.txt", "-/b/2.txt"]);
});

test("what is asked for last wins, however long earlier writes take", async () => {
	let finish = () => {};
	const slow = () =>
		new ReadableStream<Uint8Array>({
			start(controller) {
				controller.enqueue(new TextEncoder().encode("old"));
				finish = () => controller.close();
			},
		});
	const first = writeLocalFile(`${folder}/state`, slow());
	await writeLocalFile(`${folder}/state`, "new");
	finish();
	await first;
	expect(await read(`${folder}/state`)).toBe("new");
	for (let round = 0; round < 50; round++) {
		const larger = new Blob([new Uint8Array(round * 1000)]);
		await Promise.all([
			writeLocalFile(`${folder}/state`, larger),
			writeLocalFile(`${folder}/state`, "newer"),
		]);
		expect(localFileInfo(`${folder}/state`)?.size).toBe("newer".length);
	}

	const late = writeLocalFile(`${folder}/gone/state`, slow());
	await deleteLocalFolder(`${folder}/gone`);
	finish();
	await late;
	expect(localFileExists(`${folder}/gone/state`)).toBe(false);
});

test("a picked file can be used while it is still being copied", async () => {
	const file = new File(["x".repeat(20 << 20)], "picked");
	const progress: number[] = [];
	const { stored } = await importLocalFile(`${folder}/a.mp4`, file, {
		onProgress: (bytes) => progress.push(bytes >> 20),
	});
	expect(progress).toEqual([]);
	const content = localContentOf(`${folder}/a.mp4`);
	await copyLocalFile(`${folder}/a.mp4`, `${folder}/b.mp4`);
	expect(localContentOf(`${folder}/b.mp4`)).toBe(content);
	await deleteLocalFile(`${folder}/a.mp4`);
	const early = await openLocalFile(`${folder}/b.mp4`);
	expect([early.name, early.size]).toEqual(["b.mp4", file.size]);
	expect(await early.slice(-3).text()).toBe("xxx");
	await stored;
	expect(progress).toEqual([16, 20]);
	expect(await storedContents()).toContain(content);
	const late = await openLocalFile(`${folder}/b.mp4`);
	expect([late.size, await late.slice(-3).text()]).toEqual([file.size, "xxx"]);

	const second = await importLocalFile(`${folder}/c.mp4`, file);
	const unwanted = localContentOf(`${folder}/c.mp4`);
	await deleteLocalFile(`${folder}/c.mp4`);
	await second.stored;
	await expect.poll(storedContents).not.toContain(unwanted);
});

test("a write that fails, and a staged file that is discarded, change nothing", async () => {
	await writeLocalFile(`${folder}/a`, "kept");
	const before = await storedContents();
	const broken = new ReadableStream<Uint8Array>({
		pull(controller) {
			controller.enqueue(new Uint8Array(10));
			controller.error(new Error("The connection was lost"));
		},
	});
	await expect(writeLocalFile(`${folder}/a`, broken)).rejects.toThrow("lost");
	const staged = await stageLocalFile(`${folder}/a`);
	await writeParts(await openWritable(staged.place), ["staged"]);
	expect(await read(`${folder}/a`)).toBe("kept");
	await staged.discard();
	expect(await contentsSince(before)).toEqual([]);
});

test("browsers that write in workers only store the same", async () => {
	const { prototype } = FileSystemFileHandle;
	const { createWritable } = prototype;
	Reflect.deleteProperty(prototype, "createWritable");
	try {
		const bytes = new TextEncoder().encode("some bytes");
		await writeLocalFile(`${folder}/text`, "ä text");
		await writeLocalFile(`${folder}/part`, bytes.subarray(5));
		await writeLocalFile(`${folder}/stream`, new Blob([bytes]).stream());
		const broken = new ReadableStream({
			start: (controller) => controller.error(new Error("Lost")),
		});
		await expect(writeLocalFile(`${folder}/text`, broken)).rejects.toThrow(
			"Lost",
		);
	} finally {
		prototype.createWritable = createWritable;
	}
	expect(await read(`${folder}/text`)).toBe("ä text");
	expect(await read(`${folder}/part`)).toBe("bytes");
	expect(await read(`${folder}/stream`)).toBe("some bytes");
});

const quota = (quotaSize?: number) =>
	cdp().send("Storage.overrideQuotaForOrigin", {
		origin: location.origin,
		quotaSize,
	});

test("a picked file waits for room, and is lost when it can't be read to its end", async () => {
	const file = new File([new Uint8Array(2 << 20)], "Holiday.mov");
	const { usage = 0 } = await navigator.storage.estimate();
	await quota(usage + 10_000);
	let stored: Promise<void> | undefined;
	try {
		await new Promise<void>((onNoRoom) => {
			importLocalFile(`${folder}/a.mp4`, file, { onNoRoom }).then((copy) => {
				stored = copy.stored;
			});
		});
		expect((await openLocalFile(`${folder}/a.mp4`)).size).toBe(file.size);
	} finally {
		await quota();
	}
	await stored;
	await loadLocalFiles();
	expect((await openLocalFile(`${folder}/a.mp4`)).size).toBe(file.size);

	// As a file that its own program still writes.
	const changed = new File([file], "Changed.mov");
	changed.slice = () => {
		throw new DOMException("It has changed", "NotReadableError");
	};
	const second = await importLocalFile(`${folder}/b.mp4`, changed);
	await copyLocalFile(`${folder}/b.mp4`, `${folder}/c.mp4`);
	await expect(second.stored).rejects.toThrow("It has changed");
	expect(localFileExists(`${folder}/b.mp4`)).toBe(false);
	const paths = [`${folder}/b.mp4`, `${folder}/c.mp4`];
	const lost = { name: "Changed.mov", size: file.size, paths };
	expect(listLostFiles(folder)).toEqual([lost]);
	await writeLocalFile(`${folder}/b.mp4`, file);
	await deleteLocalFile(`${folder}/c.mp4`);
	expect(listLostFiles(folder)).toEqual([]);
});

test("files whose bytes the browser has taken are lost, and no others", async () => {
	const paths = ["a.mp4", "b.mp4", "c.mp4"].map((name) => `${folder}/${name}`);
	const [gone = "", copy = "", whole = ""] = paths;
	await writeLocalFile(gone, "gone");
	await copyLocalFile(gone, copy);
	await writeLocalFile(whole, "whole");
	const root = await navigator.storage.getDirectory();
	const contents = await root.getDirectoryHandle("contents");
	await contents.removeEntry(localContentOf(gone) ?? "");
	await findGoneFiles(folder);
	const lost = { name: "a.mp4", size: 4, paths: [gone, copy] };
	expect(listLostFiles(folder)).toEqual([lost]);
	expect(await read(whole)).toBe("whole");
});

test("a full disk is told apart, keeps what was there, and can be cleared", async () => {
	await writeLocalFile(`${folder}/a`, "kept");
	await writeLocalFile(`${folder}/big`, new Uint8Array(3 << 20));
	const { usage = 0 } = await navigator.storage.estimate();
	await quota(usage + 1000);
	try {
		const big = new Blob([new Uint8Array(2 << 20)]);
		await expect(writeLocalFile(`${folder}/a`, big)).rejects.toThrow(
			"no space left",
		);
		expect(await read(`${folder}/a`)).toBe("kept");
		await quota(1000);
		await deleteLocalFile(`${folder}/big`);
		expect(localFileExists(`${folder}/big`)).toBe(false);
	} finally {
		await quota();
	}
	await writeLocalFile(`${folder}/a`, "new");
});

test("two tabs and a worker that change one file lose nothing", async () => {
	const options = { folder, add: "10" };
	const others = [startWriter("page", options), startWriter("worker", options)];
	const done = others.map(
		(other) => new Promise((resolve) => other.listen(resolve)),
	);
	for (let time = 0; time < 10; time++)
		await updateLocalFile(`${folder}/sum`, async (file) =>
			String(Number((await file?.text()) ?? 0) + 1),
		);
	await Promise.all(done);
	for (const other of others) other.end();
	expect(await read(`${folder}/sum`)).toBe("30");
	await expect.poll(() => localFileInfo(`${folder}/sum`)?.size).toBe(2);
});

test("pages and workers may end at any moment of a thousand writes", async () => {
	const killed = "tests/killed";
	// Other tests leave files behind.
	const before = new Set(await storedContents());
	const isNew = (name: string) => !before.has(name);
	const acknowledged = new Map<string, number>();
	let writes = 0;
	// Fewer where the machine is busy.
	const end = Date.now() + 60_000;
	async function writeAndEnd(kind: "page" | "worker", index: number) {
		while (writes < 1000 && Date.now() < end) {
			const own = `${killed}/${index}`;
			const writer = startWriter(kind, { folder: own });
			let writesLeft = Math.random() * 30;
			await new Promise<void>((resolve) => {
				writer.listen((data) => {
					const { name, number } = data as { name: string; number: number };
					acknowledged.set(name, number);
					writes++;
					if (--writesLeft < 0) resolve();
				});
			});
			await new Promise((next) => setTimeout(next, Math.random() * 30));
			writer.end();
		}
	}
	await Promise.all([
		writeAndEnd("page", 1),
		writeAndEnd("page", 2),
		writeAndEnd("worker", 3),
		writeAndEnd("worker", 4),
	]);

	await loadLocalFiles();
	for (const path of listLocalFiles(killed)) {
		const text = await read(path);
		const [number, length, filling] = text.split("|");
		expect(filling?.length).toBe(Number(length));
		expect(localFileInfo(path)?.size).toBe(text.length);
		if (acknowledged.has(path))
			expect(Number(number)).toBeGreaterThanOrEqual(
				acknowledged.get(path) as number,
			);
	}
	for (const path of acknowledged.keys())
		expect(localFileExists(path)).toBe(true);
	await expect
		.poll(async () => {
			await removeAbandonedContents(usedContents);
			return (await storedContents()).filter(isNew);
		})
		.toEqual([...(await usedContents())].filter(isNew).sort());
});
