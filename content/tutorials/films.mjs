import { execFileSync } from "node:child_process";
import { join } from "node:path";
import { photos as wallpapers } from "../home/photos.mjs";
import { photos as others } from "../templates/photos.mjs";

const photos = {
	...others,
	fig: { file: `usr/share/backgrounds/${wallpapers.fig.file}` },
};

/** One of them, changed by FFmpeg where a film needs it otherwise. */
const photo =
	(name, filter) =>
	({ packages, work }) => {
		const file = join(packages, photos[name].file);
		if (!filter) return file;
		const changed = join(work, `${name}.png`);
		const input = ["-y", "-v", "error", "-i", file];
		execFileSync("ffmpeg", [...input, "-vf", filter, changed]);
		return changed;
	};

/** The woman in her space suit, as sharp as the app makes her: her face is seen up close. */
let woman;
const sharpWoman = (folders) => {
	woman ??= sharpen(folders);
	return woman;
};

async function sharpen({ openStage, packages, work }) {
	const stage = await openStage(join(packages, photos.woman.file));
	await stage.prepare("AI Edit", "Increase Resolution", "Increase Resolution");
	await stage.open("Apply", "Save");
	const download = stage.page.waitForEvent("download");
	await stage.open("Save");
	const file = join(work, "woman.jpg");
	await (await download).saveAs(file);
	await stage.close();
	return file;
}

const middle = [0.5, 0.5];
/** Her face, above the controls. */
const face = [0.44, 0.27];

/** Lets go what is selected. */
async function erase(stage, tool) {
	await stage.sign("Erase", tool);
	await stage.shoot();
	await stage.showControls(stage.button("Erase"));
	await stage.tap(stage.button("Erase"));
	await stage.settle();
	await stage.hideControls();
	await stage.change(0.6);
	await stage.rest(1.5);
}

/** Puts colours behind what was cut out. */
async function chooseColors(stage, places) {
	const colors = stage.page.getByRole("toolbar", { name: "Background" });
	await stage.showControls(colors);
	for (const at of places) {
		await stage.tap(colors.getByRole("button").nth(at));
		await stage.settle();
		await stage.change(0.3);
		await stage.rest(0.5);
	}
	await stage.hideControls();
	await stage.rest(0.8);
}

/** A tool for a face whose slider says it all. */
const slideFace =
	(tools, slider, shares, { middle = face, width = 300 } = {}) =>
	async (stage) => {
		await stage.prepare(...tools);
		await stage.slideTo(slider, shares[0]);
		await stage.look(middle, width);
		await stage.shoot();
		await stage.rest(0.5);
		await stage.showControls(stage.slider(slider));
		await stage.slide(slider, shares, 3.2);
		await stage.rest(1.2);
	};

