import { projectKindLabel } from "../../jobs/featureLabel.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import type { ProjectFeatureKind } from "../../project/folders/projectFeatureKind.ts";
import { showAppDialog } from "../../ui/overlay/dialogs.ts";
import { processUi } from "../../ui/process/processUi.ts";

/**
 * Shows all that the user made, or what one kind of tool made of it, and opens in the editor
 * what they choose there. The file at `path` is chosen from the start.
 */
export async function showProjects(
	kind?: ProjectFeatureKind,
	path?: string,
): Promise<void> {
	const label = kind ? projectKindLabel(kind) : appStrings.projects;
	// It comes with what home shows next.
	const code = await processUi(() => import("./ProjectsPanel.tsx"));
	if (!code) return;
	const { ProjectsPanel } = code;
	const open = await showAppDialog<() => void>(
		(close) => (
			<ProjectsPanel
				label={label}
				kind={kind}
				path={path}
				onOpen={close}
				onClose={() => close()}
			/>
		),
		{ label },
	);
	open?.();
}
