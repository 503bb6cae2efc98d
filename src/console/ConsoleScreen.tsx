/*
 * Shows the console's front page, a list of tools that each open as a screen of their own. The
 * list is plain data: a row is drawn from an entry, and a tap hands the entry's content to
 * showScreen. When the caller asks for the log viewer, the log opens without a tap.
 */
import { type ReactNode, useEffect } from "react";
import { ListRow } from "../ui/components/ListRow.tsx";
import type { IconName } from "../ui/icons/drawings.ts";
import { showScreen } from "../ui/overlay/dialogs.ts";
import { AccountScreen } from "./AccountScreen.tsx";
import { ConfigScreen } from "./ConfigScreen.tsx";
import page from "./ConsolePage.module.css";
import { ConsolePage } from "./ConsolePage.tsx";
import { DebugSettingsScreen } from "./DebugSettingsScreen.tsx";
import { FileScreen } from "./FileScreen.tsx";
import { LogScreen } from "./LogScreen.tsx";
import { RemoteUiScreen } from "./RemoteUiScreen.tsx";
import { SystemScreen } from "./SystemScreen.tsx";

/**
 * One row of the list and the screen behind it. The title serves as the React key as well, so no
 * two entries may share one.
 */
interface Entry {
	icon: IconName;
	title: string;
	subtitle: string;
	content: ReactNode;
}

/**
 * The elements are made once, when the module loads, but they are only descriptions: a screen's
 * component doesn't run before its element is rendered. The order here is the order on the page.
 */
const entries: Entry[] = [
	{
		icon: "file",
		title: "View Logs",
		subtitle: "View and share application logs",
		content: <LogScreen />,
	},
	{
		icon: "info",
		title: "System Information",
		subtitle: "View and copy system information (tokens, device info, etc.)",
		content: <SystemScreen />,
	},
	{
		icon: "folder",
		title: "Browse Files",
		subtitle: "Browse application files and directories",
		content: <FileScreen />,
	},
	{
		icon: "settings",
		title: "Debug Settings",
		subtitle: "Configure debug options and app behavior",
		content: <DebugSettingsScreen />,
	},
	{
		icon: "phone",
		title: "Remote UI",
		subtitle: "Show the walkthrough as new users see it",
		content: <RemoteUiScreen />,
	},
	{
		icon: "tune",
		title: "Remote Config",
		subtitle: "Override remote configuration values",
		content: <ConfigScreen />,
	},
	{
		icon: "profile",
		title: "Authentication",
		subtitle: "Test auth flows and view user state",
		content: <AccountScreen />,
	},
];

/** All that helps to find out what is wrong with the app on this phone. */
export function ConsoleScreen({ openLogViewer }: { openLogViewer: boolean }) {
	// Opening a screen is a side effect and must not happen while rendering. The dependency keeps
	// later redraws from opening the log again as long as openLogViewer stays the same.
	useEffect(() => {
		if (openLogViewer) void showScreen(<LogScreen />);
	}, [openLogViewer]);
	return (
		<ConsolePage title="Debug Console">
			<div className={page.content}>
				{entries.map(({ icon, title, subtitle, content }) => (
					<div key={title} className={page.card}>
						<ListRow
							icon={icon}
							title={title}
							subtitle={subtitle}
							leads
							onClick={() => showScreen(content)}
						/>
					</div>
				))}
			</div>
		</ConsolePage>
	);
}
