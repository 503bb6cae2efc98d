type MediaKind = "image" | "video" | "gif" | "unknown";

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
	".svg": "image",
};

/** What a file shows, as its name tells. */
export function mediaKindOfPath(path: string): MediaKind {
	const extension = /[^/](\.[^./]+)$/.exec(path)?.[1];
	return kinds[extension?.toLowerCase() ?? ""] ?? "unknown";
}
