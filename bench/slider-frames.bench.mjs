import { countFrames, share, withFinger } from "./frames.mjs";
import { chooseFilter, makeFilm, pickFilms } from "./useApp.mjs";

// How well a look keeps up with a finger on a cheap phone: of all frames while sliders of a
// filter, of tune and of colours are dragged, at least 95 % come in time. Meanwhile the
// picture follows: `slider-pictures` tells how often it is drawn anew.

export default async function (run) {
	const { folder, report } = run;
	const film = makeFilm(folder, "slider.mp4", 5);
	await withFinger(run, async (page, { slowDown, rub }) => {
		await pickFilms(page, film);
		const button = (name) =>
			page.getByRole("button", { name, exact: true }).last();
		/** Two taps that follow each other quickly may count as one. */
		const tap = async (name) => {
			await button(name).tap();
			await page.waitForTimeout(1000);
		};
		await button("Filters").waitFor({ timeout: 120_000 });
		await page.waitForTimeout(3000);
		const pictures = await countPictures(page);

		const drag = async (name) => {
			const slider = page.getByRole("slider", { name, exact: true });
			await slider.waitFor();
			// The first change brings a new item to the timeline, and the two ways out.
			await slider.fill("20");
			await page.waitForTimeout(1500);
			const { x, y, width, height } = await slider.boundingBox();
			const { min, max, value } = await slider.evaluate((input) => ({
				min: +input.min,
				max: +input.max,
				value: +input.value,
			}));
			const thumb = 26;
			const at = (value - min) / (max - min);
			const from = x + thumb / 2 + at * (width - thumb);
			const way = (at > 0.5 ? -0.4 : 0.4) * width;
			await slowDown();
			const drawn = await pictures();
			const began = performance.now();
			const frames = await countFrames(page, () =>
				rub(from, y + height / 2, way),
			);
			const seconds = (performance.now() - began) / 1000;
			const pace = ((await pictures()) - drawn) / seconds;
			await slowDown(1);
			return { ...frames, pace };
		};
		await tap("Filters");
		await tap("Filters");
		await chooseFilter(page);
		const strength = await drag("Intensity");
		await tap("Cancel");
		await tap("Tune");
		const tune = await drag("Brightness");
		await tap("Cancel");
		await tap("Color");
		const colors = await drag("Red");

		const drags = [strength, tune, colors];
		const sum = (name) => drags.reduce((sum, drag) => sum + drag[name], 0);
		report("strength-frames", share(strength), "%");
		report("tune-frames", share(tune), "%");
		report("color-frames", share(colors), "%");
		report("slider-frames", share({ all: sum("all"), late: sum("late") }), "%");
		report("slider-pictures", sum("pace") / drags.length, "/s");
	});
}

/** Counts how often the engine has drawn, from inside of its worker. */
async function countPictures(page) {
	const counts = await Promise.all(
		page.workers().map((worker) =>
			worker.evaluateHandle(() => {
				const count = { pictures: 0, isDrawing: false };
				const { prototype } = WebGL2RenderingContext;
				const { drawArrays } = prototype;
				prototype.drawArrays = function (...args) {
					// One picture takes many steps, without a pause between the last ones.
					if (this.canvas.width > 1 && !count.isDrawing) {
						count.isDrawing = true;
						count.pictures++;
						setTimeout(() => {
							count.isDrawing = false;
						});
					}
					return drawArrays.apply(this, args);
				};
				return count;
			}),
		),
	);
	return async () => {
		const drawn = await Promise.all(
			// Workers that do something else may have ended.
			counts.map((count) =>
				count.evaluate(({ pictures }) => pictures).catch(() => 0),
			),
		);
		return Math.max(...drawn);
	};
}
