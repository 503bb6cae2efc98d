/*
 * Gives each photo that a script can name a file and a point to look at. The paths have no leading
 * slash, because `cutPhoto` joins them to the folder into which the Debian packages were unpacked.
 * It reads `at` as x, y and zoom, and cuts the photo to whatever shape is asked for. So one file
 * can serve under several names with different cuts, as the bridge does for `bridge` and
 * `riverside`.
 */
import { debianPackage, photos as wallpapers } from "../home/photos.mjs";

const avatars = "usr/share/plasma/avatars/photos";
/**
 * Both scikit-image and scikit-learn bring sample pictures, in their own directories below this
 * one.
 */
const python = "usr/lib/python3/dist-packages";
const puzzles = "usr/share/palapeli/collection";
/**
 * Takes an entry from the photos of `content/home` and uses only its file name, so a wallpaper
 * renamed there is followed here.
 */
const wallpaper = ({ file }) => `usr/share/backgrounds/${file}`;

/**
 * `makeTemplates.mjs` unpacks just these. A photo from any other package needs that package added
 * here, or its file won't be found when it is cut. The first is the package that the home photos
 * name.
 */
export const debianPackages = [
	debianPackage,
	"palapeli-data",
	"plasma-workspace-data",
	"python3-skimage",
	"python3-sklearn",
];

/**
 * What follows the name becomes `at`: "Owl" with 0.62, 0.5, 1 looks right of the middle without
 * coming closer. With nothing after the name `at` is an empty list, which `cutPhoto` takes as the
 * middle.
 */
const avatar = (name, ...at) => ({ file: `${avatars}/${name}.png`, at });

/**
 * Shared by `lounge`, which shows as much of it as fits, and `toast`, which comes 2.78 times
 * closer to a point in the upper half. Both spread it, so title, author and licence go along with
 * each.
 */
const wine = {
	file: "usr/share/backgrounds/Wine_by_Jakkub_Mede.jpg",
	title: "Wine",
	author: "Jakub Mede",
	licence: "https://creativecommons.org/licenses/by/4.0/",
};

/**
 * The photos of the previews of templates: their files in Debian's packages and, where it
 * isn't the middle, what to look at, as fractions of them, and how closely. All are in the
 * public domain but those with an author, and the wallpapers, which `content/home` names.
 */
export const photos = {
	astronaut: avatar("Astronaut"),
	balloon: avatar("Air Balloon"),
	beach: avatar("Cocktail"),
	books: avatar("Books"),
	bulb: avatar("Bulb"),
	car: avatar("Car", 0.4, 0.5, 1),
	cat: avatar("Cat", 0.55, 0.5, 1),
	chameleon: avatar("Chameleon"),
	dog: avatar("Dog", 0.55, 0.5, 1),
	fish: avatar("Fish"),
	gamepad: avatar("Gamepad"),
	owl: avatar("Owl", 0.62, 0.5, 1),
	pancakes: avatar("Pancakes"),
	parrot: avatar("Parrot", 0.38, 0.5, 1),
	pencils: avatar("Pencils"),
	shuttle: avatar("Shuttle"),
	soccer: avatar("Soccer", 0.72, 0.5, 1),
	sunflower: avatar("Sunflower", 0.45, 0.5, 1),
	sushi: avatar("Sushi"),
	bee: { file: `${puzzles}/european-honey-bee.jpg`, at: [0.45, 0.5, 1] },
	bridge: { file: `${puzzles}/cincinnati-bridge.jpg`, at: [0.45, 0.5, 1] },
	citrus: { file: `${puzzles}/citrus-fruits.jpg`, at: [] },
	coffee: { file: `${python}/skimage/data/coffee.png`, at: [0.48, 0.5, 1] },
	kitten: { file: `${python}/skimage/data/chelsea.png`, at: [0.45, 0.5, 1] },
	woman: { file: `${python}/skimage/data/astronaut.png`, at: [0.43, 0.4, 1] },
	temple: {
		file: `${python}/sklearn/datasets/images/china.jpg`,
		at: [0.33, 0.5, 1],
		title: "Summer Palace",
		author: "danielbuechele",
		licence: "https://creativecommons.org/licenses/by/2.0/",
	},
	dahlia: {
		file: `${python}/sklearn/datasets/images/flower.jpg`,
		at: [0.5, 0.5, 1],
		title: "Dahlia",
		author: "vultilion",
		licence: "https://creativecommons.org/licenses/by/2.0/",
	},
	launch: { file: `${python}/skimage/data/rocket.jpg`, at: [0.49, 0.5, 1] },
	lounge: { ...wine, at: [] },
	toast: { ...wine, at: [0.47, 0.26, 2.78] },
	meadow: { file: wallpaper(wallpapers.dandelion), at: [0.72, 0.6, 1.3] },
	summit: { file: wallpaper(wallpapers.peaks), at: [0.5, 0.3, 1.8] },
	riverside: { file: `${puzzles}/cincinnati-bridge.jpg`, at: [0.85, 0.6, 1.2] },
	petals: {
		file: `${python}/sklearn/datasets/images/flower.jpg`,
		at: [0.48, 0.45, 1.5],
	},
	autumn: { file: wallpaper(wallpapers.autumn), at: [0.4, 0.5, 1] },
	brushes: { file: wallpaper(wallpapers.brushes), at: [] },
	dandelion: { file: wallpaper(wallpapers.dandelion), at: [0.28, 0.5, 1] },
	dogs: { file: wallpaper(wallpapers.dogs), at: [0.5, 0.4, 1.3] },
	dogsClose: { file: wallpaper(wallpapers.dogs), at: [0.6, 0.52, 2.6] },
	fig: { file: wallpaper(wallpapers.fig), at: [0.55, 0.5, 1.2] },
	peaks: { file: wallpaper(wallpapers.peaks), at: [0.72, 0.5, 1] },
	path: { file: wallpaper(wallpapers.peaks), at: [0.25, 0.6, 1.2] },
	stream: { file: wallpaper(wallpapers.stream), at: [] },
	sunset: { file: wallpaper(wallpapers.sunset), at: [0.5, 0.45, 1] },
};
