/*
 * Runs the real announcer and banner in a browser, with the preference map kept in a variable.
 * Jobs are ended through noteEnd, and the tests then look at which banners appear and where their
 * buttons lead. The announcer is started once and the layers stay, so the second test begins with
 * what the first has left.
 */
import { createRoot } from "react-dom/client";
import { beforeAll, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { noteEnd } from "../../jobs/jobEnds.ts";
import {
	loadLocalFiles,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { runtimeStore } from "../../platform/preferences/stores.ts";
import { LayerHost } from "../../ui/overlay/LayerHost.tsx";
import { layers } from "../../ui/overlay/layerStack.ts";
import "../../ui/theme/theme.css";
import { announceJobs } from "./announceJobs.tsx";

beforeAll(async () => {
	// A memory of its own: in that of the device, other tests' jobs end, too.
	let stored = {};
	vi.spyOn(runtimeStore, "getMapPreference").mockImplementation(() => stored);
	vi.spyOn(runtimeStore, "updateMapPreference").mockImplementation(
		async (_, change) => {
			stored = change(stored);
			// The mocked method no longer reaches the store's own code, so listeners have to be
			// told here.
			runtimeStore.notify();
		},
	);
	await loadLocalFiles();
	const host = document.body.appendChild(document.createElement("div"));
	createRoot(host).render(<LayerHost />);
	layers.showFirst({ name: "/home", content: <p>Home</p> });
	announceJobs();
});

async function makePicture(path: string): Promise<void> {
	const canvas = new OffscreenCanvas(80, 60);
	const context = canvas.getContext("2d");
	if (context) context.fillStyle = "teal";
	context?.fillRect(0, 0, 80, 60);
	await writeLocalFile(path, await canvas.convertToBlob());
}

test("each job that has ended is told of, and leads to where its results lie", async () => {
	const path = "projects/textToImage/1.png";
	for (const picture of [path, "projects/edit/2.png"])
		await makePicture(picture);
	// The path has a name and not a number after "projects/", so the file's existence decides
	// whether it is told of. Both jobs share it, but just the first one's feature has a kind and
	// thus the project button. The second waits until the first banner is gone.
	noteEnd({ jobId: "1", featureName: "imageGenerate", path });
	noteEnd({ jobId: "2", featureName: "fpsIncrease", path });
	const link = page.getByRole("button", { name: "Show Project" });
	await link.click();
	const results = page.getByRole("dialog", { name: "Text to Image" });
	await expect
		.element(results.getByRole("button", { pressed: true }))
		.toBeVisible();
	// The other picture is an edited photo.
	const tiles = results.element().querySelectorAll("[aria-pressed]");
	expect(tiles).toHaveLength(1);
	// Films have no list of their own.
	await expect.element(page.getByText("Your request is done!")).toBeVisible();
	await expect.element(link).not.toBeInTheDocument();
});

test("a photo that is closed is told of before it has a picture of the result, a deleted one isn't", async () => {
	const news = page.getByText("Your request is done!");
	const close = page.getByRole("button", { name: "Close" });
	// The banner left by the first test has the same words, and would pass for the news expected
	// below.
	await close.first().click();
	await expect.element(news).not.toBeInTheDocument();
	// Just folder 17 is created. Job 3 points into the absent folder 16 and is noted as told
	// without a banner; job 4 is shown though its 1.png was never written.
	await writeLocalFile("projects/17/config.json", "{}");
	noteEnd({ jobId: "3", featureName: "colorize", path: "projects/16/1.png" });
	noteEnd({ jobId: "4", featureName: "colorize", path: "projects/17/1.png" });
	await expect.element(news).toBeVisible();
	await close.click();
	// Had job 3 been queued as well, closing one banner would bring up the other with the same
	// words.
	await expect.element(news).not.toBeInTheDocument();
});