/** By the names of their files: the photo, and what the finger does with it. */
export const films = {
	inpaint: {
		photo: photo("beach"),
		async play(stage) {
			await stage.prepare("Edit", "Eraser");
			await stage.slideTo("Brush Size", 1);
			await stage.look([0.5, 0.52], 390);
			await stage.shoot();
			await stage.rest(0.7);
			await stage.drag(
				[
					[0.57, 0.1],
					[0.52, 0.4],
					[0.41, 0.42],
					[0.56, 0.46],
					[0.41, 0.54],
					[0.57, 0.55],
					[0.42, 0.62],
					[0.55, 0.64],
					[0.49, 0.7],
					[0.49, 0.86],
					[0.57, 0.87],
					[0.42, 0.86],
					[0.1, 0.84],
				],
				3,
			);
			await erase(stage, "Eraser");
		},
	},
	inpaint2: {
		photo: photo("gamepad"),
		async play(stage) {
			await stage.prepare("Edit", "Eraser", "Touch");
			await stage.look(middle, 390);
			await stage.shoot();
			await stage.rest(0.7);
			await stage.tap([0.42, 0.5]);
			await stage.settle();
			await stage.change(0.3);
			await stage.rest(0.4);
			await erase(stage, "Eraser");
		},
	},
	inpaint3: {
		photo: photo("balloon"),
		async play(stage) {
			await stage.prepare("Edit", "Eraser", "Lasso");
			await stage.look([0.5, 0.45], 390);
			await stage.shoot();
			await stage.rest(0.7);
			const around = Array.from({ length: 25 }, (_, at) => {
				const angle = (at / 24) * 2 * Math.PI - 1.5;
				return [0.5 + 0.33 * Math.cos(angle), 0.43 + 0.42 * Math.sin(angle)];
			});
			await stage.drag(around, 2);
			await erase(stage, "Eraser");
		},
	},
	inpaintOverlays: {
		photo: photo(
			"summit",
			"scale=1600:-1,drawtext=text='24.08.2026':fontcolor=#ffb030:fontsize=130:x=w-tw-70:y=h-th-70:shadowx=3:shadowy=3",
		),
		async play(stage) {
			await stage.prepare("Edit", "Text Eraser");
			await stage.look(middle, 390);
			await stage.shoot();
			await stage.look([0.7, 0.77], 240, 0.8);
			await stage.rest(1.3);
			await erase(stage, "Text Eraser");
		},
	},
	backgroundErase: {
		photo: photo("dog"),
		async play(stage) {
			await stage.open("Edit", "Cutout");
			await stage.look(middle, 390);
			await stage.shoot();
			await stage.rest(0.9);
			await stage.settle();
			await stage.change(0.6);
			await stage.rest(0.6);
			await chooseColors(stage, [4, 2]);
		},
	},
	movePaint: {
		photo: photo("fig"),
		async play(stage) {
			await stage.prepare("Edit", "Move");
			await stage.look(middle, 340);
			await stage.shoot();
			await stage.rest(0.6);
			await stage.tap([0.585, 0.56]);
			await stage.settle();
			await stage.change(0.3);
			await stage.drag(
				[
					[0.585, 0.56],
					[0.8, 0.5],
					[0.7, 0.72],
				],
				2.4,
			);
			await stage.settle();
			await stage.change(0.3);
			await stage.rest(1.4);
		},
	},
	enhance: {
		photo: photo("parrot", "scale=150:-1"),
		async play(stage) {
			const name = "Increase Resolution";
			await stage.prepare("AI Edit", name);
			await stage.look([0.45, 0.4], 300);
			await stage.sign(name, name);
			await stage.shoot();
			await stage.rest(0.7);
			await stage.showControls(stage.button(name));
			await stage.tap(stage.button(name));
			await stage.settle();
			await stage.hideControls();
			await stage.change(0.8);
			await stage.look([0.38, 0.3], 200, 1.2);
			await stage.rest(2.4);
		},
	},
	makeup: {
		photo: sharpWoman,
		async play(stage) {
			await stage.prepare("Beauty", "Makeup");
			await stage.look([0.44, 0.29], 340);
			await stage.shoot();
			await stage.rest(0.6);
			const looks = stage.page.getByRole("toolbar", { name: "Sets" });
			await stage.showControls(looks);
			for (const at of [4, 3, 2]) {
				await stage.tap(looks.getByRole("button").nth(at));
				await stage.settle();
				await stage.change(0.3);
				await stage.rest(0.7);
			}
			await stage.hideControls();
			await stage.rest(0.8);
		},
	},
	sculpt: {
		photo: sharpWoman,
		play: slideFace(
			["Beauty", "Face Sculpt", "Lips"],
			"Lips",
			[0.5, 1, 0, 0.9],
			{
				middle: [0.44, 0.29],
				width: 200,
			},
		),
	},
	lighting: {
		photo: sharpWoman,
		async play(stage) {
			await stage.prepare("Beauty", "Light");
			await stage.slideTo("Light", 1);
			await stage.look([0.44, 0.23], 300);
			await stage.shoot();
			await stage.rest(0.5);
			await stage.drag(
				[
					[0.4, 0.15],
					[0.32, 0.25],
					[0.4, 0.34],
					[0.54, 0.3],
					[0.53, 0.17],
				],
				4,
			);
			await stage.rest(1.2);
		},
	},
	teethWhiten: {
		photo: sharpWoman,
		play: slideFace(["Beauty", "Teeth"], "Whiten", [0, 1, 0, 1], {
			middle: [0.44, 0.29],
			width: 170,
		}),
	},
	eyeColor: {
		photo: sharpWoman,
		async play(stage) {
			await stage.prepare("Beauty", "Eyes", "Color");
			await stage.look([0.44, 0.23], 160);
			await stage.shoot();
			await stage.rest(0.6);
			const colors = stage.page.getByRole("toolbar", { name: "Color" });
			await stage.showControls(colors);
			for (const at of [5, 8]) {
				await stage.tap(colors.getByRole("button").nth(at));
				await stage.settle();
				await stage.change(0.3);
				await stage.rest(0.8);
			}
			await stage.rest(0.8);
		},
	},
	eyeSize: {
		photo: sharpWoman,
		play: slideFace(["Beauty", "Eyes", "Size"], "Size", [0.5, 0, 1, 0.7], {
			middle: [0.44, 0.22],
			width: 220,
		}),
	},
	faceBlur: {
		photo: sharpWoman,
		play: slideFace(["Edit", "Blur Faces"], "Blur", [0, 1, 0.7], {
			middle: [0.5, 0.37],
			width: 390,
		}),
	},
	geometry: {
		photo: photo("balloon"),
		async play(stage) {
			await stage.prepare("Beauty", "Stretch", "Strong");
			await stage.look([0.5, 0.38], 390);
			await stage.shoot();
			await stage.rest(0.5);
			const ways = [
				[0.5, 0.06, 0.5, 0.26],
				[0.3, 0.27, 0.25, 0.24],
				[0.7, 0.27, 0.75, 0.24],
			];
			for (const [x, y, toX, toY] of ways)
				await stage.drag(
					[
						[x, y],
						[toX, toY],
					],
					0.8,
				);
			await stage.rest(1.2);
		},
	},
	backgroundBokeh: {
		photo: sharpWoman,
		async play(stage) {
			await stage.prepare("Adjust", "Bokeh");
			await stage.look([0.5, 0.37], 390);
			await stage.slideTo("Intensity", 0);
			await stage.shoot();
			await stage.rest(0.5);
			await stage.showControls(stage.slider("Intensity"));
			await stage.slide("Intensity", [0, 1, 0.1, 0.8], 3.4);
			await stage.rest(1.2);
		},
	},
	backgroundColorsBend: {
		photo: photo("summit"),
		async play(stage) {
			await stage.prepare("Adjust", "Color");
			await stage.look(middle, 380);
			await stage.shoot();
			await stage.rest(0.5);
			await stage.showControls(stage.slider("Red"));
			await stage.slide("Red", [0.5, 0.95, 0.1, 0.7], 2.6);
			await stage.rest(1);
		},
	},
	// On home they stand upright.
	erase: {
		isAtHome: true,
		photo: photo("beach", "crop=288:510"),
		async play(stage) {
			await stage.prepare("Edit", "Eraser");
			await stage.slideTo("Brush Size", 1);
			await stage.lookAtAll();
			await stage.shoot();
			await stage.rest(0.7);
			await stage.drag(
				[
					[0.63, 0.1],
					[0.55, 0.36],
					[0.34, 0.39],
					[0.66, 0.4],
					[0.34, 0.45],
					[0.66, 0.48],
					[0.33, 0.52],
					[0.66, 0.55],
					[0.34, 0.59],
					[0.64, 0.62],
					[0.38, 0.67],
					[0.5, 0.7],
					[0.48, 0.86],
					[0.62, 0.87],
					[0.02, 0.85],
				],
				3.4,
			);
			await erase(stage, "Eraser");
		},
	},
	eraseText: {
		isAtHome: true,
		photo: photo(
			"summit",
			"crop=ih*0.565:ih:iw*0.45:0,scale=900:-1,drawtext=text='24.08.2026':fontcolor=#ffb030:fontsize=110:x=(w-tw)/2:y=h*0.72:shadowx=3:shadowy=3",
		),
		async play(stage) {
			await stage.prepare("Edit", "Text Eraser");
			await stage.lookAtAll();
			await stage.shoot();
			await stage.rest(1);
			await erase(stage, "Text Eraser");
		},
	},
	cutOut: {
		isAtHome: true,
		photo: photo("woman", "crop=288:510:80:0"),
		async play(stage) {
			await stage.open("Edit", "Cutout");
			await stage.lookAtAll();
			await stage.shoot();
			await stage.rest(0.9);
			await stage.settle();
			await stage.change(0.6);
			await stage.rest(0.4);
			await chooseColors(stage, [4, 2]);
		},
	},
	hideFaces: {
		isAtHome: true,
		photo: photo("woman", "crop=288:510:80:0"),
		async play(stage) {
			await stage.prepare("Edit", "Blur Faces");
			await stage.slideTo("Blur", 0);
			await stage.lookAtAll();
			await stage.shoot();
			await stage.rest(0.6);
			await stage.showControls(stage.slider("Blur"));
			await stage.slide("Blur", [0, 1, 0.75], 2.6);
			await stage.hideControls();
			await stage.rest(1.2);
		},
	},
};
