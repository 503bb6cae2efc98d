import { Spinner } from "../components/Spinner.tsx";
import { useNotifier } from "../useNotifier.ts";
import styles from "./BusyOverlay.module.css";
import { editorSharedState } from "./editorSharedState.ts";

/** Covers everything while an action runs. An open dialog comes first. */
export function BusyOverlay() {
	useNotifier(editorSharedState);
	const { overlayVisible, modalOpen, loadingMessage } = editorSharedState;
	if (!overlayVisible || modalOpen) return null;
	return (
		<div className={styles.busy} role="status">
			<Spinner size={56} />
			{loadingMessage && <p>{loadingMessage}</p>}
		</div>
	);
}
