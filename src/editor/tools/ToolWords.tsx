import { useLayoutEffect, useRef } from "react";
import { Icon } from "../../ui/icons/Icon.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import styles from "./ToolWords.module.css";
import type { Toolbox } from "./toolbox.ts";

/**
 * Why the open tool has refused, else what it asks for. A refusal that is over leaves its room
 * empty: nothing moves under the finger that goes on.
 */
export function ToolWords<E>({ toolbox }: { toolbox: Toolbox<E> }) {
	const hint = useValue(toolbox.hint);
	const refusal = useValue(toolbox.refusal);
	const last = useRef<string>(undefined);
	last.current = refusal ?? (hint ? undefined : last.current);
	const reason = last.current;
	if (!reason) return hint && <p className={styles.words}>{hint}</p>;
	return (
		<p className={styles.words} data-refusal={refusal ? "now" : "over"}>
			<Icon name="error" size={20} />
			<span>{reason}</span>
		</p>
	);
}

/** Says in the open tool's panel what the user is asked to do there. */
export function useHint<E>(
	{ hint }: Pick<Toolbox<E>, "hint">,
	text: string | undefined,
): void {
	useLayoutEffect(() => {
		hint.value = text;
		return () => {
			hint.value = undefined;
		};
	}, [hint, text]);
}
