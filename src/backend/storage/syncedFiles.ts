import { checkedFile } from "../../platform/files/filePath.ts";
import {
	copyLocalFile,
	deleteLocalFile,
	listLocalFiles,
	localContentOf,
	localFileExists,
	openLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { PreferenceStore } from "../../platform/preferences/preferenceStore.ts";
import {
	beforeSignOut,
	currentAccount,
	deletedAccount,
	isSignedIn,
} from "../account/account.ts";
import { type CloudFile, cloudStorage } from "./cloudStorage.ts";
import { joinedLists } from "./joinedLists.ts";
import {
	cacheTtlForPath,
	isMirroredPath,
	mirroredFolders,
} from "./storageRules.ts";
import { isWithoutConnection } from "./uploadFile.ts";

/**
 * Files that the device and the user's account both have. The device's copy serves at
 * once and without a connection; what is changed here reaches the account as soon as it
 * can, and what was changed elsewhere comes when it is read. A guest's stay on the device.
 * Lists that were changed on both sides become one; of anything else, the newer serves.
 */

/** How device and account were the same last. */
interface Agreement {
	account: string;
	/** The device's name for the bytes. */
	content: string;
	/** The cloud's name for them. */
	version: string;
	/** When the cloud got them; unknown for what was agreed on earlier. */
	modified?: number;
}

/** Where a file waits that its account has left before it was sent. */
const waitingRoom = (account: string) => `unsent/${account}/`;

const waitingFor = (account: string) =>
	listLocalFiles(waitingRoom(account)).map((path) =>
		path.slice(waitingRoom(account).length),
	);

const store = new PreferenceStore("sync_cache");
const key = "agreements";
const agreements = () =>
	(store.getMapPreference(key) ?? {}) as Record<string, Agreement>;

function agree(path: string, agreement: Agreement | undefined): Promise<void> {
	return store.setMapEntry(key, path, agreement);
}

/** Asks the cloud at the first use since the app's start, and then once in a while. */
const askedAt = new Map<string, number>();
/** A slow connection keeps nobody from what is here. */
const longestWaitMs = 3000;

/** Whether the account has a copy of the file, too. */
export const isCloudMirroredPath = (path: string): boolean =>
	isSignedIn() && isMirroredPath(path);

/** The file as the account has it now, where the cloud can be asked in time. */
export async function refreshSyncedFile(path: string): Promise<void> {
	if (!isCloudMirroredPath(path)) return;
	const file = checkedFile(path);
	if (localContentOf(file) === undefined) return settle(file);
	const age = Date.now() - (askedAt.get(file) ?? 0);
	if (age < cacheTtlForPath(file) * 1000) return;
	await Promise.race([
		settle(file).catch((error) =>
			logWarning(`What is here of ${file} serves`, error),
		),
		new Promise((done) => setTimeout(done, longestWaitMs)),
	]);
}

/** Changes a file here; where it belongs to the account, it changes there soon. */
export async function changeSyncedFile(
	path: string,
	change: () => Promise<void>,
): Promise<void> {
	if (!isMirroredPath(path)) return change();
	const file = checkedFile(path);
	await alone(file, async () => {
		await leaveToOthers(file);
		const account = currentAccount.value?.id ?? "";
		// Whatever the account has there: this is newer.
		if (isSignedIn() && !agreements()[file])
			await agree(file, { account, content: "none yet", version: "" });
		await change();
	});
	if (isSignedIn()) syncSoon();
}

/** What is fetched or put away never gets between the parts of a change by the user. */
const alone = <T>(path: string, change: () => Promise<T>): Promise<T> =>
	navigator.locks.request(`synced file ${path}`, change);

/** Whose files are here; nobody's after signing out, and nothing as long as the server was not asked. */
const knownAccount = () =>
	currentAccount.value?.id ?? (currentAccount.changes ? "" : undefined);

/** Sends what was changed here, and forgets what belongs to an account that is no longer signed in. */
async function syncFiles(): Promise<void> {
	const account = knownAccount();
	if (account === undefined) return;
	const paths = new Set([
		...mirroredFolders.flatMap(listLocalFiles),
		...Object.keys(agreements()),
		...(isSignedIn() ? waitingFor(account) : []),
	]);
	for (const path of paths) {
		const agreed = agreements()[path];
		if (agreed?.account !== account || isChangedHere(path, agreed))
			await settle(path).catch((error) => {
				if (isWithoutConnection(error)) throw error;
				// The others have a way all the same.
				logWarning(`${path} waits to be sent`, error);
			});
	}
}

/** Nobody waits for it: what can't be sent now goes once there is a connection. */
function syncSoon(): void {
	syncFiles().catch((error) => logWarning("Files wait to be sent", error));
}

/** Keeps device and account together from now on. */
export function followSyncedFiles(): void {
	currentAccount.listen(syncSoon);
	beforeSignOut(syncFiles);
	addEventListener("online", syncSoon);
	syncSoon();
}

const isChangedHere = (path: string, agreed: Agreement | undefined) =>
	localContentOf(path) !== agreed?.content;

/** One at a time, in all tabs. */
function settle(path: string): Promise<void> {
	return navigator.locks.request("synced files", async () => {
		let account: string | undefined;
		// Somebody else may sign in meanwhile.
		while (account !== knownAccount()) {
			account = knownAccount();
			await alone(path, () => leaveToOthers(path));
		}
		if (account === undefined || !isSignedIn()) return;
		await bringBack(path, account);
		await meetCloud(path, account);
	});
}

/** Leaves nothing here of an account that has left; what it has not sent waits for its return. */
async function leaveToOthers(path: string): Promise<void> {
	const account = knownAccount();
	const agreed = agreements()[path];
	if (!agreed || account === undefined || agreed.account === account) return;
	const isUnsent =
		localFileExists(path) &&
		isChangedHere(path, agreed) &&
		deletedAccount.value !== agreed.account;
	if (isUnsent) await copyLocalFile(path, waitingRoom(agreed.account) + path);
	await deleteLocalFile(path);
	await agree(path, undefined);
}

/** Goes on with what the account could not send when it left. */
async function bringBack(path: string, account: string): Promise<void> {
	const waiting = waitingRoom(account) + path;
	if (!localFileExists(waiting)) return;
	await alone(path, async () => {
		const joined =
			localFileExists(path) &&
			(await joinedLists(
				await openLocalFile(waiting),
				await openLocalFile(path),
			));
		await agree(path, { account, content: "none yet", version: "" });
		if (joined) await writeLocalFile(path, joined);
		else await copyLocalFile(waiting, path);
	});
	await deleteLocalFile(waiting);
}

/** Sends what is newer here, or fetches what is newer there. */
async function meetCloud(path: string, account: string): Promise<void> {
	const cloud = cloudStorage();
	const there = await cloud.info(path);
	askedAt.set(path, Date.now());
	await outliveBackup(there, path, account);
	if (there) await joinWith(there, path, account);
	const agreed = agreements()[path];
	const content = localContentOf(path);
	const isChanged = content !== undefined && isChangedHere(path, agreed);
	if (isChanged && (agreed || !there)) {
		await cloud.write(path, await openLocalFile(path), content);
		const modified = (await cloud.info(path))?.modified;
		return agree(path, { account, content, version: content, modified });
	}
	// A guest's is no match for what the account has had before.
	if (!there || (content && there.version === agreed?.version)) return;
	const file = await cloud.open(path);
	await alone(path, async () => {
		// What the user has written meanwhile goes first.
		if (localContentOf(path) !== content) return;
		await writeLocalFile(path, file);
		const fetched = localContentOf(path) ?? "";
		const { version, modified } = there;
		await agree(path, { account, content: fetched, version, modified });
	});
}

/** Where the cloud has gone back to an older copy, or to none, what is here counts as new. */
async function outliveBackup(
	there: CloudFile | undefined,
	path: string,
	account: string,
): Promise<void> {
	const agreed = agreements()[path];
	if (!agreed?.modified || !localFileExists(path)) return;
	const { version = "", modified = 0 } = there ?? {};
	if (version !== agreed.version && modified < agreed.modified)
		await agree(path, { account, content: "none yet", version });
}

/** Takes what the account's list has into the one here, where both have changed. */
async function joinWith(
	{ version }: CloudFile,
	path: string,
	account: string,
): Promise<void> {
	const agreed = agreements()[path];
	const isChanged = localFileExists(path) && isChangedHere(path, agreed);
	if (!isChanged || version === agreed?.version || !path.endsWith(".json"))
		return;
	const theirs = await cloudStorage().open(path);
	await alone(path, async () => {
		const joined = await joinedLists(theirs, await openLocalFile(path));
		if (!joined) return;
		await writeLocalFile(path, joined);
		await agree(path, { account, content: "none yet", version });
	});
}
