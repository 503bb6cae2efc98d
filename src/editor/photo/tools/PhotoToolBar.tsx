import { remoteConfigConfigured } from "../../../backend/remoteConfig/remoteConfig.ts";
import { logAnalyticsEvent } from "../../../platform/analytics/logAnalyticsEvent.ts";
import { ToolIconButton } from "../../../ui/components/ToolIconButton.tsx";
import { useValue } from "../../../ui/useNotifier.ts";
import { ToolBar } from "../../tools/ToolBar.tsx";
import { TutorialButton } from "../tutorials/TutorialButton.tsx";
import { usePhotoSession } from "../usePhotoSession.ts";
import { photoToolGroups } from "./photoTools.ts";

/** Everything that can be done to a photo: the groups, or the tools of the open one. */
export function PhotoToolBar() {
	const { toolbox } = usePhotoSession();
	const open = useValue(toolbox.open);
	const group = useValue(toolbox.group);
	// On the first visit, the server tells a little later what it can do.
	useValue(remoteConfigConfigured);
	const groups = photoToolGroups();
	const tools = groups.find(({ name }) => name === group)?.tools;
	const show = (group: string | undefined) => {
		toolbox.leave();
		toolbox.group.value = group;
	};
	return (
		<ToolBar
			toolbox={toolbox}
			onBack={tools && (() => show(undefined))}
			help={
				open && (
					<TutorialButton
						tool={open}
						tools={groups.flatMap(({ tools }) => tools)}
					/>
				)
			}
		>
			{tools
				? tools.map((tool) => (
						<ToolIconButton
							key={tool.name}
							icon={tool.icon}
							selected={tool === open}
							onClick={() => {
								logAnalyticsEvent("editor_tool_tap", { tool: tool.name });
								toolbox.toggle(tool);
							}}
						/>
					))
				: groups.map(({ name, icon }) => (
						<ToolIconButton key={name} icon={icon} onClick={() => show(name)} />
					))}
		</ToolBar>
	);
}
