import { lazyScreen, registerRoute } from "../ui/routes/routes.tsx";

/** Every screen that others open by name, each with the file that holds it. */
export function registerAppRoutes(): void {
	const videoEditor = lazyScreen(
		() => import("../editor/video/EditorScreen.tsx"),
	);
	const photoEditor = lazyScreen(
		() => import("../editor/photo/PhotoEditorScreen.tsx"),
	);
	registerRoute(
		"page_editor_init",
		(args) => (args.isVideo === false ? photoEditor(args) : videoEditor(args)),
		{ flow: "videoeditor", reopens: true },
	);
	registerRoute(
		"page_settings",
		lazyScreen(() => import("./settings/SettingsScreen.tsx")),
		{ reopens: true, from: "start" },
	);
	registerRoute(
		"page_referral_status",
		lazyScreen(() => import("../store/InviteFriends.tsx")),
		{ reopens: true },
	);
}
