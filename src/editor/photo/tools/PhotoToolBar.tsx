import { Fragment } from "react";
import { logAnalyticsEvent } from "../../../platform/analytics/logAnalyticsEvent.ts";
import { ToolIconButton } from "../../../ui/components/ToolIconButton.tsx";
import { useValue } from "../../../ui/useNotifier.ts";
import { ToolBar } from "../../tools/ToolBar.tsx";
import { usePhotoSession } from "../usePhotoSession.ts";
import { photoToolGroups } from "./photoTools.ts";

/** Everything that can be done to a photo; a tap on a group unfolds it in its place. */
export function PhotoToolBar() {
	const { toolbox } = usePhotoSession();
	const open = useValue(toolbox.open);
	const openGroup = useValue(toolbox.group);
	const groups = photoToolGroups();
	const isOnly = groups.length === 1;
	return (
		<ToolBar toolbox={toolbox}>
			{groups.map(({ name, icon, tools }) => (
				<Fragment key={name}>
					{!isOnly && (
						<ToolIconButton
							icon={icon}
							selected={name === openGroup}
							onClick={() => {
								toolbox.leave();
								toolbox.group.value = name === openGroup ? undefined : name;
							}}
						/>
					)}
					{(isOnly || name === openGroup) &&
						tools.map((tool) => (
							<ToolIconButton
								key={tool.name}
								icon={tool.icon}
								selected={tool === open}
								onClick={() => {
									logAnalyticsEvent("editor_tool_tap", { tool: tool.name });
									toolbox.toggle(tool);
								}}
							/>
						))}
				</Fragment>
			))}
		</ToolBar>
	);
}
