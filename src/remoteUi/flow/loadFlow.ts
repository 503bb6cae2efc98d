import { version } from "../../../package.json";
import { isAppVersionBelow } from "../../../protocol/appVersion.ts";
import {
	loadAssetBytes,
	readAppFileString,
} from "../../backend/storage/storageFiles.ts";
import { openLocalFile } from "../../platform/files/localFiles.ts";
import { logInfo, logWarning } from "../../platform/log/appLog.ts";
import {
	loadFlowFromSource,
	mediaOf,
	type RemoteFlow,
	type RemoteFlowSource,
} from "./remoteFlow.ts";

const read = (path: string) => readAppFileString(path);

const shipped: RemoteFlowSource = {
	folderOf: () => "assets/rfw/",
	read,
	isRemote: false,
};
const remote: RemoteFlowSource = {
	folderOf: (flow) => `remote_ui/${flow}/`,
	read,
	isRemote: true,
};
/** What has come of the server's flows before, without asking for it. */
const fetched: RemoteFlowSource = {
	...remote,
	read: async (path) => (await openLocalFile(path)).text(),
};

/** So long a screen may be awaited that is newer than those of the app. */
const patienceMs = 3000;
/** The same where the app's own is as good: nobody notices that. */
const shortPatienceMs = 500;

export const defaultWalkthrough = "pw_wt_default";

/**
 * A flow as it shall be shown now: the server's, or a shipped one when that takes too long.
 * Where the shipped one says that it is good enough, it is shown unless a newer one is here
 * or comes at once; newer ones are fetched behind it, for the next start.
 */
export async function loadRemoteFlow(
	name: string,
	fallback = defaultWalkthrough,
): Promise<RemoteFlow> {
	const loading = loadFlowFromSource(remote, name);
	loading.catch(() => {});
	const own = await loadFlowFromSource(shipped, name).catch(() => undefined);
	if (own?.bundle) {
		void fetchMedia(name, loading);
		const newer = await within(shortPatienceMs, loading)
			.catch(() => loadFlowFromSource(fetched, name))
			.catch(() => undefined);
		return newer && isFitting(newer) ? newer : own;
	}
	try {
		const flow = await within(patienceMs, loading);
		if (isFitting(flow)) return flow;
	} catch (error) {
		logWarning(
			`rfw flow "${name}" primary source failed; using bundled fallback`,
			error,
		);
	}
	return own ?? loadFlowFromSource(shipped, fallback);
}

function isFitting({ name, minAppVersion }: RemoteFlow): boolean {
	if (!isAppVersionBelow(version, minAppVersion)) return true;
	logWarning(
		`rfw flow "${name}" needs app >= ${minAppVersion} (have ${version}); using bundled fallback`,
	);
	return false;
}

function within<T>(milliseconds: number, work: Promise<T>): Promise<T> {
	const late = new Promise<never>((_, fail) =>
		setTimeout(fail, milliseconds, new Error("It took too long")),
	);
	return Promise.race([work, late]);
}

/** Keeps the pictures and films of a flow that has come, so that they show without delay. */
async function fetchMedia(
	name: string,
	loading: Promise<RemoteFlow>,
): Promise<void> {
	try {
		for (const path of mediaOf(await loading))
			await loadAssetBytes(path).catch((error) =>
				logInfo(
					`rfw flow "${name}" media prefetch skipped for "${path}": ${error}`,
				),
			);
	} catch (error) {
		logInfo(`rfw flow "${name}" background CDN refresh skipped: ${error}`);
	}
}
