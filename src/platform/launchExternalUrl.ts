import { logError } from "./log/appLog.ts";

const allowed = ["https:", "http:", "mailto:"];

/** Opens an address outside the app. Call it straight from a tap, or the browser refuses. */
export function launchExternalUrl(url: string): void {
	try {
		const { protocol, href } = new URL(url);
		if (!allowed.includes(protocol))
			throw new Error(`Addresses that begin with ${protocol} are not opened`);
		if (protocol === "mailto:") location.href = href;
		else window.open(href, "_blank", "noopener");
	} catch (error) {
		logError(`Failed to launch url: ${url}`, error);
	}
}
