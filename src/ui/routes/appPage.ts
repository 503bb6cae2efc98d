/** Every page of the app, in the order in which they are listed to tools. */
export const appPages = [
	"page_splash",
	"page_init_base",
	"page_init_img_gen",
	"page_init_img_animate",
	"page_init_sticker_maker",
	"page_init_avatars",
	"page_result_avatars",
	"page_init_aivideofilter",
	"page_result_aivideofilter",
	"page_aichat",
	"page_result_imgen",
	"page_init_age_changer",
	"page_init_child_maker",
	"page_init_aifilters",
	"page_init_little_figures",
	"dialog_init_remove_background",
	"dialog_avatar_projects",
	"dialog_init_enhancer",
	"page_init_face_emotions",
	"page_init_enhancer",
	"page_discovery",
	"page_editor_init",
	"page_editor_load",
	"page_maintenance",
	"page_settings",
	"page_webview",
	"page_debug",
	"page_discover",
	"page_folder_displayer",
	"page_folder_displayer_2",
	"page_avatar_info",
	"page_parallax",
	"page_animate_body",
	"page_animate_face",
	"page_login",
	"page_password_reset",
	"page_faceswap",
	"page_init_logo_maker",
	"page_custom_motion_result",
	"page_custom_motion",
	"page_motion_result",
	"page_picture_motion",
	"page_referral_status",
	"page_save_template",
	"page_browse_templates",
	"page_template_feed",
	"page_profile",
	"page_template_slot_picker",
	"page_template_apply",
	"page_template_trim",
	"page_template_text_edit",
	"page_template_audio_pick",
] as const;

/**
 * The union of the literal names above, which `as const` preserves; a name added to the list
 * becomes a valid page here without a second edit.
 */
export type AppPage = (typeof appPages)[number];

/** The page of a route name such as "/page_settings". */
export function pageFromRouteName(name: string): AppPage | undefined {
	// Takes the name with or without its slash, because `reopenScreens` passes routes that were
	// saved without one. Only one slash goes: "//page_login" matches nothing.
	const id = name.startsWith("/") ? name.slice(1) : name;
	// Searching the list instead of casting means that an empty, unknown or outdated name gives
	// undefined.
	return appPages.find((page) => page === id);
}

/**
 * The reverse of `pageFromRouteName`: "page_login" becomes "/page_login", the name that
 * `openRoute` gives its layer.
 */
export function routeNameOf(page: AppPage): string {
	return `/${page}`;
}
