import { useEffect, useEffectEvent, useState } from "react";
import { processUi } from "../../app/processUi.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { IconButton } from "../../ui/components/IconButton.tsx";
import { iconLabelOf } from "../../ui/icons/iconLabels.ts";
import { useBackCloses } from "../../ui/overlay/useLayer.ts";
import { useEditorSession } from "../video/useEditorSession.ts";
import styles from "./OpenTool.module.css";
import type { PanelTool } from "./tool.ts";

/** The controls of an open tool between the two ways out: drop the change, or keep it. */
export function OpenTool({ tool }: { tool: PanelTool }) {
	const session = useEditorSession();
	const [clipId] = useState(session.selectedId.value);
	const close = () => {
		session.openTool.value = undefined;
		void session.playback.stopPreviewPlayback({ restorePlayhead: true });
	};
	const drop = () => {
		close();
		session.revert();
	};
	const keep = () => {
		close();
		const label = `${tool.editName ?? tool.name} ${clipId}`;
		void processUi(() => session.commitEditorChange(label));
	};
	// Whoever turns to something else is done here.
	const turnedAway = useEffectEvent(keep);
	useEffect(() => {
		const stopListening = session.selectedId.listen(() => turnedAway());
		const hearClick = ({ target }: MouseEvent) => {
			if ((target as Element).closest("[data-timeline] button")) turnedAway();
		};
		window.addEventListener("click", hearClick, { capture: true });
		return () => {
			stopListening();
			window.removeEventListener("click", hearClick, { capture: true });
		};
	}, [session]);
	useBackCloses(true, tool.keepsOnLeave ? keep : drop);
	return (
		<section className={styles.tool} aria-label={iconLabelOf(tool.icon)}>
			<IconButton icon="cancel" label={appStrings.cancel} onClick={drop} />
			<div className={styles.controls}>
				<tool.Panel />
			</div>
			<IconButton
				icon="done"
				label={appStrings.apply}
				kind="filled"
				onClick={keep}
			/>
		</section>
	);
}
