// The photographs of the home screen's films, from Debian's package "lomiri-wallpapers-16.04".
const byOther = "https://creativecommons.org/licenses/by/4.0/";
/**
 * Marks a photo as given to the public domain; the licence addresses here are printed as they
 * stand in the app's list of credits.
 */
const free = "https://creativecommons.org/publicdomain/zero/1.0/";

/**
 * Has to name the Debian package whose backgrounds folder holds every `file` below.
 */
export const debianPackage = "lomiri-wallpapers-16.04";

/**
 * A key is the name in an address such as `/photos/fig.jpg`, which `makeFilms` answers with the
 * photo's `file`. It cuts the name out with `\w+`, so a key has to stay free of hyphens and dots.
 */
export const photos = {
	fig: {
		title: "Picture 0B",
		file: "Picture_0B_by_freespace.jpg",
		author: "Trevor “Freespace”",
		licence: byOther,
	},
	brushes: {
		title: "Picture 1A",
		file: "Picture_1A_by_freespace.jpg",
		author: "Trevor “Freespace”",
		licence: byOther,
	},
	dogs: {
		title: "Friends",
		file: "friends_by_Aitzol_Berasategi.jpg",
		author: "Aitzol Berasategi",
		licence: byOther,
	},
	stream: {
		title: "Life",
		file: "life_by_Aitzol_Berasategi.jpg",
		author: "Aitzol Berasategi",
		licence: byOther,
	},
	peaks: {
		title: "Picos de Europa",
		file: "picosdeeuropa_by_Aitzol_Berasategi.jpg",
		author: "Aitzol Berasategi",
		licence: byOther,
	},
	autumn: {
		title: "Aitzgorri",
		file: "aitzgorri_by_Aitzol_Berasategi.jpg",
		author: "Aitzol Berasategi",
		licence: byOther,
	},
	sunset: {
		title: "Sunset",
		file: "sunset_by_Aitzol_Berasategi.jpg",
		author: "Aitzol Berasategi",
		licence: byOther,
	},
	dandelion: {
		title: "Seeding",
		file: "seeding_by_Clements_Engelhardt.jpg",
		author: "Clemens Engelhardt",
		licence: free,
	},
};
