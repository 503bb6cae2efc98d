/*
 * Ties the names of routes to the screens they open. Each screen comes from `lazyScreen` with a
 * dynamic import, so its code can be loaded when it is wanted and not at the start. The options
 * beside it name the flow a screen belongs to and whether it reopens. This has to run before a
 * route is opened by name.
 */
import { lazyScreen, registerRoute } from "../ui/routes/routes.tsx";

/** Every screen that others open by name, each with the file that holds it. */
export function registerAppRoutes(): void {
	// Both editors are made once, outside the builder below, so each opening uses the same lazy
	// screen and not a new one.
	const videoEditor = lazyScreen(
		() => import("../editor/video/EditorScreen.tsx"),
	);
	const photoEditor = lazyScreen(
		() => import("../editor/photo/PhotoEditorScreen.tsx"),
	);
	// Only an explicit `false` leads to the photo editor; without `isVideo` the video editor
	// opens.
	registerRoute(
		"page_editor_init",
		(args) => (args.isVideo === false ? photoEditor(args) : videoEditor(args)),
		{
			// Has to make the same test as the builder, or the flow would name the other editor.
			flow: ({ isVideo }) => (isVideo === false ? "editor" : "videoeditor"),
			reopens: true,
		},
	);
	const aiPages = {
		page_parallax: lazyScreen(() => import("../ai/motion/MotionScreen.tsx")),
		dialog_init_remove_background: lazyScreen(
			() => import("../ai/background/BackgroundScreen.tsx"),
		),
		page_init_enhancer: lazyScreen(
			() => import("../ai/enhance/EnhancerScreen.tsx"),
		),
		page_init_face_emotions: lazyScreen(
			() => import("../ai/emotions/EmotionsScreen.tsx"),
		),
		page_init_aivideofilter: lazyScreen(
			() => import("../ai/styles/StylesScreen.tsx"),
		),
		page_result_aivideofilter: lazyScreen(
			() => import("../ai/styles/StyleProjectScreen.tsx"),
		),
		page_folder_displayer: lazyScreen(
			() => import("../ai/creations/CreationsScreen.tsx"),
		),
	};
	// `Object.entries` gives its keys as plain strings, hence the cast. `page_init_aivideofilter`
	// and `page_result_aivideofilter` both end in the flow's name and get it; `page_parallax` and
	// the others get none.
	for (const [page, builder] of Object.entries(aiPages))
		registerRoute(page as keyof typeof aiPages, builder, {
			flow: page.endsWith("aivideofilter") ? "aivideofilter" : undefined,
			reopens: true,
		});
	// Has no options, so unlike `page_folder_displayer` it isn't marked as one that reopens.
	registerRoute(
		"page_folder_displayer_2",
		lazyScreen(() => import("../ai/creations/CreationViewer.tsx")),
	);
	registerRoute(
		"page_browse_templates",
		lazyScreen(() => import("../templates/feed/BrowseScreen.tsx")),
		{ flow: "templates", reopens: true },
	);
	registerRoute(
		"page_template_feed",
		lazyScreen(() => import("../templates/feed/FeedPager.tsx")),
		{ flow: "templates", reopens: true },
	);
	registerRoute(
		"page_save_template",
		lazyScreen(() => import("../templates/give/GiveScreen.tsx")),
		{ flow: "templates", reopens: true },
	);
	registerRoute(
		"page_template_slot_picker",
		lazyScreen(() => import("../templates/fill/FillScreen.tsx")),
		{ flow: "templates", reopens: true },
	);
	registerRoute(
		"page_template_apply",
		lazyScreen(() => import("../templates/apply/ApplyScreen.tsx")),
		{ flow: "templates", reopens: true },
	);
	registerRoute(
		"page_profile",
		lazyScreen(() => import("../templates/profile/ProfileScreen.tsx")),
		{ flow: "templates", reopens: true },
	);
	registerRoute(
		"page_settings",
		lazyScreen(() => import("./settings/SettingsScreen.tsx")),
		{ reopens: true, from: "start" },
	);
	registerRoute(
		"page_webview",
		lazyScreen(() => import("./pages/PageScreen.tsx")),
		{ reopens: true },
	);
	registerRoute(
		"page_referral_status",
		lazyScreen(() => import("../store/friends/InviteFriends.tsx")),
		{ reopens: true },
	);
}
