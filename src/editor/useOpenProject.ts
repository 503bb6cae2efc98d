import { useCallback, useEffect, useState } from "react";
import { localFolderExists } from "../platform/files/localFolders.ts";
import { logError } from "../platform/log/appLog.ts";
import type { ValueNotifier } from "../platform/notifier.ts";
import { leaveProject } from "../project/projectLock.ts";
import { useLayer } from "../ui/overlay/useLayer.ts";
import { tellUnsaved } from "./useUnsavedWarning.ts";

/** Browsers show the first picture of a canvas a moment after it was drawn. */
const handOverMs = 100;

/** For each project that was left, when its editor has begun to close. */
const closings = new Map<string, Promise<void>>();

export interface ProjectSession {
	/** Why the last edit could not be stored; undefined while all are. */
	saveError: ValueNotifier<unknown>;
	/** Stores what is left to store. */
	close(): Promise<void>;
}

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
export function useOpenProject<Session extends ProjectSession>(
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
				void closeProject(session);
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

/** Whoever left right after an edit hasn't heard yet that there is no room for it. */
async function closeProject(session: ProjectSession): Promise<void> {
	const isKnown = session.saveError.value !== undefined;
	await session
		.close()
		.catch((error) => logError("A project does not close", error));
	const error = session.saveError.value;
	if (error !== undefined && !isKnown) await tellUnsaved(error);
}
