/** Where the app ships a font for texts; whatever names a font names its file. */
export function fontFile(family: string): string {
	return `packages/gui_editor/assets/text_overlay/fonts/${family}.ttf`;
}
