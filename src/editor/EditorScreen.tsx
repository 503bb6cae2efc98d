import { useEffect, useState } from "react";
import { logError } from "../platform/log/appLog.ts";
import { Spinner } from "../ui/components/Spinner.tsx";
import { useLayer } from "../ui/overlay/useLayer.ts";
import { PreviewFrame } from "../ui/preview/PreviewFrame.tsx";
import { TopBar } from "../ui/screen/TopBar.tsx";
import { useValue } from "../ui/useNotifier.ts";
import styles from "./EditorScreen.module.css";
import { openSession } from "./openSession.ts";
import type { EditorSession } from "./session/editorSession.ts";
import { Timeline } from "./timelineView/Timeline.tsx";
import { ToolBar } from "./tools/ToolBar.tsx";
import { EditorSessionContext } from "./useEditorSession.ts";

interface EditorScreenProps {
	projectFolder: string;
}

/** The video editor: the picture above, the timeline under the thumb, tools below. */
export default function EditorScreen({ projectFolder }: EditorScreenProps) {
	const [session, setSession] = useState<EditorSession>();
	const layer = useLayer();
	useEffect(() => {
		let left = false;
		const opened = openSession(projectFolder);
		opened.then(
			(session) => !left && setSession(session),
			(error) => {
				logError(`Project ${projectFolder} does not open`, error);
				if (!left) layer.close();
			},
		);
		return () => {
			left = true;
			opened.then(
				(session) => session.close(),
				() => {},
			);
		};
	}, [projectFolder, layer]);

	return session ? (
		<EditorSessionContext value={session}>
			<OpenEditor session={session} />
		</EditorSessionContext>
	) : (
		<div className={styles.opening}>
			<Spinner />
		</div>
	);
}

function OpenEditor({ session }: { session: EditorSession }) {
	const { canvasWidth, canvasHeight } = useValue(session.project);
	return (
		<div className={styles.editor}>
			<TopBar />
			<PreviewFrame width={canvasWidth} height={canvasHeight} />
			<Timeline />
			<ToolBar />
		</div>
	);
}
