import { appStrings } from "../../../l10n/appStrings.ts";
import { IconButton } from "../../../ui/components/IconButton.tsx";
import { showAppDialog } from "../../../ui/overlay/dialogs.ts";
import { handleProcessUiError } from "../../../ui/process/processUi.ts";
import type { PhotoTool } from "../session/photoSession.ts";
import { tutorials } from "./tutorials.ts";

interface TutorialButtonProps {
	tool: PhotoTool;
	/** All that are offered; others need no explaining. */
	tools: readonly PhotoTool[];
}

/** Opens the films about tools at that of the open one, where it has one. */
export function TutorialButton({ tool, tools }: TutorialButtonProps) {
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
