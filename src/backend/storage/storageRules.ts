import { localBase } from "../../platform/files/filePath.ts";

const hour = 3600;
const day = 24 * hour;

/** Where the files below a prefix live; without a rule they stay on the device. */
interface StorageRule {
	prefix: string;
	/** How long a local copy serves before it is fetched again; 0: there is none. */
	lifetimeSeconds: number;
	/** The same files for everybody, from the asset server, which nobody writes to. */
	shared: boolean;
}

const shared = true;
const rules: StorageRule[] = [
	{ prefix: "remote/", lifetimeSeconds: 0, shared: false },
	{ prefix: "tpl_jobs/", lifetimeSeconds: 0, shared: false },
	{ prefix: "profiles/", lifetimeSeconds: hour, shared: false },
	{ prefix: "assets/", lifetimeSeconds: 7 * day, shared },
	{ prefix: "assets/models/", lifetimeSeconds: 365 * day, shared },
	...[
		"gui_editor_video",
		"gui_editor",
		"gui_widgets",
		"funnel_aivideofilter",
	].map((name) => ({
		prefix: `packages/${name}/assets/`,
		lifetimeSeconds: 7 * day,
		shared,
	})),
	{ prefix: "tpl/", lifetimeSeconds: 7 * day, shared },
	{ prefix: "remote_ui/", lifetimeSeconds: hour, shared },
];

/** The path without the base it may start with. */
export function relativeStoragePath(path: string): string {
	return path.startsWith(localBase) ? path.slice(localBase.length) : path;
}

/** The matching rule with the longest prefix. */
function ruleOf(path: string): StorageRule | undefined {
	const relative = relativeStoragePath(path);
	return rules
		.filter(({ prefix }) => relative.startsWith(prefix))
		.sort((a, b) => b.prefix.length - a.prefix.length)[0];
}

/** How many seconds a local copy serves before it is fetched again. */
export function cacheTtlForPath(path: string): number {
	return ruleOf(path)?.lifetimeSeconds ?? 300;
}

/** Only the cloud has it; the device keeps no copy. */
export function isRemoteOnlyPath(path: string): boolean {
	return ruleOf(path)?.lifetimeSeconds === 0;
}

export function isSharedPath(path: string): boolean {
	return ruleOf(path)?.shared === true;
}

const isMirrored = ({ shared, lifetimeSeconds }: StorageRule) =>
	!shared && lifetimeSeconds > 0;

/** Whoever has an account has the file there, too. */
export function isMirroredPath(path: string): boolean {
	const rule = ruleOf(path);
	return rule !== undefined && isMirrored(rule);
}

export const mirroredFolders = rules
	.filter(isMirrored)
	.map(({ prefix }) => prefix);
