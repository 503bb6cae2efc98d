/*
 * Runs the walkthrough for a placement typed by hand and tells how it ended. The screen keeps the
 * typed text, a busy flag and the last result; tryWalkthrough does the work and turns any failure
 * into a result, which ResultBox shows. The placement used is stored and fills the field the next
 * time.
 */
import { useState } from "react";
import { showWalkthrough } from "../app/tour/showWalkthrough.tsx";
import { logError, logInfo } from "../platform/log/appLog.ts";
import { debugSettings } from "../platform/preferences/stores.ts";
import { Button } from "../ui/components/Button.tsx";
import { TextField } from "../ui/components/TextField.tsx";
import { Icon } from "../ui/icons/Icon.tsx";
import page from "./ConsolePage.module.css";
import { ConsolePage } from "./ConsolePage.tsx";
import { hideSecrets } from "./hideSecrets.ts";

const key = "lastWalkthroughPlacement";
/**
 * Serves as the field's placeholder and as what runs when the field is empty.
 */
const usualPlacement = "plc_walkthrough";

interface Result {
	isGood: boolean;
	message: string;
	at: Date;
}

/** Shows the tour as often as somebody wants to look at it. */
export function RemoteUiScreen() {
	// Given as a function, so the store is read once when the screen opens and not on every
	// render.
	const [placement, setPlacement] = useState(
		() => debugSettings.getStringPreference(key) ?? "",
	);
	const [isRunning, setRunning] = useState(false);
	const [result, setResult] = useState<Result>();
	const run = async () => {
		setRunning(true);
		// Takes the old result away, so it can't be mistaken for that of the new run.
		setResult(undefined);
		// An emptied field holds "", which ?? would let through. No try is needed around this
		// call, as tryWalkthrough catches its own errors, and the busy flag is taken back in both
		// cases.
		const [isGood, message] = await tryWalkthrough(placement || usualPlacement);
		setResult({ isGood, message, at: new Date() });
		setRunning(false);
	};
	return (
		<ConsolePage title="Remote UI Testing">
			<div className={page.content}>
				<section className={`${page.card} ${page.padded}`}>
					<h2>Walkthrough Testing</h2>
					<p className={page.muted}>
						Test walkthrough display with custom placement
					</p>
					<div style={{ inlineSize: "100%" }}>
						<TextField
							label="Placement ID"
							placeholder={usualPlacement}
							value={placement}
							onChange={setPlacement}
						/>
					</div>
					<Button wide busy={isRunning} onClick={run}>
						Show Walkthrough
					</Button>
					{result && <ResultBox {...result} />}
				</section>
			</div>
		</ConsolePage>
	);
}

async function tryWalkthrough(
	placement: string,
): Promise<[isGood: boolean, message: string]> {
	try {
		logInfo(`Showing walkthrough: placement=${placement}`);
		// Stored before the tour is shown, so a placement that fails is still there next time. An
		// empty field stores the usual placement.
		await debugSettings.setOrRemovePreference(key, placement);
		const tour = await showWalkthrough(placement);
		// Waits until the tour is closed, so the button stays busy as long as it is open.
		await tour?.closed;
		logInfo("Walkthrough completed");
		return [true, "Walkthrough completed"];
	} catch (error) {
		logError("Failed to show walkthrough", error);
		return [false, `Error: ${hideSecrets(String(error))}`];
	}
}

function ResultBox({ isGood, message, at }: Result) {
	const color = isGood ? "var(--success)" : "var(--error)";
	return (
		<div
			role="status"
			className={`${page.card} ${page.padded}`}
			style={{ border: `2px solid ${color}`, inlineSize: "100%" }}
		>
			<p className={page.buttons} style={{ color }}>
				<Icon name={isGood ? "checkCircle" : "error"} size={20} />
				{isGood ? "Success" : "Failed"}
			</p>
			<p>{message}</p>
			<p className={page.muted}>Time: {at.toLocaleTimeString("en-GB")}</p>
		</div>
	);
}
