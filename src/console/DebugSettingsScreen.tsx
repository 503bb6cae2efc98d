/*
 * Lets somebody override a few behaviours of the app on this one device, and wipe what the app
 * keeps there. The logging switch goes through switchConsole, while each Override reads and writes
 * one string in debugSettings under its own name. The screen listens to the store, so a stored
 * choice comes back as a new render. The reset runs in a loop of dialogs that ends with the app
 * left as it is or started anew.
 */
import { debugSettings } from "../platform/preferences/stores.ts";
import { Button } from "../ui/components/Button.tsx";
import { ListRow } from "../ui/components/ListRow.tsx";
import { Switch } from "../ui/components/Switch.tsx";
import { Tabs } from "../ui/components/Tabs.tsx";
import { layers } from "../ui/overlay/layerStack.ts";
import { showTwoActionDialog } from "../ui/overlay/questions.tsx";
import { processUi } from "../ui/process/processUi.ts";
import { useNotifier, useValue } from "../ui/useNotifier.ts";
import page from "./ConsolePage.module.css";
import { ConsolePage } from "./ConsolePage.tsx";
import { isConsoleOn, switchConsole } from "./consoleSwitch.ts";
import { resetAppData } from "./resetAppData.ts";

export function DebugSettingsScreen() {
	// switchConsole sets isConsoleOn before it stores the value, so the switch turns at once and
	// doesn't wait for the store.
	const isOn = useValue(isConsoleOn);
	// Override reads the store while rendering but doesn't listen to it. Without this line a tab
	// would stay where it was after a choice, since nothing else here renders anew.
	useNotifier(debugSettings);
	return (
		<ConsolePage title="Debug Settings">
			<div className={page.content}>
				<section className={page.card}>
					<ListRow
						title="Enable Logging"
						subtitle="Shows the debug button over every screen. It leads to the logs and to this page; without it, five taps on the app's name bring it back."
						trailing={
							<Switch
								label="Enable Logging"
								on={isOn}
								onChange={(on) => processUi(() => switchConsole(on))}
							/>
						}
					/>
				</section>
				<Override
					title="Analytics Mode"
					text="Whether the app tells what is used: as its user has answered, always, or never. Requires app restart to take effect."
					name="analyticsMode"
					values={["enabled", "disabled"]}
				/>
				<Override
					title="Pro"
					text="Whether this device takes its user for somebody with a plan. The server doesn't."
					name="proOverride"
					values={["true", "false"]}
				/>
				<Override
					title="Walkthrough"
					text="Whether each start shows the tour, or none does."
					name="walkthroughOverride"
					values={["true", "false"]}
				/>
				<section className={`${page.card} ${page.padded}`}>
					<h2>Reset App Data</h2>
					<p className={page.muted}>
						Clear all app data on this device including database, user
						preferences, projects, cache, and sign out. This action cannot be
						undone. The account and what it keeps on the server stay.
					</p>
					<Button wide tone="danger" icon="restart" onClick={reset}>
						Reset All App Data
					</Button>
				</section>
				<p className={page.muted}>
					<em>
						Debug settings are stored locally and do not sync across devices.
					</em>
				</p>
			</div>
		</ConsolePage>
	);
}

interface OverrideProps {
	title: string;
	text: string;
	/**
	 * The key in debugSettings under which the choice is stored.
	 */
	name: string;
	/**
	 * The choices besides "default", which Override puts in front. They are stored as these very
	 * strings, so "true" here is text and no boolean.
	 */
	values: readonly string[];
}

/** What this device takes in place of what is so. */
function Override({ title, text, name, values }: OverrideProps) {
	// Stands for "nothing stored" and is never written by this screen: choosing it removes the
	// key, and a missing key selects it. With "enabled" stored, the tabs are default, enabled and
	// disabled, and the second is selected.
	const usual = "default";
	return (
		<section className={`${page.card} ${page.padded}`}>
			<h2>{title}</h2>
			<p className={page.muted}>{text}</p>
			<Tabs
				segmented
				label={title}
				tabs={[usual, ...values].map((id) => ({ id, label: id }))}
				selected={debugSettings.getStringPreference(name) ?? usual}
				onSelect={(value) =>
					processUi(() =>
						debugSettings.setOrRemovePreference(
							name,
							value === usual ? undefined : value,
						),
					)
				}
			/>
		</section>
	);
}

/**
 * Asks, clears, then tells how it went. Nothing is touched before the first dialog is confirmed.
 */
async function reset(): Promise<void> {
	const isSure = await showTwoActionDialog({
		title: "Reset All App Data?",
		message:
			"This will permanently delete all settings, all projects and files on this device, and sign you out. This action cannot be undone.",
		dismissLabel: "Cancel",
		confirmLabel: "Reset",
		danger: true,
	});
	if (!isSure) return;
	const left = (await processUi(resetAppData)) ?? [];
	// In both dialogs one button restarts, but not the same one: it dismisses after an incomplete
	// reset and confirms after a complete one. The two conditions below depend on this.
	const triesAgain = await showTwoActionDialog(
		left.length
			? {
					title: "Reset Incomplete",
					message: `These could not be cleared: ${left.join(", ")}.`,
					dismissLabel: "Restart",
					confirmLabel: "Try Again",
				}
			: {
					title: "Reset Complete",
					message:
						"All app data has been cleared successfully. Please restart the app for a clean state.",
					dismissLabel: "Later",
					confirmLabel: "Restart",
				},
	);
	// Starts over from the first question, so a second try has to be confirmed again.
	if (left.length && triesAgain) return reset();
	// "Later" after a complete reset leaves the app running. What remains are the two ways to
	// restart.
	if (!left.length && !triesAgain) return;
	// The dialog's way back through the browser's history would end the new start.
	await layers.settled();
	// Loads the app afresh, which drops all state in memory, and replaces the history entry so
	// that going back doesn't lead to this page.
	location.replace("/");
}
