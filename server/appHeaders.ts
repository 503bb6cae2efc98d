import { createHash } from "node:crypto";

/**
 * What the app's pages and workers may do. Alone among its own files, a page may
 * share memory between threads, which makes FFmpeg and models several times as
 * fast; where a browser does not keep it apart, they work on one thread.
 */
function headersWith(inlineScripts: string, fileServer = "") {
	return {
		"content-security-policy": [
			"default-src 'self'",
			`script-src 'self' 'wasm-unsafe-eval' ${inlineScripts}`.trim(),
			"worker-src 'self' blob:",
			"style-src 'self' 'unsafe-inline'",
			"img-src 'self' blob: data:",
			"media-src 'self' blob: data:",
			"font-src 'self' blob: data:",
			`connect-src 'self' blob: data: ${fileServer}`.trim(),
			"object-src 'none'",
			"base-uri 'none'",
			"form-action 'self'",
			"frame-ancestors 'none'",
		].join("; "),
		"cross-origin-embedder-policy": "require-corp",
		"cross-origin-opener-policy": "same-origin",
		"cross-origin-resource-policy": "same-origin",
		"referrer-policy": "same-origin",
		"x-content-type-options": "nosniff",
	};
}

/**
 * For everything that the server sends; a page's own scripts need its text. People's
 * files may lie on another server than the app's.
 */
export function appHeaders(
	page = "",
	fileServer?: string,
): Record<string, string> {
	const scripts = page.matchAll(/<script>(.*?)<\/script>/gs);
	const hashes = [...scripts].map(
		([, script = ""]) =>
			`'sha256-${createHash("sha256").update(script).digest("base64")}'`,
	);
	return headersWith(hashes.join(" "), fileServer);
}

/** Vite writes scripts of its own into the pages. */
export const developmentHeaders = headersWith("'unsafe-inline'");
