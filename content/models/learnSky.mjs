// Learns by which signs the model that knows things in photos also knows a sky, and writes them
// down: `node content/models/learnSky.mjs`. Needs Debian's package tools and their network; takes
// some minutes. The same model draws the skies to learn from, around the places given here.
import { execFileSync } from "node:child_process";
import { readFileSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { env, InferenceSession, Tensor } from "onnxruntime-web";
import { planesOf } from "../../engine/models/pictures/colorPlanes.ts";
import { unpackDebianPackages } from "../debianPackages.mjs";

const paper = "usr/share/backgrounds";
const plasma = (name) =>
	`usr/share/wallpapers/${name}/contents/images/2560x1600.jpg`;
const small = (name) => `usr/share/plasma/avatars/photos/${name}.png`;
const sample = (name) => `usr/lib/python3/dist-packages/skimage/data/${name}`;
const album = (name) => `usr/share/kphotoalbum/demo/${name}.jpg`;
const examples = "usr/share/doc";
const puzzle = (name) => `usr/share/palapeli/collection/${name}.jpg`;

const withoutSky = {
	"lib/python3/dist-packages/skimage/data": [
		"chelsea.png",
		"astronaut.png",
		"motorcycle_right.png",
		"coffee.png",
		"motorcycle_left.png",
	],
	"lib/python3/dist-packages/sklearn/datasets/images": ["flower.jpg"],
	"share/backgrounds": [
		"friends_by_Aitzol_Berasategi.jpg",
		"Kleiber_by_Lukas_Baubkus.jpg",
		"free_by_Peter_Nerlich.jpg",
		"greentock_by_Peter_Nerlich.jpg",
		"Picture_0B_by_freespace.jpg",
		"Picture_1A_by_freespace.jpg",
		"life_by_Aitzol_Berasategi.jpg",
		"Wine_by_Jakkub_Mede.jpg",
	],
	"share/backgrounds/mate/nature": [
		"TwoWings.jpg",
		"LadyBird.jpg",
		"Garden.jpg",
		"FreshFlower.jpg",
	],
	"share/darknet/data": ["giraffe.jpg", "eagle.jpg"],
	"share/doc/facedetect/examples": ["grace_hopper_512x512.jpg"],
	"share/doc/labelme-examples/examples/bbox_detection/data_dataset_voc/JPEGImages":
		["2011_000006.jpg"],
	"share/doc/labelme-examples/examples/classification/data_annotated": [
		"0002.jpg",
	],
	"share/doc/libdlib19.1/examples": ["mmod_cars_test_image.jpg"],
	"share/doc/libdlib19.1/examples/faces": [
		"2007_007763.jpg",
		"Tom_Cruise_avp_2014_4.jpg",
		"2008_002079.jpg",
		"2008_001009.jpg",
		"2008_007676.jpg",
		"2008_002506.jpg",
	],
	"share/doc/node-opencv/examples/files": ["car2.jpg"],
	"share/doc/opencv-doc/examples/data": [
		"chicky_512.png",
		"butterfly.jpg",
		"baboon.jpg",
		"aloeL.jpg",
		"rubberwhale2.png",
	],
	"share/doc/opencv-doc/examples/dnn_superres": ["butterfly.png"],
	"share/kphotoalbum/demo": [
		"donna_2.jpg",
		"new_wave_1.jpg",
		"bar55.jpg",
		"pool.jpg",
		"qt-logo.jpg",
		"bar55_2.jpg",
		"wayne.jpg",
		"jesper.jpg",
		"new_wave_2.jpg",
		"spiff.jpg",
		"spiff_2.jpg",
	],
	"share/mate-user-admin/face": ["coffee2.jpg", "tomatoes.jpg"],
	"share/palapeli/collection": ["european-honey-bee.jpg", "citrus-fruits.jpg"],
	"share/pixmaps/budgie-faces": [
		"cat.jpg",
		"hummingbird.jpg",
		"headphones.jpg",
		"book.jpg",
	],
	"share/plasma/avatars/photos": [
		"Fish.png",
		"Cat.png",
		"Owl.png",
		"Brushes.png",
		"Pancakes.png",
		"Books.png",
		"Sushi.png",
		"Dog.png",
		"Parrot.png",
		"Sunflower.png",
	],
	"share/wallpapers/Path/contents/images": ["2560x1600.jpg"],
	"share/wallpapers/Volna/contents/images": ["5120x2880.jpg"],
};

/**
 * Places in the sky, and places that are none; photos without any show no sky. The last number
 * says how low the sky reaches where the sea below looks the same.
 */
const photos = [
	[small("Air Balloon"), [0.1, 0.1, 0.9, 0.1, 0.1, 0.9, 0.9, 0.9], [0.5, 0.45]],
	[
		small("Cocktail"),
		[0.1, 0.1, 0.9, 0.1, 0.3, 0.3],
		[0.1, 0.6, 0.5, 0.6, 0.2, 0.5, 0.9, 0.5, 0.8, 0.56],
		0.415,
	],
	[
		`${paper}/aitzgorri_by_Aitzol_Berasategi.jpg`,
		[0.1, 0.05, 0.6, 0.1, 0.9, 0.05],
		[0.5, 0.3],
	],
	[
		`${paper}/Bridge_by_Sander_Klootwijk.jpg`,
		[0.1, 0.1, 0.5, 0.3, 0.9, 0.1, 0.2, 0.7, 0.8, 0.75],
		[0.5, 0.95],
	],
	[plasma("ColdRipple"), [0.1, 0.1, 0.5, 0.2, 0.9, 0.3], [0.5, 0.8], 0.46],
	[
		plasma("EveningGlow"),
		[0.1, 0.05, 0.5, 0.1, 0.9, 0.1, 0.4, 0.25],
		[0.1, 0.3, 0.5, 0.5],
	],
	[
		`${paper}/picosdeeuropa_by_Aitzol_Berasategi.jpg`,
		[0.05, 0.05, 0.5, 0.05, 0.35, 0.12, 0.9, 0.05],
		[0.7, 0.3, 0.1, 0.3],
	],
	[
		sample("rocket.jpg"),
		[0.25, 0.1, 0.4, 0.3, 0.7, 0.3, 0.9, 0.5, 0.2, 0.6],
		[0.5, 0.5, 0.5, 0.95],
	],
	[
		`${paper}/mate/nature/Storm.jpg`,
		[0.1, 0.1, 0.5, 0.2, 0.9, 0.3, 0.7, 0.5],
		[0.5, 0.7],
	],
	[
		plasma("summer_1am"),
		[0.1, 0.1, 0.5, 0.2, 0.9, 0.3, 0.5, 0.42],
		[0.5, 0.7, 0.1, 0.9],
	],
	[
		`${paper}/sunset_by_Aitzol_Berasategi.jpg`,
		[0.1, 0.1, 0.5, 0.2, 0.9, 0.1, 0.2, 0.35],
		[0.5, 0.8],
	],
	[
		album("grand_canyon_2"),
		[0.1, 0.1, 0.5, 0.2, 0.9, 0.1, 0.1, 0.42, 0.9, 0.35],
		[0.5, 0.6, 0.1, 0.6, 0.9, 0.55, 0.47, 0.38],
	],
	[
		album("cold_water"),
		[0.1, 0.1, 0.5, 0.2, 0.9, 0.1, 0.1, 0.38, 0.85, 0.38],
		[0.5, 0.6, 0.57, 0.33, 0.2, 0.7, 0.9, 0.55],
	],
	[
		album("snow"),
		[0.1, 0.05, 0.5, 0.05, 0.9, 0.05, 0.3, 0.13],
		[0.5, 0.4, 0.5, 0.8, 0.9, 0.25, 0.1, 0.25],
	],
	[
		sample("camera.png"),
		[0.1, 0.1, 0.6, 0.1, 0.9, 0.3, 0.1, 0.35],
		[0.4, 0.4, 0.45, 0.27, 0.5, 0.8, 0.82, 0.3],
	],
	[
		"usr/lib/python3/dist-packages/sklearn/datasets/images/china.jpg",
		[0.1, 0.1, 0.7, 0.1, 0.9, 0.2, 0.6, 0.4, 0.05, 0.3],
		[0.3, 0.4, 0.7, 0.6, 0.95, 0.6, 0.5, 0.9, 0.02, 0.55],
	],
	[
		puzzle("cincinnati-bridge"),
		[0.1, 0.05, 0.7, 0.1, 0.9, 0.4, 0.3, 0.05],
		[0.4, 0.3, 0.4, 0.8, 0.1, 0.5, 0.9, 0.7],
	],
	[
		puzzle("castle-maintenon"),
		[0.05, 0.1, 0.3, 0.1, 0.5, 0.3, 0.9, 0.1, 0.9, 0.5, 0.35, 0.45],
		[0.2, 0.4, 0.75, 0.6, 0.5, 0.65, 0.5, 0.95, 0.03, 0.7],
	],
	[
		`${examples}/opencv-doc/examples/data/leuvenA.jpg`,
		[0.4, 0.1, 0.5, 0.05, 0.6, 0.3, 0.3, 0.1],
		[0.1, 0.3, 0.85, 0.3, 0.5, 0.45, 0.5, 0.8],
	],
	[
		`${examples}/opencv-doc/examples/reg/home.png`,
		[0.1, 0.1, 0.7, 0.1, 0.95, 0.2, 0.1, 0.4, 0.05, 0.75],
		[0.5, 0.5, 0.4, 0.2, 0.8, 0.4, 0.5, 0.95],
	],
	[
		plasma("Kite"),
		[
			0.03, 0.3, 0.5, 0.5, 0.85, 0.08, 0.97, 0.95, 0.1, 0.8, 0.3, 0.1, 0.95,
			0.5,
		],
		[0.655, 0.36],
	],
	[
		plasma("BytheWater"),
		[0.1, 0.05, 0.5, 0.1, 0.9, 0.05],
		[0.5, 0.23, 0.5, 0.35, 0.5, 0.8],
	],
	[
		"usr/share/mate-user-admin/face/mountain.jpg",
		[0.1, 0.1, 0.5, 0.3, 0.9, 0.5, 0.1, 0.6, 0.5, 0.05],
		[0.65, 0.65, 0.5, 0.95, 0.3, 0.85],
	],
	[
		small("Shuttle"),
		[0.1, 0.1, 0.9, 0.1, 0.1, 0.8, 0.9, 0.4],
		[0.5, 0.3, 0.6, 0.6, 0.5, 0.9, 0.95, 0.95, 0.8, 0.7],
	],
	[
		`${examples}/facedetect/examples/640px-IceBlockNearJoekullsarlon.jpg`,
		[0.1, 0.1, 0.5, 0.1, 0.9, 0.1, 0.1, 0.35, 0.9, 0.4],
		[0.5, 0.5, 0.5, 0.9, 0.1, 0.6],
	],
	[
		`${paper}/mate/nature/Dune.jpg`,
		[0.1, 0.1, 0.9, 0.1, 0.5, 0.1, 0.05, 0.25],
		[0.05, 0.4, 0.9, 0.4, 0.5, 0.8],
		0.33,
	],
	[
		`${examples}/labelme-examples/examples/bbox_detection/data_dataset_voc/JPEGImages/2011_000025.jpg`,
		[0.08, 0.08, 0.02, 0.1, 0.25, 0.1],
		[0.5, 0.2, 0.8, 0.1, 0.1, 0.4],
	],
	[
		album("sunset"),
		[0.1, 0.1, 0.5, 0.1, 0.9, 0.1, 0.1, 0.45, 0.5, 0.52, 0.85, 0.45],
		[0.5, 0.7, 0.1, 0.65, 0.9, 0.65],
	],
	[
		album("skagen_2"),
		[0.1, 0.1, 0.5, 0.2, 0.9, 0.1, 0.1, 0.35, 0.9, 0.35],
		[0.5, 0.55, 0.2, 0.7, 0.85, 0.6, 0.1, 0.5],
		0.38,
	],
	[
		"usr/share/mate-user-admin/face/plane.jpg",
		[0.1, 0.1, 0.5, 0.1, 0.9, 0.2, 0.1, 0.35, 0.1, 0.5],
		[0.6, 0.48, 0.5, 0.85, 0.1, 0.85, 0.9, 0.8, 0.1, 0.7],
		0.58,
	],
	[
		"usr/share/mate-user-admin/face/surfer.jpg",
		[0.1, 0.1, 0.9, 0.1, 0.6, 0.1, 0.1, 0.3, 0.9, 0.33],
		[0.33, 0.33, 0.5, 0.6, 0.1, 0.7, 0.5, 0.9, 0.9, 0.6],
		0.38,
	],
	[
		`${examples}/opencv-doc/examples/data/building.jpg`,
		[0.1, 0.4, 0.07, 0.5, 0.15, 0.35, 0.2, 0.15],
		[0.5, 0.5, 0.8, 0.2, 0.5, 0.95, 0.1, 0.7, 0.3, 0.75],
	],
	[
		`${examples}/opencv-doc/examples/data/home.jpg`,
		[0.1, 0.1, 0.5, 0.1, 0.1, 0.6, 0.4, 0.4],
		[0.9, 0.2, 0.6, 0.8, 0.8, 0.9],
	],
	[
		`${examples}/node-opencv/examples/files/car1.jpg`,
		[0.9, 0.1, 0.8, 0.04, 0.92, 0.2],
		[0.3, 0.15, 0.7, 0.15, 0.5, 0.5, 0.5, 0.9],
	],
	[
		"usr/share/darknet/data/horses.jpg",
		[0.1, 0.1, 0.5, 0.2, 0.9, 0.1, 0.5, 0.33],
		[0.1, 0.35, 0.8, 0.38, 0.5, 0.9, 0.6, 0.5],
	],
	[
		`${paper}/Dragonfly_by_Bolly.jpg`,
		[0.1, 0.1, 0.05, 0.3, 0.3, 0.15],
		[0.5, 0.5, 0.8, 0.3, 0.1, 0.7],
	],
	...Object.entries(withoutSky).flatMap(([folder, names]) =>
		names.map((name) => [`usr/${folder}/${name}`]),
	),
];

const side = 1024;
const cells = 64;
const numbers = 256;
/** Of all cells, so few are enough to learn from. */
const share = 1 / 12;
/** Keeps the signs from being taken for more than they are. */
const caution = 2e-3;

env.wasm.numThreads = 4;
const models = join(import.meta.dirname, "../shipped/assets/models");
const [encoder, decoder] = await Promise.all(
	["efficientsam_q", "efficientsam_things_q"].map((name) =>
		InferenceSession.create(readFileSync(join(models, `${name}.onnx`))),
	),
);
const folder = unpackDebianPackages([
	...["lomiri-wallpapers-16.04", "lomiri-wallpapers-20.04", "mate-backgrounds"],
	...["plasma-workspace-data", "plasma-workspace-wallpapers"],
	...["budgie-control-center-data", "darknet", "facedetect", "kphotoalbum"],
	...["labelme-examples", "libdlib19.1", "mate-user-admin", "node-opencv"],
	...["opencv-doc", "palapeli-data"],
	...["python3-skimage", "python3-sklearn"],
]);
const seen = [];
for (const [file, sky = [], other = [], lowest = 1] of photos) {
	const known = await look(join(folder, file));
	learnFrom(known, await skyAt(known, sky, other, lowest));
	console.log(file);
}
rmSync(folder, { recursive: true });
write(solve());
process.exit();

async function look(path) {
	const shape = ["-v", "error", "-show_entries", "stream=width,height"];
	const probed = execFileSync("ffprobe", [...shape, "-of", "csv=p=0", path]);
	const [from, to] = String(probed).trim().split(",").map(Number);
	const scale = side / Math.max(from, to);
	const [width, height] = [from, to].map((each) => Math.round(each * scale));
	const pixels = execFileSync(
		"ffmpeg",
		[
			...["-v", "error", "-i", path, "-frames:v", "1", "-vf"],
			...[`scale=${width}:${height}:flags=area`, "-pix_fmt", "rgba"],
			...["-f", "rawvideo", "-"],
		],
		{ maxBuffer: 1e8 },
	);
	const data = new Uint8ClampedArray(pixels);
	const planes = planesOf({ width, height, data }, side);
	const { output } = await encoder.run({
		input: new Tensor("float32", planes, [1, 3, side, side]),
	});
	return { width, height, features: output.data };
}

/** How much sky there is in each cell, from 0 to 1. */
async function skyAt({ width, height, features }, sky, other, lowest) {
	const shares = new Float32Array(cells ** 2);
	if (!sky.length) return shares;
	const places = [...sky, ...other].map(
		(place, at) => place * (at % 2 ? height : width),
	);
	const labels = [...sky.map(() => 1), ...other.map(() => 0)].filter(
		(_, at) => at % 2,
	);
	const numbers = (values, ...shape) =>
		new Tensor("float32", Float32Array.from(values), shape);
	const { parts } = await decoder.run({
		image_embeddings: new Tensor("float32", features, [1, 256, cells, cells]),
		point_coords: numbers([...places, 0, 0], 1, labels.length + 1, 2),
		point_labels: numbers([...labels, -1], 1, labels.length + 1),
		mask_input: numbers(new Float32Array(256 ** 2), 1, 1, 256, 256),
		has_mask_input: numbers([0], 1),
	});
	// The first of its answers is for several places.
	for (const [at, value] of parts.data.subarray(0, 256 ** 2).entries()) {
		const row = at >> 8;
		if (row * 4 >= lowest * height) break;
		const cell = (row >> 2) * cells + ((at & 255) >> 2);
		shares[cell] += 1 / (1 + Math.exp(-value)) / 16;
	}
	return shares;
}

function learnFrom({ width, height, features }, truth) {
	const [across, down] = [width, height].map((each) => Math.floor(each / 16));
	const found = [];
	for (let y = 0; y < down; y++)
		for (let x = 0; x < across; x++) {
			const sky = truth[y * cells + x];
			// Half a sky teaches nothing.
			if ((sky > 0.1 && sky < 0.9) || Math.random() > share) continue;
			const signs = new Float64Array(numbers + 2);
			for (let number = 0; number < numbers; number++)
				signs[number] = features[number * cells ** 2 + y * cells + x];
			signs[numbers] = y / down;
			signs[numbers + 1] = 1;
			found.push({ signs, isSky: sky > 0.5 ? 1 : 0 });
		}
	// A small sky counts as much as all that is below it.
	const skies = found.filter(({ isSky }) => isSky).length;
	for (const example of found) {
		const alike = example.isSky ? skies : found.length - skies;
		seen.push({ ...example, weight: 1 / alike });
	}
}

/** Logistic regression by Newton's method, on signs that differ by 1 from their mean. */
function solve() {
	const count = numbers + 2;
	const mean = new Float64Array(count);
	const spread = new Float64Array(count);
	for (const { signs } of seen)
		for (let at = 0; at < count - 1; at++) mean[at] += signs[at] / seen.length;
	for (const { signs } of seen)
		for (let at = 0; at < count - 1; at++)
			spread[at] += (signs[at] - mean[at]) ** 2 / seen.length;
	spread[count - 1] = 1;
	for (const { signs } of seen)
		for (let at = 0; at < count; at++)
			signs[at] = (signs[at] - mean[at]) / Math.sqrt(spread[at] + 1e-12);
	const all = seen.reduce((sum, { weight }) => sum + weight, 0);
	const found = new Float64Array(count);
	for (let turn = 0; turn < 10; turn++) {
		const rows = Array.from({ length: count }, (_, at) => {
			const row = new Float64Array(count + 1);
			row[at] = at < count - 1 ? caution : 1e-8;
			row[count] = at < count - 1 ? caution * found[at] : 0;
			return row;
		});
		for (const { signs, isSky, weight } of seen) {
			const sum = signs.reduce((all, sign, at) => all + sign * found[at], 0);
			const likely = 1 / (1 + Math.exp(-sum));
			const bend = (weight / all) * likely * (1 - likely);
			const wrong = (weight / all) * (likely - isSky);
			for (let at = 0; at < count; at++) {
				const row = rows[at];
				const own = bend * signs[at];
				for (let to = 0; to < count; to++) row[to] += own * signs[to];
				row[count] += wrong * signs[at];
			}
		}
		const step = eliminate(rows);
		for (let at = 0; at < count; at++) found[at] -= step[at];
	}
	const signs = [...found].map(
		(each, at) => each / Math.sqrt(spread[at] + 1e-12),
	);
	const anywhere = signs.pop();
	return {
		signs,
		anywhere: signs.reduce((sum, sign, at) => sum - sign * mean[at], anywhere),
	};
}

function eliminate(rows) {
	const count = rows.length;
	for (let at = 0; at < count; at++)
		for (let to = at + 1; to < count; to++) {
			const times = rows[to][at] / rows[at][at];
			if (times)
				for (let each = at; each <= count; each++)
					rows[to][each] -= times * rows[at][each];
		}
	const result = new Float64Array(count);
	for (let at = count - 1; at >= 0; at--) {
		let sum = rows[at][count];
		for (let to = at + 1; to < count; to++) sum -= rows[at][to] * result[to];
		result[at] = sum / rows[at][at];
	}
	return result;
}

function write({ signs, anywhere }) {
	const short = (value) => Number(value.toPrecision(5));
	const path = join(import.meta.dirname, "../../engine/models/sky/skySigns.ts");
	writeFileSync(
		path,
		`/**
 * How much each thing that the model knows of a place speaks for a sky there ("features" of
 * \`featuresOf\`), and last how low the place lies. \`content/models/learnSky.mjs\` has learnt it.
 */
export const skySigns = [${signs.map(short).join(", ")}] as const;

/** What speaks for a sky anywhere. */
export const skyAnywhere = ${short(anywhere)};
`,
	);
	execFileSync("npx", ["biome", "format", "--write", path]);
}
