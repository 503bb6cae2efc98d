/**
 * The picture that stands in for a video until it plays: it lies beside the folder
 * "videos", as "clips/intro.poster.jpg" for "clips/videos/intro.mp4". Others have none.
 */
export function videoPosterPath(path: string): string | undefined {
	const folder = path.lastIndexOf("/videos/");
	const point = path.lastIndexOf(".");
	if (folder < 0 || point <= folder) return undefined;
	const name = path.slice(folder + "/videos/".length, point);
	return `${path.slice(0, folder)}/${name}.poster.jpg`;
}
