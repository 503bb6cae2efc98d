import { appStrings } from "../../l10n/appStrings.ts";
import { layers } from "../../ui/overlay/layerStack.ts";
import { ProjectsScreen } from "./ProjectsScreen.tsx";

/** Opens the list of all projects; resolves when the user leaves it. */
export async function showProjects(): Promise<void> {
	const screen = layers.show({
		kind: "screen",
		label: appStrings.projects,
		content: <ProjectsScreen />,
	});
	await screen.closed;
}
