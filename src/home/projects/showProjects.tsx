import { appStrings } from "../../l10n/appStrings.ts";
import { showAppDialog } from "../../ui/overlay/dialogs.ts";
import { ProjectsPanel } from "./ProjectsPanel.tsx";

/** Shows all that the user made, and opens in the editor what they choose there. */
export async function showProjects(): Promise<void> {
	const open = await showAppDialog<() => void>(
		(close) => <ProjectsPanel onOpen={close} />,
		{ label: appStrings.projects },
	);
	open?.();
}
