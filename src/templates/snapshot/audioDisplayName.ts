/** What a sound is called whose name nobody has written down: "my_song-final.mp3" is My Song Final. */
export function audioDisplayName(path: string): string {
	const file = path.slice(path.lastIndexOf("/") + 1);
	const end = file.lastIndexOf(".");
	const name = end < 0 ? file : file.slice(0, end);
	if (!name) return "Audio";
	return name
		.split(/[_-]/)
		.filter(Boolean)
		.map((word) => word.charAt(0).toUpperCase() + word.slice(1))
		.join(" ");
}
