/*
 * Lists the remote config keys with the values the app uses now, and lets a tester override them
 * on this device. The keys and their types come from remoteConfigDefaults, which decides both the
 * section a key stands in and the getter that reads it. Rows write through setOverride and the
 * banner through clearOverrides; neither changes state of the screen itself. What they changed
 * shows when a notice from debugSettings redraws the screen and the values are read again.
 */
import { type CSSProperties, useState } from "react";
import {
	type RemoteConfigKey,
	type RemoteConfigKeyOf,
	type RemoteSwitch,
	remoteConfigDefaults,
} from "../../protocol/remoteConfig.ts";
import {
	getRemoteConfigString,
	remoteConfigBool,
	remoteConfigConfigured,
	remoteConfigInt,
} from "../backend/remoteConfig/remoteConfig.ts";
import { debugSettings } from "../platform/preferences/stores.ts";
import { IconButton } from "../ui/components/IconButton.tsx";
import { TextField } from "../ui/components/TextField.tsx";
import type { IconName } from "../ui/icons/drawings.ts";
import { Icon } from "../ui/icons/Icon.tsx";
import { showAppDialog } from "../ui/overlay/dialogs.ts";
import { showTwoActionDialog } from "../ui/overlay/questions.tsx";
import { processUi } from "../ui/process/processUi.ts";
import { useNotifier, useValue } from "../ui/useNotifier.ts";
import styles from "./ConfigScreen.module.css";
import page from "./ConsolePage.module.css";
import { ConsolePage } from "./ConsolePage.tsx";
import { EditValue } from "./EditValue.tsx";
import { hideSecrets } from "./hideSecrets.ts";
import {
	type ConfigValue,
	clearOverrides,
	overrides,
	setOverride,
} from "./overrides.ts";

/**
 * The first item is compared with typeof of a key's default, so it must be spelled as typeof gives
 * it. A key whose default has another type would appear in no section.
 */
const sections: [type: string, title: string, icon: IconName][] = [
	["boolean", "Boolean Values", "tune"],
	["number", "Integer Values", "sort"],
	["string", "String Values", "text"],
];

/**
 * The keys are fixed when the module loads: one that has no default is not listed.
 */
const keys = Object.keys(remoteConfigDefaults) as RemoteConfigKey[];

/** What the app takes now, whatever the server says. */
function currentValue(key: RemoteConfigKey): ConfigValue {
	// The default's type picks the getter. Testing it doesn't narrow the type of key for
	// TypeScript, hence the casts below.
	const type = typeof remoteConfigDefaults[key];
	if (type === "boolean") return remoteConfigBool(key as RemoteSwitch);
	if (type === "number")
		return remoteConfigInt(key as RemoteConfigKeyOf<number>);
	return getRemoteConfigString(key as RemoteConfigKeyOf<string>);
}

/** The server's switches and numbers, each of which this device can take otherwise. */
export function ConfigScreen() {
	// overrides() and currentValue are plain calls made while rendering, so the screen needs this
	// subscription to draw them again.
	useNotifier(debugSettings);
	const isLive = useValue(remoteConfigConfigured);
	const [query, setQuery] = useState("");
	const count = Object.keys(overrides()).length;
	// Upper and lower case count as the same, and the empty query at the start matches every key.
	const shown = keys.filter((key) =>
		key.toLowerCase().includes(query.toLowerCase()),
	);

	// Clears the overrides of all keys, also of those the search hides at the moment.
	const clearAll = async () => {
		const isSure = await showTwoActionDialog({
			title: "Clear All Overrides?",
			message:
				"This will remove all remote config overrides and revert to the server's or default values.",
			dismissLabel: "Cancel",
			confirmLabel: "Clear All",
		});
		if (isSure) await processUi(clearOverrides);
	};

	return (
		<ConsolePage
			title="Remote Config"
			actions={
				<Badge
					tone={isLive ? "#4caf50" : "#9e9e9e"}
					text={isLive ? "Live" : "Offline"}
				/>
			}
		>
			<div className={page.content}>
				{count > 0 && (
					<div className={styles.banner}>
						<Icon name="warning" />
						<div>
							<strong>Overrides Active</strong>
							<p>{count} value(s) overridden</p>
						</div>
						<button type="button" onClick={clearAll}>
							Clear All
						</button>
					</div>
				)}
				<TextField
					icon="search"
					placeholder="Search config keys..."
					value={query}
					onChange={setQuery}
				/>
				{sections.map(([type, title, icon]) => {
					// Taken from the keys the search has left, so the number in the heading counts
					// matches and not the whole section.
					const rows = shown.filter(
						(key) => typeof remoteConfigDefaults[key] === type,
					);
					// A section without a match loses its heading too.
					if (!rows.length) return null;
					return (
						<section key={type} className={page.content} style={{ padding: 0 }}>
							<h2 className={styles.heading}>
								<Icon name={icon} size={20} color="var(--accent)" />
								{title}
								<span className={page.muted}>({rows.length})</span>
							</h2>
							{rows.map((key) => (
								<Row key={key} name={key} isLive={isLive} />
							))}
						</section>
					);
				})}
				{!shown.length && <p className={page.empty}>No matching keys found</p>}
			</div>
		</ConsolePage>
	);
}

function Row({ name, isLive }: { name: RemoteConfigKey; isLive: boolean }) {
	// Asks whether the key is there and not what it holds, so an override of false, 0 or "" counts
	// as one. It goes before isLive when the badge is chosen.
	const isOverridden = Object.hasOwn(overrides(), name);
	const value = currentValue(name);
	const edit = async () => {
		// The dialog starts from the value in use, whether that comes from an override or not.
		const chosen = await showAppDialog<ConfigValue>(
			<EditValue name={name} value={value} />,
		);
		// Only undefined means that nothing was chosen; a plain truth test would lose false, 0 and
		// "". The reset button calls setOverride without a value instead.
		if (chosen !== undefined) await processUi(() => setOverride(name, chosen));
	};
	return (
		<div className={`${page.card} ${styles.row}`}>
			<div className={styles.texts}>
				{name}
				<div className={styles.value}>
					{isOverridden ? (
						<Badge tone="#ff9800" text="Override" />
					) : isLive ? (
						<Badge tone="#4caf50" text="Server" />
					) : (
						<Badge tone="#9e9e9e" text="Default" />
					)}
					<span>{hideSecrets(String(value))}</span>
				</div>
			</div>
			{isOverridden && (
				<IconButton
					icon="refresh"
					label="Reset to default"
					onClick={() => processUi(() => setOverride(name))}
				/>
			)}
			<IconButton icon="edit" label="Edit value" onClick={edit} />
		</div>
	);
}

/**
 * The colour is passed on as the CSS variable --tone for the stylesheet to use. CSSProperties
 * knows no such custom names, which is why the object is cast.
 */
function Badge({ tone, text }: { tone: string; text: string }) {
	return (
		<span className={styles.status} style={{ "--tone": tone } as CSSProperties}>
			{text}
		</span>
	);
}
