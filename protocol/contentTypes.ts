const types: Record<string, string> = {
	html: "text/html; charset=utf-8",
	js: "text/javascript; charset=utf-8",
	mjs: "text/javascript; charset=utf-8",
	css: "text/css; charset=utf-8",
	txt: "text/plain; charset=utf-8",
	json: "application/json",
	webmanifest: "application/manifest+json",
	svg: "image/svg+xml",
	png: "image/png",
	jpg: "image/jpeg",
	jpeg: "image/jpeg",
	webp: "image/webp",
	gif: "image/gif",
	avif: "image/avif",
	heic: "image/heic",
	woff2: "font/woff2",
	ttf: "font/ttf",
	otf: "font/otf",
	wasm: "application/wasm",
	zip: "application/zip",
	mp4: "video/mp4",
	mov: "video/quicktime",
	webm: "video/webm",
	m4a: "audio/mp4",
	mp3: "audio/mpeg",
	wav: "audio/wav",
};

/** The MIME type that a file's name promises; undefined for an unknown ending. */
export function contentTypeOf(path: string): string | undefined {
	const ending = path.slice(path.lastIndexOf(".") + 1).toLowerCase();
	return Object.hasOwn(types, ending) ? types[ending] : undefined;
}
