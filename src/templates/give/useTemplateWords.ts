/*
 * Keeps the name and description of a template in the config of its project while the user types.
 * `write` changes the state at once and leaves the words in a ref, which a timer stores twice a
 * second and the cleanup a last time.
 */
import { useEffect, useRef, useState } from "react";
import { logWarning } from "../../platform/log/appLog.ts";
import {
	changeProjectConfig,
	readProjectConfig,
} from "../../project/folders/projectFolders.ts";

const noWords = { name: "", description: "" };
const betweenNotesMs = 500;

/** What the user writes about a template lies with its film until that is given. */
export function useTemplateWords(projectFolder: string) {
	const [words, setWords] = useState<typeof noWords>();
	const unkept = useRef<typeof noWords>(undefined);
	useEffect(() => {
		const bringBack = async () => {
			const { templateWords } = (await readProjectConfig(projectFolder)) ?? {};
			// Reading takes a while: what was written meanwhile wins over what was stored.
			if (templateWords)
				setWords((written) => written ?? { ...noWords, ...templateWords });
		};
		bringBack().catch((error) => logWarning("No words are kept", error));
		const keep = () => {
			if (unkept.current) keepWords(projectFolder, unkept.current);
			unkept.current = undefined;
		};
		const timer = setInterval(keep, betweenNotesMs);
		return () => {
			clearInterval(timer);
			keep();
		};
	}, [projectFolder]);
	return {
		...(words ?? noWords),
		write(changed: Partial<typeof noWords>) {
			// The ref holds only what is not stored yet, so the timer writes nothing while nobody
			// types.
			unkept.current = { ...noWords, ...words, ...changed };
			setWords(unkept.current);
		},
		/** They have arrived. */
		forget() {
			// Emptied first, or the next tick would store the words again.
			unkept.current = undefined;
			keepWords(projectFolder, undefined);
		},
	};
}

function keepWords(
	projectFolder: string,
	templateWords: typeof noWords | undefined,
): void {
	changeProjectConfig(projectFolder, { templateWords }).catch((error) =>
		logWarning("Words about a template are not kept", error),
	);
}
