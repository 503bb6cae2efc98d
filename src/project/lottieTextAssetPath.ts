const folder = "lottie_texts/";
const shippedFolder = `packages/gui_editor_video/assets/${folder}`;

/** Where an animated text lies now; older projects name it by other folders. */
export function lottieTextAssetPath(path: string): string {
	const at = path.indexOf(folder);
	return at < 0 ? path : shippedFolder + path.slice(at + folder.length);
}
