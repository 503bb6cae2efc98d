import { useEffect, useState } from "react";
import { localFolderExists } from "../platform/files/localFolders.ts";
import { logError } from "../platform/log/appLog.ts";
import { useLayer } from "../ui/overlay/useLayer.ts";
import { ControlBar } from "./ControlBar.tsx";
import { EditorFrame } from "./EditorFrame.tsx";
import { EditorHeader } from "./EditorHeader.tsx";
import { ExportButton } from "./export/ExportButton.tsx";
import { OpeningPicture } from "./OpeningPicture.tsx";
import { openSession } from "./openSession.ts";
import { EditorPreview } from "./preview/EditorPreview.tsx";
import type { EditorSession } from "./session/editorSession.ts";
import { Timeline } from "./timelineView/Timeline.tsx";
import { ToolBar } from "./tools/ToolBar.tsx";
import { UnopenedProject } from "./UnopenedProject.tsx";
import { useEditorKeys } from "./useEditorKeys.ts";
import { EditorSessionContext } from "./useEditorSession.ts";
import { useStorageWarnings } from "./useStorageWarnings.ts";

interface EditorScreenProps {
	projectFolder: string;
}

/** The video editor: the picture above, the timeline under the thumb, tools below. */
export default function EditorScreen({ projectFolder }: EditorScreenProps) {
	const layer = useLayer();
	const [session, setSession] = useState<EditorSession>();
	const [failure, setFailure] = useState<unknown>();
	const [attempt, setAttempt] = useState(1);
	// biome-ignore lint/correctness/useExhaustiveDependencies: another attempt opens it again
	useEffect(() => {
		let left = false;
		const opened = openSession(projectFolder);
		opened.then(
			(session) => !left && setSession(session),
			(error) => {
				logError(`Project ${projectFolder} does not open`, error);
				if (left) return;
				// What was picked could not be used, and whoever picked it tells the user.
				if (!localFolderExists(projectFolder)) layer.close();
				else setFailure(error);
			},
		);
		return () => {
			left = true;
			opened.then(
				(session) => session.close(),
				() => {},
			);
		};
	}, [projectFolder, attempt]);

	if (session)
		return (
			<EditorSessionContext value={session}>
				<OpenEditor session={session} />
			</EditorSessionContext>
		);
	const retry = () => {
		setFailure(undefined);
		setAttempt(attempt + 1);
	};
	return (
		<EditorFrame
			header={<EditorHeader />}
			picture={
				failure ? (
					<UnopenedProject failure={failure} onRetry={retry} />
				) : (
					<OpeningPicture projectFolder={projectFolder} />
				)
			}
		/>
	);
}

function OpenEditor({ session }: { session: EditorSession }) {
	useStorageWarnings(session);
	useEditorKeys(session);
	return (
		<EditorFrame
			header={
				<EditorHeader>
					<ExportButton />
				</EditorHeader>
			}
			picture={<EditorPreview />}
			controls={<ControlBar />}
			timeline={<Timeline />}
			tools={<ToolBar />}
		/>
	);
}
