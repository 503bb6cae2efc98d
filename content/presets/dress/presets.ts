/*
 * Lists the clothes to choose from, in two groups, each with a name and a prompt that describes it
 * in words. It is plain data without any logic.
 */
import type { PresetTable } from "../preset.ts";

/**
 * The ids are also the keys under which the tiles of the clothes are drawn, so a new or renamed
 * one needs the same change there. Those tiles know no groups, so an id may occur just once across
 * both. Each prompt is a noun phrase that starts with its article.
 */
export const presets: PresetTable = {
	Elegant: {
		suit: {
			name: "Navy Suit",
			prompt: "a tailored navy suit with a white shirt and a dark red tie",
		},
		tuxedo: {
			name: "Tuxedo",
			prompt:
				"a black tuxedo with satin lapels, a white shirt and a black bow tie",
		},
		blazer: {
			name: "White Blazer",
			prompt: "a white blazer over a simple black top",
		},
		littleBlack: {
			name: "Little Black Dress",
			prompt: "a simple, elegant black dress with thin straps",
		},
		gown: {
			name: "Red Gown",
			prompt: "a floor-length red evening gown of satin with bare shoulders",
		},
		wedding: {
			name: "Wedding Dress",
			prompt: "a white wedding dress with a lace top and long lace sleeves",
		},
	},
	Casual: {
		whiteShirt: {
			name: "White Shirt",
			prompt: "a crisp white shirt with an open collar",
		},
		turtleneck: {
			name: "Turtleneck",
			prompt: "a fine black turtleneck sweater",
		},
		sweater: {
			name: "Knit Sweater",
			prompt: "a chunky cream sweater with cable knit",
		},
		hoodie: { name: "Hoodie", prompt: "a soft heather-grey hoodie" },
		denim: {
			name: "Denim Jacket",
			prompt: "a blue denim jacket over a white T-shirt",
		},
		leather: {
			name: "Leather Jacket",
			prompt: "a black leather biker jacket over a grey T-shirt",
		},
		trench: {
			name: "Trench Coat",
			prompt: "a beige trench coat with wide lapels and a belt",
		},
		summer: {
			name: "Summer Dress",
			prompt: "a light yellow summer dress with small white flowers",
		},
		striped: {
			name: "Striped Top",
			prompt: "a white long-sleeved top with thin navy stripes",
		},
	},
};
