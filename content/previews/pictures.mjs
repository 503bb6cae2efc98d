import { debianPackage, photos } from "../home/photos.mjs";

const avatars = "usr/share/plasma/avatars/photos";
const samples = "usr/lib/python3/dist-packages/skimage/data";
const wallpaper = ({ file }) => `usr/share/backgrounds/${file}`;

export const debianPackages = [
	debianPackage,
	"plasma-workspace-data",
	"python3-skimage",
];

/**
 * The pictures on which looks are shown: their files in Debian's packages, and the square
 * to cut out of them where it is not the middle. Those of the home screen's films are
 * named with these; all others are in the public domain.
 */
export const pictures = {
	face: { file: `${samples}/astronaut.png`, cut: [115, 5, 220] },
	portrait: { file: `${samples}/astronaut.png`, cut: [137, 32, 180] },
	launch: { file: `${samples}/rocket.jpg`, cut: [170, 127, 300] },
	sushi: { file: `${avatars}/Sushi.png` },
	pancakes: { file: `${avatars}/Pancakes.png` },
	beach: { file: `${avatars}/Cocktail.png` },
	car: { file: `${avatars}/Car.png` },
	dog: { file: `${avatars}/Dog.png` },
	balloon: { file: `${avatars}/Air Balloon.png` },
	parrot: { file: `${avatars}/Parrot.png` },
	sunflower: { file: `${avatars}/Sunflower.png` },
	stream: { file: wallpaper(photos.stream) },
	peaks: { file: wallpaper(photos.peaks) },
};
