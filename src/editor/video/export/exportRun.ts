import { ExportEndTime } from "../../../jobs/exportEndTime.ts";
import { openLocalFile } from "../../../platform/files/localFiles.ts";
import { keepScreenOn } from "../../../platform/keepScreenOn.ts";
import { logError } from "../../../platform/log/appLog.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import type { EditorSession } from "../session/editorSession.ts";
import type { ExportSettings } from "../session/exportSettings.ts";

type ExportState =
	| { step: "running" }
	| { step: "done"; path: string; bytes: number }
	| { step: "failed"; error: unknown }
	| { step: "cancelled" };

/** One attempt to save the project as a film. */
export class ExportRun {
	readonly state = new ValueNotifier<ExportState>({ step: "running" });
	readonly endTime = new ExportEndTime();
	readonly #stop = new AbortController();

	constructor(
		readonly session: EditorSession,
		readonly settings: ExportSettings,
	) {
		void this.#run();
	}

	/** The film that was there before stays. */
	cancel(): void {
		this.#stop.abort();
		this.#end({ step: "cancelled" });
	}

	#end(state: ExportState): void {
		if (this.state.value.step === "running") this.state.value = state;
	}

	async #run(): Promise<void> {
		const { exportProgress } = this.session.engine;
		const letScreenSleep = keepScreenOn();
		const stopListening = exportProgress.listen(() =>
			this.endTime.onExportProgress(exportProgress.value),
		);
		try {
			const path = await this.session.exportTimeline(
				this.settings,
				this.#stop.signal,
			);
			if (!path) throw new Error("There is nothing to export");
			const { size } = await openLocalFile(path);
			this.#end({ step: "done", path, bytes: size });
		} catch (error) {
			if (this.#stop.signal.aborted) return;
			logError("Export failed", error);
			this.#end({ step: "failed", error });
		} finally {
			stopListening();
			letScreenSleep();
		}
	}
}
