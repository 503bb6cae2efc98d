import { useEffect } from "react";
import { remoteConfigConfigured } from "../../../backend/remoteConfig/remoteConfig.ts";
import { findItem } from "../../../project/projectDocument.ts";
import { ToolIconButton } from "../../../ui/components/ToolIconButton.tsx";
import { Icon } from "../../../ui/icons/Icon.tsx";
import { useBackCloses } from "../../../ui/overlay/useLayer.ts";
import { useValue, useValueOf } from "../../../ui/useNotifier.ts";
import { ToolBar } from "../../tools/ToolBar.tsx";
import { TutorialButton } from "../../tutorials/TutorialButton.tsx";
import { filmTutorials } from "../../tutorials/tutorials.ts";
import { keyframedProperties } from "../timeline/keyframes/keyframeProperties.ts";
import { useEditorSession } from "../useEditorSession.ts";
import {
	followWithToolGroups,
	leaveToolGroup,
	openToolGroup,
} from "./openGroups.ts";
import { selectionOf } from "./selection.ts";
import { canStart, startTool } from "./startTool.ts";
import type { VideoTool } from "./tool.ts";
import { barEntries, hasOwnTools, toolsFor } from "./toolTree.ts";

/** What can be done with the selected item, or without one with the film. */
export function VideoToolBar() {
	const session = useEditorSession();
	const { toolbox } = session;
	const selectedId = useValue(session.selectedId);
	const selection = useValueOf(session.project, (project) =>
		selectionOf(project, selectedId),
	);
	const group = useValue(toolbox.group);
	// On the first visit, the server tells a little later what it can do.
	useValue(remoteConfigConfigured);
	useEffect(() => followWithToolGroups(session), [session]);
	const open = useValue(toolbox.open);
	const isToolOpen = open !== undefined;
	// The phone's back leads from an item's tools to its group's first, as the bar's own does.
	// An open tool, which may have just made the item, closes before that.
	useBackCloses(hasOwnTools(selection) && !isToolOpen, () =>
		leaveToolGroup(session),
	);
	return (
		<ToolBar
			toolbox={toolbox}
			help={
				open && (
					<TutorialButton
						tutorials={filmTutorials}
						tool={open}
						tools={toolsFor(selection)}
					/>
				)
			}
			onBack={group ? () => leaveToolGroup(session) : undefined}
		>
			{barEntries(selection, group).map((entry) =>
				"tools" in entry ? (
					<ToolIconButton
						key={entry.name}
						icon={entry.icon}
						onClick={() => openToolGroup(session, entry.name)}
					/>
				) : (
					<ToolButton key={entry.name} tool={entry} />
				),
			)}
		</ToolBar>
	);
}

function ToolButton({ tool }: { tool: VideoTool }) {
	const session = useEditorSession();
	// It may change with the project and with the clip under the playhead.
	const canStartNow = () => canStart(session, tool);
	useValueOf(session.project, canStartNow);
	const isEnabled = useValueOf(session.playback.playhead, canStartNow);
	const isOpen = useValueOf(session.toolbox.open, (open) => open === tool);
	const selectedId = useValue(session.selectedId);
	const isKeyframed = useValueOf(session.project, (project) => {
		const item = selectedId && findItem(project, selectedId)?.item;
		if (!item) return false;
		const moved = keyframedProperties(item);
		return tool.keyframedProperties?.some((name) => moved.has(name)) ?? false;
	});
	return (
		<ToolIconButton
			badge={isKeyframed && <Icon name="keyframeDiamond" size={12} />}
			icon={tool.icon}
			label={tool.caption?.()}
			selected={"Panel" in tool ? isOpen : undefined}
			disabled={!isEnabled}
			onClick={() => startTool(session, tool)}
		/>
	);
}
