import { afterEach, beforeAll, expect, test, vi } from "vitest";
import { makeVideo } from "../../engine/media/testVideo.ts";
import { VideoPool } from "./videoPool.ts";

let urls: string[];
let pool = new VideoPool(2);

beforeAll(async () => {
	const video = await makeVideo({ seconds: 1, sound: false });
	urls = [0, 1, 2].map(() => URL.createObjectURL(video));
});

afterEach(() => {
	pool.empty();
	pool = new VideoPool(2);
});

function borrow(url = "") {
	const borrower = { onReady: vi.fn(), onTaken: vi.fn(), onError: vi.fn() };
	const giveBack = pool.borrow(url, borrower);
	return {
		...borrower,
		giveBack,
		player: async (): Promise<HTMLVideoElement> => {
			await expect.poll(() => borrower.onReady.mock.calls.length).toBe(1);
			return borrower.onReady.mock.calls[0]?.[0];
		},
	};
}

test("opens no more players than it may, and the next in line gets the first that is free", async () => {
	const [first, second, third] = urls.map(borrow);
	const player = await first?.player();
	await second?.player();
	expect(third?.onReady).not.toHaveBeenCalled();
	first?.giveBack();
	await third?.player();
	expect(player?.src).toBe("");
	expect(second?.onTaken).not.toHaveBeenCalled();
});

test("who comes back soon finds the player as it was left", async () => {
	const first = borrow(urls[0]);
	const player = await first.player();
	player.currentTime = 0.5;
	first.giveBack();
	const again = borrow(urls[0]);
	expect(again.onReady).toHaveBeenCalledWith(player);
	expect(player.currentTime).toBe(0.5);
	again.giveBack();
	await expect.poll(() => player.src).toBe("");
});

test("a video that can't be shown fails alone and frees its place", async () => {
	const good = borrow(urls[0]);
	const bad = borrow("/assets/missing.mp4");
	const next = borrow(urls[1]);
	await next.player();
	expect(bad.onError).toHaveBeenCalledOnce();
	expect((await good.player()).src).toBe(urls[0]);
	expect(good.onTaken).not.toHaveBeenCalled();
});

test("emptied for the editor, it tells all borrowers and closes every player", async () => {
	const borrowers = urls.map(borrow);
	const player = await borrowers[0]?.player();
	pool.empty();
	expect(player?.src).toBe("");
	for (const { onTaken } of borrowers) expect(onTaken).toHaveBeenCalledOnce();
	await borrow(urls[2]).player();
});
