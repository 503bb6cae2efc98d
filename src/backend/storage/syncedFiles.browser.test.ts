import { afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import {
	deleteLocalFile,
	listLocalFiles,
	localContentOf,
	localFileExists,
} from "../../platform/files/localFiles.ts";
import { deleteLocalFolder } from "../../platform/files/localFolders.ts";
import { currentAccount, deletedAccount, signOut } from "../account/account.ts";
import { cloudStorage, connectCloudStorage } from "./cloudStorage.ts";
import { connectMemoryCloud, signIn } from "./memoryCloud.testing.ts";
import { readAppFileString, writeAppFileBytes } from "./storageFiles.ts";
import { followSyncedFiles } from "./syncedFiles.ts";

const offline = cloudStorage();
const path = "profiles/your_filters.json";
/** Nobody asks the cloud for the same file twice within an hour. */
let hours = 0;

beforeAll(() => followSyncedFiles());

beforeEach(() => {
	const now = Date.now();
	vi.spyOn(Date, "now").mockReturnValue(now + ++hours * 3600_000);
});

afterEach(async () => {
	await deleteLocalFolder("profiles");
	signIn("nobody", true);
	connectCloudStorage(offline);
	vi.restoreAllMocks();
});

const laterOn = () =>
	vi.spyOn(Date, "now").mockReturnValue(Date.now() + 3601e3);
const textOf = (file: File | undefined) => file?.text();

test("what is written without a connection reaches the account, and what changed elsewhere comes", async () => {
	signIn("ann");
	await writeAppFileBytes(path, "[1]");
	expect(await readAppFileString(path)).toBe("[1]");
	const cloud = connectMemoryCloud();
	dispatchEvent(new Event("online"));
	await expect.poll(() => textOf(cloud.get(path))).toBe("[1]");

	cloud.set(path, new File(["[1,2]"], path));
	expect(await readAppFileString(path)).toBe("[1]");
	laterOn();
	expect(await readAppFileString(path)).toBe("[1,2]");
	// Whatever a browser has thrown away comes back.
	await deleteLocalFile(path);
	expect(await readAppFileString(path)).toBe("[1,2]");
});

test("what somebody writes without having seen the account's is newer", async () => {
	const cloud = connectMemoryCloud();
	cloud.set(path, new File(["old"], path));
	signIn("ann");
	await writeAppFileBytes(path, "new");
	await expect.poll(() => textOf(cloud.get(path))).toBe("new");
	expect(await readAppFileString(path)).toBe("new");
});

test("a guest's files stay here, and come along into an account that has none", async () => {
	const cloud = connectMemoryCloud();
	signIn("guest", true);
	await writeAppFileBytes(path, "guest's");
	await writeAppFileBytes("profiles/b.json", "guest's");
	expect(cloud.size).toBe(0);
	cloud.set(path, new File(["account's"], path));
	signIn("ann");
	await expect.poll(() => textOf(cloud.get("profiles/b.json"))).toBe("guest's");
	await expect.poll(() => readAppFileString(path)).toBe("account's");
	expect(await textOf(cloud.get(path))).toBe("account's");
});

test("a file stays where it is for whoever signs in while it is looked at", async () => {
	const cloud = connectMemoryCloud();
	signIn("guest", true);
	await writeAppFileBytes(path, "[1]");
	const content = localContentOf(path);
	await navigator.locks.request(`synced file ${path}`, async () => {
		signIn("guest", true);
		const waiting = async () => (await navigator.locks.query()).pending;
		await expect.poll(waiting).toHaveLength(1);
		signIn("ann");
	});
	await expect.poll(() => textOf(cloud.get(path))).toBe("[1]");
	laterOn();
	expect(await readAppFileString(path)).toBe("[1]");
	expect(localContentOf(path)).toBe(content);
});

test("lists that were changed on both sides become one", async () => {
	const cloud = connectMemoryCloud();
	const online = cloudStorage();
	const theAccountHas = (list: string) =>
		cloud.set(path, new File([list], path));
	const both = async (list: string) => {
		await expect.poll(() => textOf(cloud.get(path))).toBe(list);
		expect(await readAppFileString(path)).toBe(list);
	};
	signIn("guest", true);
	await writeAppFileBytes(path, '["guest\'s",2]');
	theAccountHas('["ann\'s",2]');
	signIn("ann");
	await both('["ann\'s",2,"guest\'s"]');

	// What was out of reach when the list here was begun.
	signIn("guest", true);
	await expect.poll(() => localFileExists(path)).toBe(false);
	connectCloudStorage(offline);
	signIn("ann");
	await writeAppFileBytes(path, "[3]");
	signIn("guest", true);
	await expect.poll(() => localFileExists(path)).toBe(false);
	await writeAppFileBytes(path, "[4]");
	connectCloudStorage(online);
	signIn("ann");
	await both('["ann\'s",2,"guest\'s",3,4]');

	// The account's can't be read when somebody signs in, who then goes on with what is here.
	signIn("guest", true);
	await expect.poll(() => localFileExists(path)).toBe(false);
	await writeAppFileBytes(path, "[5]");
	theAccountHas("[6]");
	const open = vi
		.spyOn(cloudStorage(), "open")
		.mockRejectedValueOnce(new Error("It breaks off"));
	signIn("ann");
	await expect.poll(() => open.mock.calls.length).toBe(1);
	await writeAppFileBytes(path, "[5,7]");
	await both("[6,5,7]");

	// Of one that was cut short, what is whole counts, on either side.
	for (const [guests, anns] of [
		['[{"a":1},{"b', '[{"c":1}]'],
		['[{"a":1}]', '[{"c":1},{"b'],
	] as const) {
		signIn("guest", true);
		await expect.poll(() => localFileExists(path)).toBe(false);
		await writeAppFileBytes(path, guests);
		theAccountHas(anns);
		signIn("ann");
		await both('[{"c":1},{"a":1}]');
	}
});

test("what is here outlives a cloud that was brought back from an older copy", async () => {
	const cloud = connectMemoryCloud();
	signIn("ann");
	await writeAppFileBytes(path, "[1,2]");
	const isSent = () => expect.poll(() => textOf(cloud.get(path))).toBe("[1,2]");
	await isSent();
	// Until that is noted, too.
	await readAppFileString(path);
	for (const older of [
		new File(["[1]"], path, { lastModified: 1 }),
		undefined,
	]) {
		if (older) cloud.set(path, older);
		else cloud.delete(path);
		laterOn();
		expect(await readAppFileString(path)).toBe("[1,2]");
		await isSent();
	}
});

test("who signs in next gets nothing of the one before", async () => {
	const anns = connectMemoryCloud();
	signIn("ann");
	await writeAppFileBytes(path, "ann's");
	await expect.poll(() => anns.size).toBe(1);
	// Nobody can say yet who it is: the app has just started without a connection.
	const changes = vi.spyOn(currentAccount, "changes", "get");
	changes.mockReturnValue(0);
	currentAccount.value = undefined;
	expect(await readAppFileString(path)).toBe("ann's");
	changes.mockRestore();
	const bobs = connectMemoryCloud();
	signIn("bob");
	await expect.poll(() => localFileExists(path)).toBe(false);
	await expect(readAppFileString(path)).rejects.toThrow("File not found");
	expect([anns.size, bobs.size]).toEqual([1, 0]);
});

test("what was just written reaches the account before it is left", async () => {
	const cloud = connectMemoryCloud();
	const { write } = cloudStorage();
	cloudStorage().write = async (...file) => {
		await new Promise((done) => setTimeout(done, 200));
		// The server takes it only from whoever is signed in.
		if (currentAccount.value?.id === "ann") await write(...file);
	};
	vi.spyOn(window, "fetch").mockImplementation(async () => Response.json(null));
	signIn("ann");
	await writeAppFileBytes(path, "ann's");
	await signOut();
	await expect.poll(() => localFileExists(path)).toBe(false);
	expect(await textOf(cloud.get(path))).toBe("ann's");
});

test("what could not be sent before its owner left waits for them, and is nobody else's", async () => {
	signIn("ann");
	await writeAppFileBytes(path, "ann's");
	signIn("guest", true);
	await expect.poll(() => localFileExists(path)).toBe(false);
	const bobs = connectMemoryCloud();
	signIn("bob");
	await writeAppFileBytes(path, "bob's");
	await expect.poll(() => textOf(bobs.get(path))).toBe("bob's");
	const anns = connectMemoryCloud();
	anns.set(path, new File(["older"], path));
	signIn("ann");
	await expect.poll(() => textOf(anns.get(path))).toBe("ann's");
	expect(await readAppFileString(path)).toBe("ann's");

	// Whoever deletes their account has agreed to lose them.
	connectCloudStorage(offline);
	await writeAppFileBytes(path, "last words");
	deletedAccount.value = "ann";
	signIn("guest", true);
	await expect.poll(() => localFileExists(path)).toBe(false);
	expect(listLocalFiles("unsent/ann")).toEqual([]);
	deletedAccount.value = undefined;
});

test("a file that the account refuses keeps no other back", async () => {
	const cloud = connectMemoryCloud();
	const { write } = cloudStorage();
	vi.spyOn(cloudStorage(), "write").mockImplementation(
		async (path, ...file) => {
			if (path === "profiles/a.mp4") throw new Error("There is no space");
			await write(path, ...file);
		},
	);
	signIn("ann");
	await writeAppFileBytes("profiles/a.mp4", "large");
	await writeAppFileBytes("profiles/b.json", "small");
	await expect.poll(() => textOf(cloud.get("profiles/b.json"))).toBe("small");
});
