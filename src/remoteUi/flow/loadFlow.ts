import { version } from "../../../package.json";
import {
	loadAssetBytes,
	readAppFileString,
} from "../../backend/storage/storageFiles.ts";
import { openLocalFile } from "../../platform/files/localFiles.ts";
import { logInfo, logWarning } from "../../platform/log/appLog.ts";
import { isAppVersionBelow } from "./appVersion.ts";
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

/** Nobody waits longer for screens that are newer than those of the app. */
const patienceMs = 3000;

export const defaultWalkthrough = "pw_wt_default";

/**
 * A flow as it shall be shown now. Where the shipped one says that it is good enough, nobody
 * waits: the server's is shown if it is on the device already, and fetched behind it if not.
 * Else it is the server's, or a shipped one when that takes too long.
 */
export async function loadRemoteFlow(
	name: string,
	fallback = defaultWalkthrough,
): Promise<RemoteFlow> {
	const own = await loadFlowFromSource(shipped, name).catch(() => undefined);
	if (own?.bundle) {
		const newer = await loadFlowFromSource(fetched, name).catch(
			() => undefined,
		);
		void refreshRemoteFlowInBackground(name);
		return newer && !isAppVersionBelow(version, newer.minAppVersion)
			? newer
			: own;
	}
	try {
		const flow = await withinPatience(loadFlowFromSource(remote, name));
		if (!isAppVersionBelow(version, flow.minAppVersion)) return flow;
		logWarning(
			`rfw flow "${name}" needs app >= ${flow.minAppVersion} (have ${version}); using bundled fallback`,
		);
	} catch (error) {
		logWarning(
			`rfw flow "${name}" primary source failed; using bundled fallback`,
			error,
		);
	}
	return own ?? loadFlowFromSource(shipped, fallback);
}

function withinPatience<T>(work: Promise<T>): Promise<T> {
	const late = new Promise<never>((_, fail) =>
		setTimeout(fail, patienceMs, new Error("It took too long")),
	);
	return Promise.race([work, late]);
}

/** Fetches what has changed, and the media that its screens show. */
export async function refreshRemoteFlowInBackground(
	name: string,
): Promise<void> {
	try {
		const flow = await loadFlowFromSource(remote, name);
		for (const path of mediaOf(flow))
			await loadAssetBytes(path).catch((error) =>
				logInfo(
					`rfw flow "${name}" media prefetch skipped for "${path}": ${error}`,
				),
			);
	} catch (error) {
		logInfo(`rfw flow "${name}" background CDN refresh skipped: ${error}`);
	}
}
