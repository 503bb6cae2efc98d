import { createRoot } from "react-dom/client";
import { beforeAll, expect, onTestFinished, test, vi } from "vitest";
import { makeVideo } from "../../../engine/media/testVideo.ts";
import {
	loadLocalFiles,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import "../../ui/theme/theme.ts";
import { videoPool } from "../../native/videoPool.ts";
import { LayerHost } from "../../ui/overlay/LayerHost.tsx";
import { layers } from "../../ui/overlay/layerStack.ts";
import { MediaView } from "./MediaView.tsx";
import { videoPosterPath } from "./videoPoster.ts";

const paths = Array.from({ length: 12 }, (_, at) => `tmp/list/${at}.mp4`);

beforeAll(async () => {
	await loadLocalFiles();
	const video = await makeVideo({ seconds: 1, sound: false });
	await Promise.all(paths.map((path) => writeLocalFile(path, video)));
});

/** Which of the list's videos play. */
const playing = () =>
	[...document.querySelectorAll("li")].flatMap((item, at) => {
		const video = item.querySelector("video");
		return video && !video.paused ? [at] : [];
	});

function showList(paths: readonly string[]) {
	const place = document.body.appendChild(document.createElement("div"));
	const root = createRoot(place);
	onTestFinished(() => {
		layers.closeToFirst();
		root.unmount();
		place.remove();
	});
	layers.showFirst({
		content: (
			<ul style={{ height: 800, overflow: "auto", margin: 0, padding: 0 }}>
				{paths.map((path) => (
					<li key={path} style={{ height: 400 }}>
						<MediaView path={path} />
					</li>
				))}
			</ul>
		),
	});
	root.render(<LayerHost />);
}

test("of a long list only the videos on screen play, and none beneath another screen", async () => {
	showList(paths);
	await expect.poll(playing).toEqual([0, 1]);

	document.querySelector("ul")?.scrollTo(0, 2000);
	await expect.poll(playing).toEqual([5, 6]);

	const screen = layers.show({ kind: "screen", content: "Editor" });
	await expect.poll(playing).toEqual([]);
	screen.close();
	await expect.poll(playing).toEqual([5, 6]);

	// The phone has stopped them while another app was in front.
	for (const video of document.querySelectorAll("li video"))
		(video as HTMLVideoElement).pause();
	expect(playing()).toEqual([]);
	document.dispatchEvent(new Event("visibilitychange"));
	await expect.poll(playing).toEqual([5, 6]);
});

test("a video that could not be loaded comes back with its screen", async () => {
	const noPlayer = vi
		.spyOn(videoPool, "borrow")
		.mockImplementation((_url, { onError }) => {
			queueMicrotask(onError);
			return () => {};
		});
	showList(paths.slice(0, 1));
	const isBroken = () => document.querySelector("li svg") !== null;
	await expect.poll(isBroken).toBe(true);
	noPlayer.mockRestore();
	const screen = layers.show({ kind: "screen", content: "Editor" });
	await expect
		.poll(() => document.querySelector("[data-covered]"))
		.toBeTruthy();
	screen.close();
	await expect.poll(playing).toEqual([0]);
});

test("a picture that didn't come is asked for once more, and then given up", async () => {
	showList(["assets/none.webp"]);
	const picture = () => document.querySelector("li img");
	await expect.poll(picture).toBeTruthy();
	const first = picture();
	const isBroken = () => document.querySelector("li svg") !== null;
	await expect.poll(picture).not.toBe(first);
	await expect.poll(isBroken).toBe(true);
});

test.each([
	["/app/videos/clip.mp4", "/app/clip.poster.jpg"],
	["assets/home/videos/a/b.mp4", "assets/home/a/b.poster.jpg"],
	["/data/clip.mp4", undefined],
	["/v1.2/videos/clip", undefined],
])("the poster of %s is %s", (path, poster) => {
	expect(videoPosterPath(path)).toBe(poster);
});
