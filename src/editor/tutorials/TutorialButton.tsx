import { appStrings } from "../../l10n/appStrings.ts";
import { IconButton } from "../../ui/components/IconButton.tsx";
import { showAppDialog } from "../../ui/overlay/dialogs.ts";
import { handleProcessUiError } from "../../ui/process/processUi.ts";
import type { PanelTool } from "../tools/tool.ts";
import type { Tutorial } from "./tutorials.ts";

type ExplainedTool = Pick<PanelTool<never>, "name" | "icon">;

interface TutorialButtonProps {
	/** Those of the editor. */
	tutorials: readonly Tutorial[];
	tool: ExplainedTool;
	/** All that are offered; others need no explaining. */
	tools: readonly ExplainedTool[];
}

/** Opens the films about tools at that of the open one, where it has one. */
export function TutorialButton({
	tutorials,
	tool,
	tools,
}: TutorialButtonProps) {
	const pages = tutorials.flatMap((tutorial) => {
		const about = tools.find(({ name }) => name === tutorial.tool);
		return about ? [{ tutorial, icon: about.icon }] : [];
	});
	const first = pages.findIndex(({ tutorial }) => tutorial.tool === tool.name);
	if (first < 0) return null;
	const open = async () => {
		const { TutorialSheet } = await import("./TutorialSheet.tsx");
		await showAppDialog(<TutorialSheet pages={pages} first={first} />);
	};
	return (
		<IconButton
			icon="help"
			size={20}
			label={appStrings.tutorial}
			onClick={() => open().catch(handleProcessUiError)}
		/>
	);
}
