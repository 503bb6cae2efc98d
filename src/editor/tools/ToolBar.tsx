import { type RefObject, useRef } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { findItem } from "../../project/projectDocument.ts";
import { Strip } from "../../ui/components/Strip.tsx";
import { ToolIconButton } from "../../ui/components/ToolIconButton.tsx";
import { Icon } from "../../ui/icons/Icon.tsx";
import { useValue, useValueOf } from "../../ui/useNotifier.ts";
import { keyframedProperties } from "../video/timeline/keyframeProperties.ts";
import { keyframeEasing } from "../video/tools/keyframeEasing.tsx";
import { canStart, startTool } from "../video/tools/startTool.ts";
import { selectionOf, toolsFor } from "../video/tools/toolLists.ts";
import { useEditorSession } from "../video/useEditorSession.ts";
import { OpenTool } from "./OpenTool.tsx";
import styles from "./ToolBar.module.css";
import type { EditorTool } from "./tool.ts";

/** What can be done with the selected item, or without one at the playhead. */
export function ToolBar() {
	const session = useEditorSession();
	const selectedId = useValue(session.selectedId);
	const selection = useValueOf(session.project, (project) =>
		selectionOf(project, selectedId),
	);
	const openTool = useValue(session.openTool);
	const tools = toolsFor(selection);
	const tapped = useRef<string>(undefined);
	const open = [...tools, keyframeEasing].find(({ name }) => name === openTool);
	return (
		<div className={styles.place}>
			{open && "Panel" in open ? (
				<OpenTool tool={open} />
			) : (
				<Strip label={appStrings.toolbar} className={styles.bar}>
					{tools.map((tool) => (
						<ToolButton key={tool.name} tool={tool} tapped={tapped} />
					))}
				</Strip>
			)}
		</div>
	);
}

interface ToolButtonProps {
	tool: EditorTool;
	/** The tool that was tapped last. */
	tapped: RefObject<string | undefined>;
}

function ToolButton({ tool, tapped }: ToolButtonProps) {
	const session = useEditorSession();
	// It may change with the project and with the clip under the playhead.
	const canStartNow = () => canStart(session, tool);
	useValueOf(session.project, canStartNow);
	const isEnabled = useValueOf(session.playback.playhead, canStartNow);
	const selectedId = useValue(session.selectedId);
	const isKeyframed = useValueOf(session.project, (project) => {
		const item = selectedId && findItem(project, selectedId)?.item;
		const { keyframedProperty } = tool;
		if (!item || !keyframedProperty) return false;
		return keyframedProperties(item).has(keyframedProperty);
	});
	return (
		<ToolIconButton
			badge={isKeyframed && <Icon name="keyframeDiamond" size={12} />}
			icon={tool.icon}
			disabled={!isEnabled}
			onClick={({ detail: taps }) => {
				// The bar has changed under the second of two taps.
				if (taps > 1 && tapped.current !== tool.name) return;
				tapped.current = tool.name;
				startTool(session, tool);
			}}
		/>
	);
}
