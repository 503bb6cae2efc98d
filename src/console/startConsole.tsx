import { createRoot } from "react-dom/client";
import { agentMode } from "../platform/log/agentMode.ts";
import { startGates } from "../platform/startGates.ts";
import logo from "../ui/components/Logo.module.css";
import { showToast } from "../ui/overlay/toasts.ts";
import { navigateToRoute, registerRoute } from "../ui/routes/routes.tsx";
import { ConsoleScreen } from "./ConsoleScreen.tsx";
import { readConsoleSwitch, switchConsole } from "./consoleSwitch.ts";
import { DebugButton } from "./DebugButton.tsx";

const tapsToSwitch = 5;
const tapPauseMs = 2000;

/** Adds the console to an app that is being developed or tested. */
export async function startConsole(): Promise<void> {
	await startGates.home.whenInitGateDone();
	readConsoleSwitch();
	registerRoute("page_debug", async ({ openLogViewer }) => (
		<ConsoleScreen openLogViewer={openLogViewer === true} />
	));
	followTapsOnLogo();
	// Agents have tools of their own, and want to see the app as it is.
	if (agentMode.active) return;
	const place = document.body.appendChild(document.createElement("div"));
	createRoot(place).render(<DebugButton onOpen={openConsole} />);
}

function openConsole(openLogViewer: boolean): void {
	void navigateToRoute("page_debug", { openLogViewer });
}

/** Five quick taps on the app's name switch the console on and off. */
function followTapsOnLogo(): void {
	let taps = 0;
	let pause: ReturnType<typeof setTimeout> | undefined;
	document.addEventListener("click", ({ target }) => {
		if (!(target as Element).closest(`.${logo.logo}`)) return;
		clearTimeout(pause);
		pause = setTimeout(() => {
			taps = 0;
		}, tapPauseMs);
		taps++;
		if (taps < tapsToSwitch) return;
		taps = 0;
		void showToast(`Tapped ${tapsToSwitch} times! Changing mode`);
		void switchConsole();
	});
}
