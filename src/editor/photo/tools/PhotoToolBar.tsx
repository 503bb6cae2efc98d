/*
 * Draws every tool button twice from one list of groups: flat as the bar's overview, and sorted
 * into groups that unfold as its children. Which tool is open comes from the session's toolbox,
 * which groups are unfolded from a notifier that lives outside the component. A tap toggles the
 * tool in the toolbox; when that opens one, an effect unfolds the group it belongs to.
 */
import { useEffect } from "react";
import { remoteConfigConfigured } from "../../../backend/remoteConfig/remoteConfig.ts";
import { logAnalyticsEvent } from "../../../platform/analytics/logAnalyticsEvent.ts";
import { ToolIconButton } from "../../../ui/components/ToolIconButton.tsx";
import { useValue } from "../../../ui/useNotifier.ts";
import { ToolBar } from "../../tools/ToolBar.tsx";
import { TutorialButton } from "../../tutorials/TutorialButton.tsx";
import { photoTutorials } from "../../tutorials/tutorials.ts";
import type { PhotoTool } from "../session/photoSession.ts";
import { usePhotoSession } from "../usePhotoSession.ts";
import {
	photoToolGroups,
	toggleGroup,
	unfoldedGroups,
	unfoldGroupOf,
} from "./photoTools.ts";
import { ToolGroup } from "./ToolGroup.tsx";

/** Everything that can be done to a photo, in groups that unfold in one row. */
export function PhotoToolBar() {
	const { toolbox } = usePhotoSession();
	const open = useValue(toolbox.open);
	const unfolded = useValue(unfoldedGroups);
	// Runs when the open tool changes, not when a group does: a group folded by hand while its
	// tool is open isn't unfolded again from here.
	useEffect(() => {
		if (open) unfoldGroupOf(open);
	}, [open]);
	// On the first visit, the server tells a little later what it can do.
	useValue(remoteConfigConfigured);
	// Worked out anew in each render. The value read just above is dropped; its change only serves
	// to get here again.
	const groups = photoToolGroups();
	const tools = groups.flatMap(({ tools }) => tools);
	const buttonOf = (tool: PhotoTool) => (
		<ToolIconButton
			key={tool.name}
			icon={tool.icon}
			selected={tool === open}
			onClick={() => {
				logAnalyticsEvent("editor_tool_tap", { tool: tool.name });
				toolbox.toggle(tool);
			}}
		/>
	);
	return (
		<ToolBar
			toolbox={toolbox}
			overview={tools.map(buttonOf)}
			help={
				open && (
					<TutorialButton
						tutorials={photoTutorials}
						tool={open}
						tools={tools}
					/>
				)
			}
		>
			{groups.map(({ name, icon, tools }) => (
				<ToolGroup
					key={name}
					icon={icon}
					isUnfolded={unfolded.includes(name)}
					onToggle={() => toggleGroup(name)}
				>
					{tools.map(buttonOf)}
				</ToolGroup>
			))}
		</ToolBar>
	);
}
