import { useEffect, useRef } from "react";
import { appStrings } from "../../../l10n/appStrings.ts";
import { layers } from "../../../ui/overlay/layerStack.ts";
import { showTwoActionDialog } from "../../../ui/overlay/questions.tsx";
import { useHeldBack, useLayer } from "../../../ui/overlay/useLayer.ts";
import { TopBar } from "../../../ui/screen/TopBar.tsx";
import { useValue } from "../../../ui/useNotifier.ts";
import { ExportedFilm } from "./ExportedFilm.tsx";
import { ExportFailure } from "./ExportFailure.tsx";
import { ExportProgress } from "./ExportProgress.tsx";
import styles from "./ExportScreen.module.css";
import type { ExportRun } from "./exportRun.ts";

/** A film on its way, and then what to do with it. Closes with true to try again. */
export function ExportScreen({
	run,
	offersTemplate,
}: {
	run: ExportRun;
	offersTemplate: boolean;
}) {
	const layer = useLayer<boolean>();
	const state = useValue(run.state);
	const isRunning = state.step === "running";

	useHeldBack(isRunning, async () => {
		const answer = showTwoActionDialog({
			title: appStrings.stopExportQuestion,
			confirmLabel: appStrings.stopExport,
			dismissLabel: appStrings.continueLabel,
		});
		// Once the film is ready, there is nothing left to ask.
		const question = layers.top;
		const stopListening = run.state.listen(() => question?.close());
		if (await answer) run.cancel();
		stopListening();
	});
	useEffect(() => {
		if (state.step === "cancelled") layer.close();
	}, [state, layer]);
	const screen = useRef<HTMLDivElement>(null);
	useEffect(() => {
		if (state.step !== "done" && state.step !== "failed") return;
		// The button that had the focus is gone; screen readers go on with the news.
		const title = screen.current?.querySelector<HTMLElement>("h1");
		if (title) title.tabIndex = -1;
		(title ?? screen.current)?.focus({ preventScroll: true });
	}, [state]);

	return (
		<div ref={screen} className={styles.screen} tabIndex={-1}>
			<TopBar onBack={isRunning ? null : undefined} />
			{state.step === "done" ? (
				<ExportedFilm run={run} film={state} offersTemplate={offersTemplate} />
			) : state.step === "failed" ? (
				<ExportFailure
					session={run.session}
					error={state.error}
					onLeave={(triesAgain) => layer.close(triesAgain)}
				/>
			) : (
				<ExportProgress run={run} />
			)}
		</div>
	);
}
