import { type ReactNode, useRef } from "react";
import { Spinner } from "../ui/components/Spinner.tsx";
import { useValueOf } from "../ui/useNotifier.ts";
import styles from "./EditorFrame.module.css";
import { followedEdits } from "./editUi.ts";
import { useRoomAboveKeyboard } from "./useRoomAboveKeyboard.ts";

/** Turns while the picture is on its way to what has been edited. */
function FollowingSign() {
	const isFollowing = useValueOf(followedEdits, (edits) => edits > 0);
	return (
		isFollowing && (
			<span className={styles.following}>
				<Spinner size={20} />
			</span>
		)
	);
}

interface EditorFrameProps {
	header: ReactNode;
	picture: ReactNode;
	/** They keep their place while they are undefined; `null` leaves it to the picture. */
	controls?: ReactNode;
	timeline?: ReactNode;
	tools?: ReactNode;
}

/**
 * Where the editor's parts stand. In portrait all of them lie below each other; in
 * landscape the tools are a column beside the picture and its timeline.
 */
export function EditorFrame({
	header,
	picture,
	controls,
	timeline,
	tools,
}: EditorFrameProps) {
	const editor = useRef<HTMLDivElement>(null);
	useRoomAboveKeyboard(editor);
	return (
		<div ref={editor} className={styles.editor}>
			<div className={styles.header}>{header}</div>
			<main className={styles.parts}>
				<div className={styles.picture} data-picture>
					{picture}
					<FollowingSign />
				</div>
				{controls !== null && (
					<div className={styles.controls} data-controls>
						{controls}
					</div>
				)}
				{timeline !== null && (
					<div className={styles.timeline} data-timeline>
						{timeline}
					</div>
				)}
				<div className={styles.tools}>{tools}</div>
			</main>
		</div>
	);
}
