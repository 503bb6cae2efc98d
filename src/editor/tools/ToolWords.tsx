import {
	type ReactNode,
	useEffect,
	useLayoutEffect,
	useRef,
	useState,
} from "react";
import { AutoFitText } from "../../ui/components/AutoFitText.tsx";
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

interface WordsRowProps<E> {
	toolbox: Pick<Toolbox<E>, "hint" | "refusal">;
	/** What a finger may do now, while the tool asks for nothing else. */
	hint?: string;
	/** Stands here once somebody who has read goes on. */
	children?: ReactNode;
}

/**
 * Says what `ToolWords` would say, in a row that the panel has anyway: the picture stays
 * where it is.
 */
export function WordsRow<E>({ toolbox, hint, children }: WordsRowProps<E>) {
	const refusal = useValue(toolbox.refusal);
	const asked = useValue(toolbox.hint) ?? hint;
	const [read, setRead] = useState<readonly (string | undefined)[]>([]);
	const isOver = children && read.includes(asked);
	const words = refusal ?? (isOver ? undefined : asked);
	useEffect(() => {
		const goOn = () => {
			toolbox.refusal.value = undefined;
			setRead((before) => [...before, asked]);
		};
		if (words) window.addEventListener("pointerdown", goOn, true);
		return () => window.removeEventListener("pointerdown", goOn, true);
	}, [toolbox, words, asked]);
	return (
		<div className={styles.row} data-words>
			{words && (
				<p data-refusal={refusal && "now"}>
					{refusal && <Icon name="error" size={20} />}
					<AutoFitText mode="fit" lines={3}>
						{words}
					</AutoFitText>
				</p>
			)}
			{children}
		</div>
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
