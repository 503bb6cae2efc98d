/** How words can move, with the font that each way was made for. */
export const textStyles =
	"packages/gui_editor_video/assets/text_styles/config.json";

export const textFonts = "packages/gui_editor/assets/text_overlay/config.json";

/** How captions look and follow the voice. */
export const captionStyles =
	"packages/gui_editor_video/assets/caption_styles/config.json";
