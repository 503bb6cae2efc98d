import { withBuiltApp } from "./builtApp.mjs";

// How well a page keeps up with a finger on a cheap phone.

const frameMs = 1000 / 60;

/**
 * How long a cheap phone takes for `timeWork`: six times as long as the machine of the first
 * measurements. That one is slower by half whenever its neighbours are busy, which no other
 * figure of it shows, and a phone that is slower then would tell of them, not of the app.
 */
const phoneMs = 6 * 4.6;

/** The milliseconds for a little work of the kind that scripts do. */
function timeWork() {
	const times = Array.from({ length: 15 }, () => {
		const start = performance.now();
		const counts = {};
		for (let at = 0; at < 60_000; at++) {
			const name = `k${at % 5000}`;
			counts[name] = (counts[name] ?? 0) + Math.sqrt(at);
		}
		return performance.now() - start;
	});
	return times.sort((a, b) => a - b)[7];
}

/** In percent, those that came in time. */
export const share = ({ all, late }) => (100 * (all - late)) / all;

export async function fingerOn(page) {
	const finger = await page.context().newCDPSession(page);
	const slowDownTo = (rate) =>
		finger.send("Emulation.setCPUThrottlingRate", { rate });
	/** Lets the page be as slow as on a cheap phone, or with 1 as quick as it can be again. */
	async function slowDown(rate) {
		await slowDownTo(1);
		if (rate !== 1) await slowDownTo(phoneMs / (await page.evaluate(timeWork)));
	}
	/** For what follows the finger by itself: the browser scrolls nothing for it. */
	const swipe = (x, y, xDistance, speed = 600) =>
		finger.send("Input.synthesizeScrollGesture", {
			...{ x, y, xDistance, speed },
			gestureSourceType: "touch",
		});
	/** Two fingers, each this far from the middle at first and at last. */
	const pinch = async (x, y, from, to) => {
		const touch = (type, beside) =>
			finger.send("Input.dispatchTouchEvent", {
				type,
				touchPoints: beside
					? [-beside, beside].map((way, id) => ({ id, x: x + way, y }))
					: [],
			});
		const steps = 40;
		await touch("touchStart", from);
		for (let step = 1; step <= steps; step++) {
			void touch("touchMove", from + ((to - from) * step) / steps);
			await new Promise((done) => setTimeout(done, 15));
		}
		await touch("touchEnd");
	};
	/** One finger that goes there and back a few times before it lets go. */
	const rub = async (x, y, way, times = 3) => {
		const touch = (type, ...points) =>
			finger.send("Input.dispatchTouchEvent", {
				type,
				touchPoints: points.map((x) => ({ x, y })),
			});
		const steps = 60;
		await touch("touchStart", x);
		for (let step = 1; step <= steps * times; step++) {
			const part = (1 - Math.cos((2 * Math.PI * step) / steps)) / 2;
			void touch("touchMove", x + part * way);
			await new Promise((done) => setTimeout(done, 15));
		}
		await touch("touchEnd");
	};
	/** One finger that throws what the browser scrolls up or down. */
	const sweep = async (x, y, way) => {
		const touch = (type, ...points) =>
			finger.send("Input.dispatchTouchEvent", {
				type,
				touchPoints: points.map((y) => ({ x, y })),
			});
		const steps = 30;
		await touch("touchStart", y);
		for (let step = 1; step <= steps; step++) {
			void touch("touchMove", y + (way * step) / steps);
			await new Promise((done) => setTimeout(done, 15));
		}
		await touch("touchEnd");
	};
	return { finger, slowDown, swipe, pinch, rub, sweep };
}

/**
 * Reports the same of a page where a finger moves one square and nothing else. Below 95 %, the
 * machine is too busy to tell anything about the app.
 */
export async function reportEmptyPage({ browser, report }) {
	const page = await browser.newPage();
	await page.setContent(
		'<body style="touch-action: none"><div id="square" style="width: 50px; height: 50px; background: red; will-change: transform">',
	);
	await page.evaluate(() => {
		window.onpointermove = ({ clientX }) => {
			window.square.style.transform = `translateX(${clientX}px)`;
		};
	});
	const { slowDown, swipe } = await fingerOn(page);
	await slowDown();
	const frames = await countFrames(page, async () => {
		for (const way of [-1, 1, -1, 1])
			await swipe(195 - way * 140, 400, way * 280);
	});
	await page.close();
	report("frames-of-empty-page", share(frames), "%");
}

/** Has the built app open under a finger until `act` is over; an empty page comes first. */
export async function withFinger(run, act) {
	await reportEmptyPage(run);
	await withBuiltApp(run, async (page) => act(page, await fingerOn(page)));
}

/**
 * Milliseconds that a page works for each frame while something is done, at this machine's own
 * speed. Steadier than the frames in time: those are missed from a sixtieth of a second on.
 */
export async function workPerFrame(page, finger, act) {
	await finger.send("Performance.enable");
	const worked = async () => {
		const { metrics } = await finger.send("Performance.getMetrics");
		return metrics.find(({ name }) => name === "TaskDuration").value * 1000;
	};
	const before = await worked();
	const { all } = await countFrames(page, act);
	return ((await worked()) - before) / all;
}

/**
 * Playwright hears touches in a way that has the browser ask the page before it scrolls. On a
 * phone it asks nobody, so these listeners go; taps do without them.
 */
async function scrollUnasked(page) {
	const session = await page.context().newCDPSession(page);
	const contexts = [];
	session.on("Runtime.executionContextCreated", ({ context }) => {
		// The page's own listeners stay.
		if (!context.auxData.isDefault) contexts.push(context.id);
	});
	await session.send("Runtime.enable");
	for (const contextId of contexts) {
		const { result: view } = await session.send("Runtime.evaluate", {
			...{ contextId, expression: "window", objectGroup: "touches" },
		});
		const { listeners } = await session.send("DOMDebugger.getEventListeners", {
			objectId: view.objectId,
		});
		for (const { type, handler, useCapture, passive } of listeners)
			if (type.startsWith("touch") && !passive)
				await session.send("Runtime.callFunctionOn", {
					objectId: view.objectId,
					functionDeclaration: "window.removeEventListener",
					arguments: [
						{ value: type },
						{ objectId: handler.objectId },
						{ value: useCapture },
					],
				});
	}
	await session.detach();
}

/** The frames that were due while something was done, and those of them that were missed. */
export async function countFrames(page, act) {
	await scrollUnasked(page);
	await page.evaluate(() => {
		const times = [];
		const next = (time) => {
			times.push(time);
			window.nextFrame = requestAnimationFrame(next);
		};
		window.nextFrame = requestAnimationFrame(next);
		window.frameTimes = times;
	});
	await act();
	const times = await page.evaluate(() => {
		cancelAnimationFrame(window.nextFrame);
		return window.frameTimes;
	});
	const all = Math.round((times.at(-1) - times[0]) / frameMs);
	return { all, late: all - (times.length - 1) };
}
