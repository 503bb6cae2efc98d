import { mkdtemp, readdir, readFile, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { basename, join } from "node:path";
import { launch } from "puppeteer-core";
import { findProgram } from "../scripts/chromium.mjs";
import type { Browser } from "./road.ts";
import { openScreen } from "./screen.ts";

/** Debian's package is installed. */
export const firefox: string | undefined = findProgram("firefox-esr");

/** A new and empty Firefox. */
export async function openFirefox(): Promise<Browser> {
	const screen = await openScreen();
	const folder = await mkdtemp(join(tmpdir(), "klipora-firefox-"));
	const program = await launch({
		browser: "firefox",
		executablePath: firefox,
		// It draws nothing with WebGL 2 unless it has a window …
		headless: false,
		env: { ...process.env, DISPLAY: screen.display },
		defaultViewport: { width: 390, height: 844 },
		extraPrefsFirefox: {
			// … and thinks that it can draw without a graphics card.
			"webgl.force-enabled": true,
			"browser.download.folderList": 2,
			"browser.download.dir": folder,
		},
	});
	const [page = await program.newPage()] = await program.pages();
	await page.setViewport({ width: 390, height: 844 });
	// It asks before it leaves a page that still stores something, and would wait for ever.
	page.on("dialog", (dialog) => dialog.accept().catch(() => {}));
	return {
		open: (address) =>
			page.url() === address ? page.reload() : page.goto(address),
		run: <Result>(script: string) =>
			page.evaluate(`(async () => {${script}})()`) as Promise<Result>,
		// Fingers are slow from here, and a long touch is no tap.
		tap: (x, y) => page.mouse.click(x, y),
		// The system's window for choosing a file can't be used from here.
		choose: async (file) =>
			page.evaluate(
				(content, name) => {
					const bytes = Uint8Array.from(atob(content), (c) => c.charCodeAt(0));
					const type = name.endsWith(".mp4") ? "video/mp4" : "image/jpeg";
					const chosen = new DataTransfer();
					chosen.items.add(new File([bytes], name, { type }));
					const choose = (event: Event) => {
						const input = event.target as HTMLInputElement;
						if (input.type !== "file") return;
						event.preventDefault();
						input.files = chosen.files;
						input.dispatchEvent(new Event("change"));
					};
					window.onclick = choose;
				},
				await readFile(file, "base64"),
				basename(file),
			),
		async saved() {
			const files = await readdir(folder);
			// While one arrives there is an empty one of its name, too.
			if (files.some((file) => file.endsWith(".part"))) return [];
			return files.sort().map((file) => join(folder, file));
		},
		firstNotice: "OK",
		async close() {
			await program.close();
			screen.close();
			await rm(folder, { recursive: true, force: true });
		},
	};
}
