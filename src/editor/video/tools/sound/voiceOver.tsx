import { useEffect, useRef } from "react";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { MicrophoneError } from "../../../../platform/recorder/microphone.ts";
import { IconButton } from "../../../../ui/components/IconButton.tsx";
import { Icon } from "../../../../ui/icons/Icon.tsx";
import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
import { UserMessageError } from "../../../../ui/process/uiErrors.ts";
import { useValue } from "../../../../ui/useNotifier.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import type { PanelTool } from "../tool.ts";
import { UnmuteButton } from "./UnmuteButton.tsx";
import styles from "./voiceOver.module.css";

/** Records the user's voice while the film plays. */
export const voiceOver: PanelTool = {
	name: "voiceOver",
	icon: "voiceOver",
	worksUnselected: true,
	keepsOnLeave: true,
	onDrop: ({ voiceOver }) => voiceOver.discard(),
	Panel: VoiceOverPanel,
};

/** A finger that stays this long holds the button until the take ends. */
const holdMs = 350;

function VoiceOverPanel() {
	const { voiceOver } = useEditorSession();
	const state = useValue(voiceOver.state);
	const countdown = useValue(voiceOver.countdown);
	const hasTakes = useValue(voiceOver.takes).length > 0;
	const hold = useRef<{ timer: number; isHeld: boolean }>(undefined);
	useEffect(() => () => void run(() => voiceOver.close()), [voiceOver]);

	const press = () => {
		const pressed = { timer: 0, isHeld: false };
		hold.current = pressed;
		if (state !== "idle") return;
		pressed.timer = window.setTimeout(() => {
			pressed.isHeld = true;
			void run(() => voiceOver.hold());
		}, holdMs);
	};
	const release = () => {
		clearTimeout(hold.current?.timer);
		if (hold.current?.isHeld) void run(() => voiceOver.release());
	};
	return (
		<div className={styles.panel}>
			<UnmuteButton disabled={state !== "idle"} />
			<p className={styles.hint}>
				{state === "idle" ? appStrings.tapOrHoldToRecord : appStrings.tapToStop}
			</p>
			<div className={styles.controls}>
				<IconButton
					icon="undoProcess"
					label={appStrings.undo}
					disabled={state === "idle" && !hasTakes}
					onClick={() => void run(() => voiceOver.undo())}
				/>
				<button
					type="button"
					className={styles.record}
					data-state={state}
					aria-label={
						state === "recording" ? appStrings.stop : appStrings.record
					}
					onPointerDown={press}
					onPointerUp={release}
					onPointerCancel={release}
					onContextMenu={(event) => event.preventDefault()}
					onClick={() => {
						// The end of a hold is no tap.
						if (!hold.current?.isHeld) void run(() => voiceOver.toggle());
						hold.current = undefined;
					}}
				>
					{state === "countdown" ? (
						<span key={countdown} className={styles.count}>
							{countdown}
						</span>
					) : (
						<Icon name="microphone" size={28} />
					)}
				</button>
			</div>
		</div>
	);
}

/** What fails is told; a microphone that can't be used is explained. */
async function run(action: () => Promise<unknown>): Promise<void> {
	try {
		await action();
	} catch (error) {
		await handleProcessUiError(
			error instanceof MicrophoneError ? explained(error) : error,
		);
	}
}

function explained(error: MicrophoneError): UserMessageError {
	const { microphoneRefused, microphoneMissing } = appStrings;
	const message =
		error.problem === "refused" ? microphoneRefused : microphoneMissing;
	return new UserMessageError(message, { cause: error });
}
