import { useCallback, useEffect, useState } from "react";
import { localFolderExists } from "../platform/files/localFolders.ts";
import { logError } from "../platform/log/appLog.ts";
import { leaveProject } from "../project/projectLock.ts";
import { useLayer } from "../ui/overlay/useLayer.ts";

/** Browsers show the first picture of a canvas a moment after it was drawn. */
const handOverMs = 100;

/** For each project that was left, when its editor has begun to close. */
const closings = new Map<string, Promise<void>>();

interface OpenProject<Session> {
	/** Undefined until it is open. */
	session: Session | undefined;
	/** Why it did not open. */
	failure: unknown;
	/** Opens the project anew. */
	reopen: () => void;
	/** Whether the engine's picture can be seen. */
	isShown: boolean;
	/** To be called when the engine has drawn it. */
	onDrawn: () => void;
}

/** Keeps a project open for as long as its editor is on the screen. */
export function useOpenProject<Session extends { close(): unknown }>(
	projectFolder: string,
	open: (projectFolder: string) => Promise<Session>,
): OpenProject<Session> {
	const layer = useLayer();
	const [session, setSession] = useState<Session>();
	const [failure, setFailure] = useState<unknown>();
	const [shown, setShown] = useState<Session>();
	const [attempt, setAttempt] = useState(1);
	// biome-ignore lint/correctness/useExhaustiveDependencies: another attempt opens it again
	useEffect(() => {
		let left = false;
		let hasFailed = false;
		const closing = closings.get(projectFolder) ?? Promise.resolve();
		const opened = closing.then(() => open(projectFolder));
		opened.then(
			(session) => !left && setSession(session),
			(error) => {
				hasFailed = true;
				logError(`Project ${projectFolder} does not open`, error);
				if (left) return;
				// What was picked could not be stored, and whoever picked it tells the user.
				if (!localFolderExists(projectFolder)) layer.close();
				else setFailure(error);
			},
		);
		return () => {
			left = true;
			if (hasFailed) return;
			// Whoever comes back waits for it, also where it is still opening and takes hold of the
			// project only later.
			leaveProject(projectFolder);
			const close = (session: Session) => {
				leaveProject(projectFolder);
				void session.close();
			};
			closings.set(
				projectFolder,
				opened.then(close, () => {}),
			);
		};
	}, [projectFolder, attempt]);
	const reopen = useCallback(() => {
		setFailure(undefined);
		setSession(undefined);
		setAttempt((attempts) => attempts + 1);
	}, []);
	const onDrawn = useCallback(
		() => void setTimeout(setShown, handOverMs, session),
		[session],
	);
	const isShown = session !== undefined && shown === session;
	return { session, failure, reopen, isShown, onDrawn };
}
