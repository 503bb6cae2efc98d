import { useCallback, useEffect, useState } from "react";
import { localFolderExists } from "../platform/files/localFolders.ts";
import { logError } from "../platform/log/appLog.ts";
import { useLayer } from "../ui/overlay/useLayer.ts";

interface OpenProject<Session> {
	/** Undefined until it is open. */
	session: Session | undefined;
	/** Why it did not open. */
	failure: unknown;
	/** Opens the project anew. */
	reopen: () => void;
}

/** Keeps a project open for as long as its editor is on the screen. */
export function useOpenProject<Session extends { close(): unknown }>(
	projectFolder: string,
	open: (projectFolder: string) => Promise<Session>,
): OpenProject<Session> {
	const layer = useLayer();
	const [session, setSession] = useState<Session>();
	const [failure, setFailure] = useState<unknown>();
	const [attempt, setAttempt] = useState(1);
	// biome-ignore lint/correctness/useExhaustiveDependencies: another attempt opens it again
	useEffect(() => {
		let left = false;
		const opened = open(projectFolder);
		opened.then(
			(session) => !left && setSession(session),
			(error) => {
				logError(`Project ${projectFolder} does not open`, error);
				if (left) return;
				// What was picked could not be stored, and whoever picked it tells the user.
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
	const reopen = useCallback(() => {
		setFailure(undefined);
		setSession(undefined);
		setAttempt((attempts) => attempts + 1);
	}, []);
	return { session, failure, reopen };
}
