import { lazyScreen, registerRoute } from "./routes.tsx";

/** Every screen that others open by name, each with the file that holds it. */
export function registerAppRoutes(): void {
	registerRoute(
		"page_editor_init",
		lazyScreen(() => import("../editor/video/EditorScreen.tsx")),
		{ flow: "videoeditor", reopens: true },
	);
	registerRoute(
		"page_settings",
		lazyScreen(() => import("./settings/SettingsScreen.tsx")),
		{ reopens: true, from: "start" },
	);
}
