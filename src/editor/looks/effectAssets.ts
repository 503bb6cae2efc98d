/*
 * Projects store effect files by the place where they were once copied, with any
 * ending. All of them lead to what the app ships, which is always up to date.
 */
const editorAssets = "packages/gui_editor_video/assets";

/** The file's name without its folders and its endings. */
export function baseName(path: string): string {
	const name = path.slice(path.lastIndexOf("/") + 1);
	const dot = name.indexOf(".");
	return dot > 0 ? name.slice(0, dot) : name;
}

export function effectAsset(path: string): string {
	return `${editorAssets}/effects/glsl/${baseName(path)}.glsl`;
}

export function animationAsset(path: string): string {
	return `${editorAssets}/animations/glsl/${baseName(path)}.glsl`;
}

export function transitionShaderAsset(path: string): string {
	const name = path
		.slice(path.lastIndexOf("/") + 1)
		.replace(/\.(glsl|metal|wgsl)$/, "");
	return `${editorAssets}/video_transitions/glsl/${name}.glsl`;
}

/** Tables of the user's own stay where they are. */
export function filterAsset(path: string): string {
	return path.replace(
		/^(\/data\/)?cache\/filters\//,
		"packages/gui_editor/assets/filters/",
	);
}
