import "./ui/theme/theme.ts";
import { startApp } from "./app/start/startApp.tsx";

void startApp(document.getElementById("root") as HTMLElement);

// Released builds have nothing of it.
if (import.meta.env.DEV)
	void import("./console/startConsole.tsx").then(({ startConsole }) =>
		startConsole(),
	);
