import { fontFile } from "../../backend/storage/fontFile.ts";
import { loadAssetBytes } from "../../backend/storage/storageFiles.ts";
import { logError } from "../../platform/log/appLog.ts";

/** By the font's name; a font that could not be loaded is tried again. */
const registrations = new Map<string, Promise<void>>();

/** Makes a font for texts known to the page, under its name; never fails. */
export function registerTextOverlayFont(name: string): Promise<void> {
	let registration = registrations.get(name);
	if (!registration) {
		registration = register(name).catch((error) => {
			registrations.delete(name);
			logError(`Error loading text overlay font: ${name}`, error);
		});
		registrations.set(name, registration);
	}
	return registration;
}

async function register(name: string): Promise<void> {
	const face = new FontFace(name, await loadAssetBytes(fontFile(name)), {
		weight: "100 900",
	});
	document.fonts.add(await face.load());
}
