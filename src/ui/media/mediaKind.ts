export type MediaKind = "image" | "video" | "gif" | "unknown";

const kinds: Record<string, MediaKind> = {
	".mp4": "video",
	".mov": "video",
	".avi": "video",
	".webm": "video",
	".gif": "gif",
	".png": "image",
	".jpg": "image",
	".jpeg": "image",
	".webp": "image",
	".bmp": "image",
};

/** What a file shows, as its name tells. */
export function mediaKindOfPath(path: string): MediaKind {
	return kinds[pathExtension(path).toLowerCase()] ?? "unknown";
}

/** With its point: ".gz" for "a/b.tar.gz", "" for "a.b/c". */
export function pathExtension(path: string): string {
	const name = path.slice(path.lastIndexOf("/") + 1);
	const point = name.lastIndexOf(".");
	return point > 0 ? name.slice(point) : "";
}
